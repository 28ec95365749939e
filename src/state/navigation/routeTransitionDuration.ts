/** Who asks the device for less motion sees the new page at once. */
const isStill = () => !!globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches

/** Milliseconds that a page takes to slide in; lists that start to load meanwhile wait for its end. */
export const routeTransitionDuration = (): number => (isStill() ? 0 : 400)
