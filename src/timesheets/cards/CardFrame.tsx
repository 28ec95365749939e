import type { ReactNode } from 'react'
import { Chip } from '#/components/kit/Chip'
import { classNames } from '#/components/kit/classNames'
import { timesheetStatusClassNames, timesheetStatusLabels } from '#/components/kit/timesheetStatus'
import type { TimesheetStatusV2 } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import './CardFrame.css'

export interface TimesheetCardLook {
  /** Waits for the worker. */
  highlight?: boolean
  /** Could not be sent. */
  error?: boolean
  className?: string
  onClick?: () => void
}

interface TimesheetCardFrameProps extends TimesheetCardLook {
  status: TimesheetStatusV2
  children?: ReactNode
}

/** What all cards of timesheets in the daily log have in common. */
export function TimesheetCardFrame(props: TimesheetCardFrameProps) {
  const { status, highlight, error, className, onClick, children } = props
  return (
    <div
      className={classNames('timesheet-card', highlight && 'highlight', error && 'error', className)}
      onClick={onClick}
    >
      <CardHeader
        title={t('Timesheet')}
        chip={timesheetStatusClassNames[status]}
        label={t(timesheetStatusLabels[status])}
      />
      <div className="timesheet-card-body">{children}</div>
    </div>
  )
}

/** A title with the chip of a status. */
export const CardHeader = ({ title, chip, label }: { title: string; chip: string; label: string }) => (
  <div className="timesheet-card-header">
    <div className="headline-4">{title}</div>
    <Chip className={chip}>{label}</Chip>
  </div>
)
