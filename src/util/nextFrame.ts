/** The longest wait of a page that nobody looks at: it has no frames. */
const HIDDEN_MS = 100

/** Work that comes in parts takes one in each frame: taps, and whatever moves, find their time between them. */
export const nextFrame = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve))
    setTimeout(resolve, HIDDEN_MS)
  })
