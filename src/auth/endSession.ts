/** The user logs out or changes the tenant; or a server said that the session is over. */
export type EndReason = 'user' | 'refused'

type End = (reason: EndReason) => unknown

let end: End | undefined

/** The login path that runs the session says here how it is ended; gives the way to take that back. */
export function handleSessionEnd(handler: End): () => void {
  end = handler
  return () => {
    if (end === handler) end = undefined
  }
}

/** Ends the running session on whichever login path it began. "refused" keeps unsent work on the device for its owner. */
export async function endSession(reason: EndReason): Promise<void> {
  await end?.(reason)
}
