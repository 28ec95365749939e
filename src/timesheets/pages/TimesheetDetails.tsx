import { useApolloClient } from '@apollo/client/react'
import { useEffect, useState } from 'react'
import { Page } from '#/components/kit/Page'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { TimesheetStatusChip } from '#/components/kit/TimesheetStatusChip'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { prefetchTransactionalData } from '#/data/dashboard/prefetch'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useIsSheetOpen } from '../editor/openSheets'
import { getTimesheetSaveState } from '../editor/saveState'
import { TimesheetEditForm } from '../editor/TimesheetEditForm'
import { useEditing } from '../editor/useEditing'
import { useTimesheetChecks } from '../editor/useTimesheetChecks'
import { getCurrentActivity, isOpen } from '../record/entries'
import { hasDoubtfulEnd } from '../sending/endOtherRunningTimesheets'
import { updateDailyLogTimesheet } from '../sending/saving'
import { useInProgressTimesheet } from '../useInProgressTimesheet'
import { AllocationLink } from './AllocationLink'
import { TimesheetEditorPage } from './TimesheetEditorPage'
import { TimesheetFormFallback } from './TimesheetFormFallback'
import { TimesheetNotFound } from './TimesheetNotFound'
import { TimesheetReadOnlyView } from './TimesheetReadOnlyView'
import { useRefusal } from './useRefusal'

/** A timesheet that was saved before: to be corrected, signed and submitted, or to be read. */
export const TimesheetDetails = ({ match }: RouteProps<'/timesheet/:id'>) =>
  FeatureFlags.appEnableDailyLog.isEnabled() ? (
    <Details id={match.params.id} />
  ) : (
    <TimesheetFormFallback id={match.params.id ?? ''} />
  )

/** Whom and what it is about is nobody else's business: ids and times only. */
function reportUnendedEntry({ timesheetId, activities }: TimesheetFragment): void {
  const current = getCurrentActivity(activities ?? [])
  if (!current || !isOpen(current)) return
  const properties = { timesheetId, startAt: current.startAt }
  LegacyAnalytics.track('Timesheet', 'Edit', 'Checked out with unended activity', properties)
}

/** A link may lead here ahead of the days that the start fetches. */
function MissingTimesheet() {
  const client = useApolloClient()
  const [isGone, setGone] = useState(false)
  useEffect(() => void prefetchTransactionalData(client).finally(() => setGone(true)), [client])
  return isGone ? <TimesheetNotFound /> : <Page loading />
}

function Details({ id }: { id: string }) {
  const { data: timesheet, readonly, modifiedByOther } = useInProgressTimesheet(id)
  const errors = useRefusal(id)
  const checks = useTimesheetChecks(timesheet)
  const hasUpdates = useEditing(id, timesheet, !!readonly)
  const isSheetOpen = useIsSheetOpen()
  if (!timesheet || !checks) return <MissingTimesheet />

  const { statusV2, timesheetId, trackingAllocation: allocation } = timesheet
  const isCheckedIn = !!allocation?.checkedInAt
  return (
    <TimesheetEditorPage
      title={timesheetId ? t('timesheet.timesheet#', timesheetId) : t('Timesheet')}
      id={id}
      timesheet={timesheet}
      isReadOnly={!!readonly}
      errors={errors}
      {...getTimesheetSaveState({
        isCheckedIn,
        hasError: !!errors,
        hasUpdates,
        hasInvalidActivities: !checks.hasWork || checks.hasOverlaps || checks.invalidBreakTime,
        hasInvalidAssetTimes: checks.hasInvalidAssetTimes,
        isSubmitted: statusV2 === 'SUBMITTED',
      })}
      send={(signatures) => {
        reportUnendedEntry(timesheet)
        return updateDailyLogTimesheet(id, signatures)
      }}
      onLeave={() => RouteStore.pop()}
    >
      <AllocationLink timesheet={timesheet} />
      <SectionHeader text={t('timesheet.overview.title')} />
      {statusV2 && <TimesheetStatusChip status={statusV2} modifiedByOther={modifiedByOther} />}
      {readonly && !isSheetOpen ? (
        <TimesheetReadOnlyView timesheet={timesheet} />
      ) : (
        <TimesheetEditForm
          timesheet={timesheet}
          checks={checks}
          readOnlyActivityTimes={
            statusV2 === 'PENDING_SUBMISSION' && isCheckedIn && !hasDoubtfulEnd(timesheet)
          }
        />
      )}
    </TimesheetEditorPage>
  )
}
