let last = 0

/** The current epoch milliseconds, but never the same value twice: the id of whatever is made on the device. */
export function nextMillisId(): number {
  last = Math.max(Date.now(), last + 1)
  return last
}
