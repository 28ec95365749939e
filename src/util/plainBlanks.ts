/** Date texts come with narrow and fixed blanks, which some fonts lack and no search finds. */
export const plainBlanks = (text: string): string => text.replace(/[\u202f\u00a0]/g, ' ')
