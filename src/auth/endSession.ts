/** The user logs out, or goes on in another tenant; or a server said that the session is over. */
export type EndReason = 'user' | 'otherTenant' | 'refused'

type End = (reason: EndReason) => unknown

let end: End | undefined

/** The login path that runs the session says here how it is ended; gives the way to take that back. */
export function handleSessionEnd(handler: End): () => void {
  end = handler
  return () => {
    if (end === handler) end = undefined
  }
}

/** Ends the running session on whichever login path it began. Only a logout gives unsent work up. */
export async function endSession(reason: EndReason): Promise<void> {
  await end?.(reason)
}
