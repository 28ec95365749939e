import { IonIcon, IonItem, IonLabel } from '@ionic/react'
import { chevronForward, moon } from 'ionicons/icons'
import { classNames } from '#/components/kit/classNames'
import { InlineNotice } from '#/components/kit/InlineNotice'
import './EntryCard.css'

interface EntryCardProps {
  name?: string | null
  times: string
  caption?: string
  /** Not of the timesheet's day alone. */
  isOvernight: boolean
  error?: string
  /** Without it the entry can only be read. */
  onClick?: () => void
}

/** One entry of a timesheet: work, a break, or the use of an asset. */
export const EntryCard = ({ name, times, caption, isOvernight, error, onClick }: EntryCardProps) => (
  <div className="entry-card">
    <IonItem
      lines="none"
      className={classNames('card-list-item field-row card-list-item-border', error && 'border-color-error')}
      button={!!onClick}
      detail={false}
      onClick={onClick}
    >
      <IonLabel color={onClick ? 'primary' : 'dark'}>
        {name}
        <div className="body-3">{times}</div>
        {caption && <div className="caption">{caption}</div>}
      </IonLabel>
      {isOvernight && (
        <IonIcon icon={moon} color={onClick ? 'primary' : 'secondary'} data-testid="overnight" />
      )}
      {onClick && <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />}
    </IonItem>
    <InlineNotice severity="alert" message={error} />
  </div>
)
