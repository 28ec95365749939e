/*
 * Draws the round profile picture with its camera button, and offers viewing, taking, choosing and
 * deleting through a sheet of options. A picked image goes to the parent through `onUpload` and a
 * deletion through `onClear`; the picture itself comes back in as a prop. The component's own
 * state is just whether the large view and the sheet are open.
 */
import { IonSpinner } from '@ionic/react'
import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { Icon } from '#/components/classic/Icon'
import { ImageModal } from '#/components/classic/ImageModal'
import { OptionsSheet, type SheetOption } from '#/components/classic/OptionsSheet'
import { classNames } from '#/components/kit/classNames'
import { ImageFileInput } from '#/components/ImageFileInput'
import { usePictureChoice } from '#/components/usePictureChoice'
import { t } from '#/foundation/texts/translator'
import type { PickedImage, PhotoSource } from '#/state/media'
import { AppStore } from '#/state/stores/AppStore'
import './ProfilePictureInput.css'

export interface ProfilePictureInputProps {
  /**
   * Without a `url` the picture cannot be drawn, so it is treated as if there were none to view or
   * delete.
   */
  image?: { name: string; url?: string } | null
  isLoading?: boolean
  hasError?: boolean
  /** The browser's own file chooser in place of the phone's options. */
  isWebClient?: boolean
  onUpload: (image: PickedImage) => void
  onClear: () => void
}

/** A round picture with a camera on its edge; a tap on the picture itself shows it large. */
export function ProfilePictureInput(props: ProfilePictureInputProps) {
  const { image, hasError = false, onUpload, onClear } = props
  // The device decides unless the parent passes a value; an explicit false also counts and hides
  // the file input.
  const { isWebClient = AppStore.device.isWebClient } = props
  const { isComing, choose, read } = usePictureChoice({ onChange: onUpload })
  // Two waits share one spinner: the parent's, and the time in which a choice is still on its way.
  // Either one hides the picture and the camera button.
  const isLoading = props.isLoading || isComing
  const [isViewing, setViewing] = useState(false)
  const [isChoosing, setChoosing] = useState(false)
  // Built anew so that `url` is a definite string for the avatar and the large view.
  const shown = image?.url ? { name: image.name, url: image.url } : null

  // The large view closes first, as it can be the place where delete was tapped and its picture is
  // about to go.
  const clear = () => {
    setViewing(false)
    onClear()
  }
  // `name` picks the icon and `source` where the photo comes from; the two differ for the library,
  // which has the `image` icon.
  const take = (text: string, name: 'camera' | 'image', source: PhotoSource): SheetOption => ({
    text: t(text),
    name,
    onClick: () => choose(source),
  })
  // The order here is the order in the sheet. With a picture there are four options: view, camera,
  // library, delete. Without one, just camera and library remain.
  const options: SheetOption[] = [
    ...(shown
      ? [{ text: t('forms.viewProfilePicture'), name: 'eye' as const, onClick: () => setViewing(true) }]
      : []),
    take('forms.takeAPhoto', 'camera', 'camera'),
    take('forms.chooseFromPhotos', 'image', 'library'),
    ...(shown
      ? [{ text: t('forms.delete'), name: 'delete' as const, color: 'error' as const, onClick: clear }]
      : []),
  ]

  return (
    <div
      className={classNames('profile-picture', (isViewing || isChoosing) && 'focused', hasError && 'error')}
    >
      {shown && !isLoading && (
        <button type="button" aria-label={t('forms.viewProfilePicture')} onClick={() => setViewing(true)}>
          <Avatar imageUrl={shown.url} size="ultra" />
        </button>
      )}
      {isLoading ? (
        <IonSpinner name="crescent" color="primary" />
      ) : (
        <span className={shown ? 'profile-picture-camera' : 'profile-picture-empty'}>
          <button type="button" aria-label={t('forms.takeAPhoto')} onClick={() => setChoosing(true)}>
            <Icon name="camera" color={hasError ? 'error' : shown ? 'selected' : 'hint'} />
          </button>
          {isWebClient && <ImageFileInput label={t('UploadFile')} onChange={read} />}
        </span>
      )}
      <OptionsSheet isOpen={isChoosing} onClose={() => setChoosing(false)} options={options} />
      <ImageModal isOpen={isViewing} onClose={() => setViewing(false)} image={shown} onDelete={clear} />
    </div>
  )
}
