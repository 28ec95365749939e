/** Taps that follow each other faster are one. */
export const DOUBLE_TAP_MS = 500

/** When the tap that is being handled was made: a busy phone may come to it much later. */
export const tappedAt = (): number => window.event?.timeStamp ?? performance.now()
