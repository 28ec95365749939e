/** Milliseconds that a page takes to slide in; lists that start to load meanwhile wait for its end. */
export const routeTransitionDuration = 400
