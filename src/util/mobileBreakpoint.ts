/** The widest phone layout, in pixels. */
export const mobileBreakpoint = 425
