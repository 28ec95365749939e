/** The longest wait of a page that nobody looks at: it has no frames. */
const HIDDEN_MS = 100

/**
 * Work that comes in parts takes one in each frame: taps, and whatever moves, find their time between them. Gives the
 * milliseconds that this frame has taken so far.
 */
export const nextFrame = (): Promise<number> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      const begun = performance.now()
      setTimeout(() => resolve(performance.now() - begun))
    })
    setTimeout(resolve, HIDDEN_MS, 0)
  })
