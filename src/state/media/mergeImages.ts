const GAP = 20

async function load(url: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = url
  await image.decode()
  return image
}

/** Both pictures as one JPEG, the second below the first, as a data address. */
export async function mergeImagesVertically(
  first: { url: string },
  second: { url: string },
): Promise<string> {
  const [top, bottom] = await Promise.all([load(first.url), load(second.url)])
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(top.width, bottom.width)
  canvas.height = top.height + GAP + bottom.height
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The pictures could not be joined')
  // A JPEG shows what is not drawn as black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(top, 0, 0)
  context.drawImage(bottom, 0, top.height + GAP)
  return canvas.toDataURL('image/jpeg')
}
