export function readDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error ?? new Error('The file could not be read'))
    reader.readAsDataURL(blob)
  })
}

/** As characters of a data address. */
const SMALL = 200_000
export const isSmallPicture = (dataUrl: string) =>
  dataUrl.startsWith('data:image/') && dataUrl.length <= SMALL

/** The picture as it can be kept in a draft, to be looked at; nothing when it can't be made so small. */
export async function makeSmallPicture(picture: Blob): Promise<string | undefined> {
  const dataUrl = await readDataUrl(await shrinkImage(picture, 640))
  return isSmallPicture(dataUrl) ? dataUrl : undefined
}

/** A JPEG of at most that width; the file itself when it is narrower or no picture that the browser can read. */
export async function shrinkImage(file: Blob, width: number): Promise<Blob> {
  const image = await createImageBitmap(file).catch(() => null)
  if (!image) return file
  try {
    if (image.width <= width) return file
    const canvas = document.createElement('canvas')
    canvas.width = width
    canvas.height = Math.round((image.height * width) / image.width)
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    return await new Promise((resolve) => canvas.toBlob((blob) => resolve(blob ?? file), 'image/jpeg', 0.92))
  } finally {
    image.close()
  }
}
