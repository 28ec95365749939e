/** Right-to-left letters, and the marks that turn the direction for whatever follows them. */
const TURNING = /[\u0590-\u08FF\u200F\u202A-\u202E\uFB1D-\uFDFF\uFE70-\uFEFC]/

/** A name that can stand among others: it keeps its own direction, and they keep theirs. */
export const isolated = (name: string): string => (TURNING.test(name) ? `\u2068${name}\u2069` : name)
