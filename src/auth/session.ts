/** The user logs out or changes the tenant; or a server said that the session is over. */
export type EndReason = 'user' | 'refused'

/** Ends the running session on whichever login path it began. "refused" keeps unsent work on the device for its owner. */
export async function endSession(_reason: EndReason): Promise<void> {
  throw new Error('Not wired yet')
}
