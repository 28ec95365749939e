/*
 * Shows the photo of a leave request in one of three states: a button to add one, a row that says
 * it is uploading, or a row with the file's name. The block keeps no state; the parent owns the
 * address and the loading flag.
 */
import { IonButton, IonIcon, IonItem, IonLabel } from '@ionic/react'
import { add, close } from 'ionicons/icons'
import { ImageInput } from '#/components/kit/ImageInput'
import { t } from '#/foundation/texts/translator'
import type { PickedImage } from '#/state/media'
import { attachmentName } from './attachmentName'

interface LeaveAttachmentBlockProps {
  /** A signed address, or the path of a file that was just stored. */
  signedUrl?: string
  onSubmit: (image: PickedImage) => void
  loading: boolean
  /**
   * Leave this out where the attachment may be seen but not removed; the delete button is then not
   * drawn.
   */
  onRemove?: () => void
}

const text = (name: string) => t(`myprofiles.detailedLeaveRequest.attachment.${name}`)

export function LeaveAttachmentBlock({ signedUrl, onSubmit, loading, onRemove }: LeaveAttachmentBlockProps) {
  // `loading` is tested too, since a first upload has no address yet and must show its progress,
  // not the add button.
  if (!loading && !signedUrl)
    return (
      <div className="flex-justify-center">
        <ImageInput
          buttonText={text('button')}
          startAdornment={<IonIcon slot="start" icon={add} />}
          onChange={onSubmit}
        />
      </div>
    )
  // The assertion holds because the return above has taken the case of no address while not
  // loading. During an upload the old file's name is not shown, even if there is one.
  const name = loading ? `${t('Uploading')}...` : attachmentName(signedUrl!)
  // An address that yields no name shows nothing at all, not even the add button.
  if (!name) return null
  return (
    <section className="leave-section">
      <h2 className="subtitle-3">{text('title')}</h2>
      <IonItem lines="none" className="card-list-item-border" aria-busy={loading}>
        <IonLabel>
          {!loading && <div className="caption">{text('label')}</div>}
          <div className="body-1 ellipsis">{name}</div>
        </IonLabel>
        {!loading && onRemove && (
          <IonButton slot="end" fill="clear" aria-label={t('Delete')} onClick={onRemove}>
            <IonIcon slot="icon-only" icon={close} />
          </IonButton>
        )}
      </IonItem>
    </section>
  )
}
