import type { Asked } from '../asked'

/**
 * A picture as the older screens send it: a path that was uploaded before, a signature's data address, or `data` in
 * base64 with or without the beginning of one. Gives the path under which it is kept.
 */
export function keptPicture(asked: Asked, folder: string, image: unknown): string | null {
  const isDrawn = typeof image === 'string' && image.startsWith('data:')
  if (typeof image === 'string' && !isDrawn) return asked.storedFile(image)
  const { data, filename, path, s3Path } = Object(isDrawn ? { data: image } : image) as Record<
    string,
    unknown
  >
  if (path || s3Path) return asked.storedFile(path ?? s3Path)
  if (typeof data !== 'string' || !data) return null
  const [, type = 'image/png', text = data] = /^data:([^;,]+)[^,]*,(.*)$/s.exec(data) ?? []
  const target = asked.upload(folder, String(filename || 'picture.png'))
  asked.platform.storage.put(target.path, { type, bytes: Buffer.from(text, 'base64') })
  return target.path
}
