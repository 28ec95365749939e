/**
 * Encoded below because a bare `#`, as in the colours, would end the data of the URL and begin a
 * fragment.
 */
const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 180"><path fill="#9cc9f5" d="M0 0h320v180H0z"/><path fill="#c9a46a" d="M0 120l80-30 90 26 150-40v104H0z"/><path fill="#ffbf1c" d="M90 60h90v12H90zM100 72h10v50h-10z"/></svg>`

/** A picture that needs no server. */
export const samplePicture = `data:image/svg+xml,${encodeURIComponent(drawing)}`
