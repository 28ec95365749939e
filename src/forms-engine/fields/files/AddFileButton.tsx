import type { ReactNode } from 'react'
import { Icon } from '#/components/classic/Icon'
import { chooseFiles } from '#/device/fileInput'
import { readDataUrl } from '#/device/pictures'
import { t } from '#/foundation/texts/translator'
import { Button } from '#/foundation/theme/olderKit'
import type { FieldServices } from '../../FieldProps'

export interface NewFile {
  filename: string
  /** As a data address; it may turn out that the file can't be read. */
  data: string | Promise<string>
}

interface AddFileButtonProps extends Pick<FieldServices, 'onAddPhoto'> {
  image: boolean
  multiple: boolean
  acceptTypes?: string
  /** What the button for files says. */
  children: ReactNode
  disabled: boolean
  /** Given when the camera or a list is opened. */
  onFiles: (choosing: Promise<NewFile[]>) => void
}

/** Adds files of the device, or photos where the form's host has a way to take them. */
export function AddFileButton({
  image,
  multiple,
  acceptTypes,
  children,
  disabled,
  onAddPhoto,
  onFiles,
}: AddFileButtonProps) {
  if (image && onAddPhoto) {
    const addPhotos = async (fromLibrary: boolean) => {
      const photos = await onAddPhoto(fromLibrary, multiple)
      return photos.flatMap(({ filename, data }) => (filename && data ? [{ filename, data }] : []))
    }
    return (
      <>
        <Button
          variant="contained"
          startIcon={<Icon name="camera" />}
          disabled={disabled}
          onClick={() => onFiles(addPhotos(false))}
        >
          {t('forms.takeAPhoto')}
        </Button>
        <Button
          variant="contained"
          startIcon={<Icon name="image" />}
          disabled={disabled}
          onClick={() => onFiles(addPhotos(true))}
        >
          {t('forms.chooseFromPhotos')}
        </Button>
      </>
    )
  }
  const addFiles = async () => {
    const files = await chooseFiles({ accept: image ? 'image/*' : acceptTypes, multiple })
    return files.map((file) => ({ filename: file.name, data: readDataUrl(file) }))
  }
  return (
    <Button
      variant="contained"
      startIcon={<Icon name={image ? 'image' : 'attachment'} />}
      disabled={disabled}
      onClick={() => onFiles(addFiles())}
    >
      {children}
    </Button>
  )
}
