/*
 * Draws a field for one picture that its owner keeps: `image` comes in, and choosing or clearing
 * is only reported through `onUpload` and `onClear`. The large button opens the sheet of sources
 * while there is no picture, and the preview once there is an address. A source from the sheet and
 * a file from the browser's input both run through `usePictureChoice`. Until the address arrives a
 * spinner shows, and neither choosing nor clearing is offered.
 */
import { IonSpinner } from '@ionic/react'
import { useState } from 'react'
import { isNative } from '#/device/platform'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import type { PickedImage, PhotoSource } from '#/state/media'
import { ImageFileInput } from '../../ImageFileInput'
import { usePictureChoice } from '../../usePictureChoice'
import { Icon } from '../Icon'
import { IconButton } from '../IconButton'
import { ImageModal } from '../ImageModal'
import { OptionsSheet } from '../OptionsSheet'
import { Typography } from '../Typography'
import { InputFrame, type InputFrameOptions } from './InputFrame'

export interface ImageUploadInputProps extends Omit<InputFrameOptions, 'onClear'> {
  /** Without an address it is still on its way. */
  image?: { name: string; size?: string; url?: string } | null
  onUpload: (image: PickedImage) => void
  onClear: () => void
}

/** One picture: from the camera, the photos or the files. */
export function ImageUploadInput({
  image,
  onUpload,
  onClear,
  isDisabled = false,
  ...frame
}: ImageUploadInputProps) {
  const [previewIsOpen, setPreviewIsOpen] = useState(false)
  const [optionsAreOpen, setOptionsAreOpen] = useState(false)
  const { classes } = useStyles()
  const { isComing, choose, read } = usePictureChoice({ onChange: onUpload })
  const url = image?.url
  // Two waits look the same: a picture is still coming from the choice, or the owner has set one
  // without an address. So `{ name: 'a.jpg' }` alone gives true, and null with nothing coming
  // gives false.
  const isUploading = isComing || (!!image && !url)
  // A picture must be cleared before another can be chosen. One with an address can still be
  // viewed when the field is disabled; the modal is then told to hide its options.
  const canChoose = !image && !isDisabled && !isComing

  const option = (text: string, name: 'camera' | 'image', source: PhotoSource) => ({
    text: t(text),
    name,
    onClick: () => {
      setOptionsAreOpen(false)
      choose(source)
    },
  })
  return (
    <InputFrame {...frame}>
      <div className={classes.row}>
        <button
          type="button"
          className={classes.picture}
          disabled={!url && !canChoose}
          onClick={() => (url ? setPreviewIsOpen(true) : setOptionsAreOpen(true))}
        >
          {isUploading ? (
            <IonSpinner name="crescent" color="primary" />
          ) : (
            <Icon name={image ? 'image' : 'upload'} color="selected" />
          )}
          <span className={classes.texts}>
            <Typography noWrap noPadding>
              {isUploading ? `${t('Uploading')} ${image?.name ?? ''}` : (image?.name ?? t('UploadFile'))}
            </Typography>
            {image?.size && (
              <Typography size="small" color="hint" noPadding>
                {image.size}
              </Typography>
            )}
          </span>
        </button>
        {url && !isDisabled && (
          <IconButton
            name="inputDelete"
            label={t('Clear')}
            color="disabled"
            className={classes.clear}
            onClick={onClear}
          />
        )}
        {canChoose && !isNative() && <ImageFileInput label={t('UploadFile')} onChange={read} />}
      </div>
      <OptionsSheet
        isOpen={optionsAreOpen}
        onClose={() => setOptionsAreOpen(false)}
        options={[
          option('forms.takeAPhoto', 'camera', 'camera'),
          option('forms.chooseFromPhotos', 'image', 'library'),
        ]}
      />
      <ImageModal
        isOpen={previewIsOpen}
        onClose={() => setPreviewIsOpen(false)}
        image={url ? { name: image.name, url } : null}
        hideOptions={isDisabled}
        onDelete={() => {
          // The flag outlives the picture: left true, it would ask for the preview again as soon
          // as the next picture has an address.
          setPreviewIsOpen(false)
          onClear()
        }}
      />
    </InputFrame>
  )
}

/**
 * `minWidth: 0` lets the button and its texts shrink below the width of a long file name, which
 * would otherwise push the clear button out of the row.
 */
const useStyles = tss.withName('ImageUploadInput').create(() => ({
  row: { position: 'relative', display: 'flex', alignItems: 'center' },
  picture: {
    display: 'flex',
    flex: 1,
    gap: '1rem',
    alignItems: 'center',
    minWidth: 0,
    minHeight: '5.5rem',
    padding: 0,
    font: 'inherit',
    color: 'inherit',
    textAlign: 'left',
    background: 'none',
    border: 0,
    cursor: 'pointer',
  },
  texts: { flex: 1, minWidth: 0 },
  clear: { minWidth: '5.5rem', minHeight: '5.5rem', marginRight: '-1rem' },
}))
