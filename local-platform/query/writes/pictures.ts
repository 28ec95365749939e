import type { Asked } from '../asked'

/**
 * A picture as the older screens send it: a path that was uploaded before, or `data` in base64, with or without the
 * beginning of a data address. Gives the path under which it is kept.
 */
export function keptPicture(asked: Asked, folder: string, image: unknown): string | null {
  if (typeof image === 'string') return asked.storedFile(image)
  const { data, filename, path, s3Path } = Object(image) as Record<string, unknown>
  if (path || s3Path) return asked.storedFile(path ?? s3Path)
  if (typeof data !== 'string' || !data) return null
  const [, type = 'image/png', text = data] = /^data:([^;,]+)[^,]*,(.*)$/s.exec(data) ?? []
  const target = asked.upload(folder, String(filename || 'picture.png'))
  asked.platform.storage.put(target.path, { type, bytes: Buffer.from(text, 'base64') })
  return target.path
}
