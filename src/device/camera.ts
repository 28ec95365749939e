import { chooseFiles, isPickerLeft } from './fileInput'
import { isNative } from './platform'
import { readDataUrl, shrinkImage } from './pictures'

export interface PickedFile {
  name: string
  blob: Blob
  /** The content as a data address, which a page can show at once. */
  dataUrl: string
}

/** What a pick came to. A user who backs out or has blocked the access is no error; anything else is thrown. */
export interface PickResult {
  files: PickedFile[]
  cancelled: boolean
  denied: boolean
}

export interface PhotoOptions {
  source: 'camera' | 'library'
  /** Several pictures at once, from the library only. */
  multiple?: boolean
  /** Also puts a new photo among the phone's own. */
  saveToGallery?: boolean
}

/** Wide enough to read a docket, small enough to send from a site. */
const WIDTH = 1512

const nothing = (why: Partial<PickResult>): PickResult => ({
  files: [],
  cancelled: false,
  denied: false,
  ...why,
})

/** Takes a photo or picks pictures. */
export async function pickPhotos(options: PhotoOptions): Promise<PickResult> {
  return isNative() ? pickOnPhone(options) : pickInBrowser(options)
}

const toPicked = async (blob: Blob, name: string): Promise<PickedFile> => ({
  name,
  blob,
  dataUrl: await readDataUrl(blob),
})

async function pickInBrowser({ source, multiple }: PhotoOptions): Promise<PickResult> {
  const camera = source === 'camera'
  const chosen = await chooseFiles({ accept: 'image/*', multiple: multiple && !camera, camera })
  if (chosen.length === 0) return nothing({ cancelled: true })
  const files = chosen.map(async (file) => toPicked(await shrinkImage(file, WIDTH), file.name))
  return nothing({ files: await Promise.all(files) })
}

/** The camera of a phone that never answers must not hold up a form for ever. */
const answerOf = <Answer>(picking: Promise<Answer>): Promise<Answer> =>
  Promise.race([picking, isPickerLeft(30_000).then(() => Promise.reject(new Error('cancelled')))])

async function pickOnPhone({ source, multiple, saveToGallery }: PhotoOptions): Promise<PickResult> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  const size = { quality: 100, width: WIDTH }
  try {
    const addresses =
      multiple && source === 'library'
        ? (await answerOf(Camera.pickImages(size))).photos.map((photo) => photo.webPath)
        : [
            (
              await answerOf(
                Camera.getPhoto({
                  ...size,
                  saveToGallery,
                  resultType: CameraResultType.Uri,
                  source: source === 'library' ? CameraSource.Photos : CameraSource.Camera,
                }),
              )
            ).webPath,
          ]
    const files = addresses.map(async (address) => {
      if (!address) throw new Error('The camera gave no picture')
      return toPicked(await (await fetch(address)).blob(), address.slice(address.lastIndexOf('/') + 1))
    })
    return nothing({ files: await Promise.all(files), cancelled: files.length === 0 })
  } catch (error) {
    const text = String((error as Error | undefined)?.message ?? error)
    if (/denied|no access|permission/i.test(text)) return nothing({ denied: true })
    if (/cancel|no image (selected|picked)/i.test(text)) return nothing({ cancelled: true })
    throw error
  }
}
