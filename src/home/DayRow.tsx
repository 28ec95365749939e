import { IonItem } from '@ionic/react'
import { people } from 'ionicons/icons'
import { SvgIcon } from '#/components/SvgIcon'
import './DayRow.css'

interface DayRowProps {
  icon: string
  /** A colour name of the kit. */
  iconColor?: string
  title: string
  lines?: readonly string[]
  error?: string
  iconEnd?: string
  /** Several people fill it in together. */
  isCollaborative?: boolean
  /** Stands out: what the worker is to do next. */
  isAction?: boolean
  onClick?: () => void
  'data-testid'?: string
}

/** One thing that belongs to a card of the day: a timesheet, a site diary, a form. */
export function DayRow({
  icon,
  iconColor = 'primary',
  title,
  lines = [],
  error,
  iconEnd,
  isCollaborative = false,
  isAction = false,
  onClick,
  ...test
}: DayRowProps) {
  return (
    <IonItem
      {...test}
      className={isAction ? 'day-row action' : 'day-row'}
      lines="none"
      button={!!onClick}
      detail={!!onClick && !iconEnd}
      onClick={onClick}
    >
      <SvgIcon
        slot="start"
        picture={icon}
        style={{ color: `var(--ion-color-${iconColor})` }}
        data-testid="statusIcon"
      />
      <div className="day-row-texts">
        <div className="day-row-title">{title}</div>
        {lines.map((line) => (
          <div key={line} className="body-3 day-row-line">
            {line}
          </div>
        ))}
        {error && <div className="body-3 day-row-error">{error}</div>}
      </div>
      {isCollaborative && <SvgIcon slot="end" picture={people} data-testid="collaborativeIcon" />}
      {iconEnd && <SvgIcon slot="end" picture={iconEnd} />}
    </IonItem>
  )
}
