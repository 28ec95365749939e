/*
 * Offers pictures in one of three forms: two icons for camera and library, a button that opens an
 * action sheet with the same two ways, or a button around the browser's file input. All of them
 * hand over to the one `usePictureChoice`, which gets the caller's callbacks and tells through
 * `isComing` when the spinner shows.
 */
import { IonActionSheet, IonButton, IonIcon, IonItem, IonSpinner } from '@ionic/react'
import { cameraOutline, imageOutline } from 'ionicons/icons'
import { useState, type ReactNode } from 'react'
import type { PickedImage } from '#/state/media'
import { t } from '#/foundation/texts/translator'
import { ImageFileInput } from '../ImageFileInput'
import { usePictureChoice } from '../usePictureChoice'
import './ImageInput.css'

export interface ImageInputProps {
  /**
   * Also the label of the file input in the browser form.
   */
  buttonText?: string
  onChange: (image: PickedImage) => void
  /** With icons: several pictures of the library at once. */
  onMultiChange?: (images: PickedImage[]) => void
  /**
   * Gives way to the spinner while a picture is coming.
   */
  startAdornment?: ReactNode
  /** Two icons in place of the button and its choice. */
  noActionSheet?: boolean
  /** The browser's own file chooser in place of the choice. */
  isWebClient?: boolean
}

/**
 * `noActionSheet` is looked at first: with it, `isWebClient`, `buttonText` and `startAdornment`
 * have no effect.
 */
export function ImageInput({
  buttonText,
  onChange,
  onMultiChange,
  startAdornment,
  noActionSheet = false,
  isWebClient = false,
}: ImageInputProps) {
  // Set only by the button with the sheet. `onDidDismiss` puts it back however the sheet was
  // closed; otherwise the next tap would change nothing and the sheet would stay away.
  const [isChoosing, setIsChoosing] = useState(false)
  const { isComing, choose, read } = usePictureChoice({ onChange, onMultiChange })
  const takePhoto = () => choose('camera')
  const choosePhoto = () => choose('library')
  // False when nothing is coming, which lets `spinner || startAdornment` fall through to the
  // adornment.
  const spinner = isComing && <IonSpinner name="lines-small" slot="start" aria-label={t('Uploading')} />

  // Returns only after all hooks have run, so their order is the same in each form.
  if (noActionSheet) {
    return (
      <IonItem lines="none" className="image-input-component-icons">
        <button type="button" aria-label={t('forms.takeAPhoto')} onClick={takePhoto}>
          <IonIcon icon={cameraOutline} color="secondary" />
        </button>
        <button type="button" aria-label={t('forms.chooseFromPhotos')} onClick={choosePhoto}>
          <IonIcon icon={imageOutline} color="secondary" />
        </button>
        {spinner}
      </IonItem>
    )
  }

  // In the browser form the button has no handler of its own: the input inside it takes the tap,
  // and the sheet stays closed.
  return (
    <>
      <IonButton
        fill="outline"
        className="rounded image-input-component-add-button"
        onClick={isWebClient ? undefined : () => setIsChoosing(true)}
      >
        {spinner || startAdornment}
        {buttonText}
        {isWebClient && <ImageFileInput label={buttonText} onChange={read} />}
      </IonButton>
      <IonActionSheet
        isOpen={isChoosing}
        onDidDismiss={() => setIsChoosing(false)}
        header={t('forms.select')}
        buttons={[
          { text: t('forms.takeAPhoto'), handler: takePhoto },
          { text: t('forms.chooseFromPhotos'), handler: choosePhoto },
          { text: t('Cancel'), role: 'cancel' },
        ]}
      />
    </>
  )
}
