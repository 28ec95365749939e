/*
 * Draws one message of the conversation, whether the server has it or it is still unsent. The flag
 * isFailed decides where the picture comes from and whether anything stands below it: a spinner
 * while the message is on its way, otherwise a button that hands it back to the caller for another
 * try. The card keeps no state of its own.
 */
import { IonIcon, IonSpinner } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { t } from '#/foundation/texts/translator'
import { formatTime } from '#/util/dateFormatters'
import type { FailedMessage, Message } from './conversation'
import { MessageText } from './MessageText'

interface OrderMessageCardProps {
  message: Message
  onRetry: (message: FailedMessage) => void
  onOpenImage: (url: string) => void
}

export function OrderMessageCard({ message, onRetry, onOpenImage }: OrderMessageCardProps) {
  const { comment, actionedBy, addedAt, isFailed } = message
  // An unsent picture is shown from its local URL, a received one from its attachment. Without
  // either this is undefined, and the picture's button is left out.
  const image = isFailed ? message.image?.localUrl : message.attachment?.url
  return (
    <article className="order-message">
      <InitialsAvatar
        src={isFailed ? null : message.createdBy?.avatarUrl}
        alt={actionedBy ?? ''}
        className="order-message-avatar"
      />
      <div className="order-message-body">
        <div className="caption">{`${actionedBy ?? ''} - ${formatTime(DateTime.fromSeconds(addedAt))}`}</div>
        {comment && <MessageText text={comment} />}
        {image && (
          <button type="button" className="order-message-image" onClick={() => onOpenImage(image)}>
            <img src={image} alt={t('Attachment')} />
          </button>
        )}
        {isFailed &&
          (message.isRetrying ? (
            <IonSpinner name="lines-small" />
          ) : (
            <button type="button" className="order-message-failed" onClick={() => onRetry(message)}>
              <IonIcon icon={alertCircle} aria-hidden="true" />
              {t('orderMessages.failed')}
            </button>
          ))}
      </div>
    </article>
  )
}
