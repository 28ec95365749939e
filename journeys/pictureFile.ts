import { png } from '../local-platform/storage/png'

/** A photo to choose in a page: red at the left, blue at the right. */
export const pictureFile = (name: string, width = 40, height = 30) => ({
  name,
  mimeType: 'image/png',
  buffer: png(width, height, (x) => (x < width / 2 ? [200, 0, 0] : [0, 0, 200])),
})
