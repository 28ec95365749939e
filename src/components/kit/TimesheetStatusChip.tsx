/*
 * Shows the status of a timesheet as a chip, with its class and text looked up by that status, and
 * offers a skeleton for the time before it is known. Both carry the same test id, so a test finds
 * the card in either state and can tell them apart by aria-busy.
 */
import { IonChip, IonSkeletonText } from '@ionic/react'
import type { TimesheetStatusV2 } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { classNames } from './classNames'
import { timesheetStatusClassNames, timesheetStatusLabels } from './timesheetStatus'
import './TimesheetStatusChip.css'

export interface TimesheetStatusChipProps {
  status: TimesheetStatusV2
  className?: string
  /** Who changed the timesheet last, when that was someone else. */
  modifiedByOther?: string | null
}

/**
 * An empty or missing modifiedByOther leaves the second text out; whether the person is someone
 * else is for the caller to decide.
 */
export function TimesheetStatusChip({ status, className, modifiedByOther }: TimesheetStatusChipProps) {
  return (
    <div className={classNames('white-card timesheet-status', className)} data-testid="daily-log-status">
      <IonChip className={timesheetStatusClassNames[status]}>{t(timesheetStatusLabels[status])}</IonChip>
      {modifiedByOther && (
        <span className="caption timesheet-status-by">{t('timesheet.by', modifiedByOther)}</span>
      )}
    </div>
  )
}

export function TimesheetStatusChipSkeleton() {
  return (
    <div className="white-card timesheet-status" data-testid="daily-log-status" aria-busy="true">
      <IonSkeletonText animated style={{ width: '30%' }} />
      <IonSkeletonText animated style={{ width: 120, height: 32, borderRadius: 16 }} />
    </div>
  )
}
