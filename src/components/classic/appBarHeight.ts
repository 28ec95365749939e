/** In rem. */
export const appBarHeight = 8
