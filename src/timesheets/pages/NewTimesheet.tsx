import { useState } from 'react'
import { cacheId } from '#/data/dashboard/cacheId'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { t } from '#/foundation/texts/translator'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { TimesheetEditForm, TimesheetSections } from '../editor/TimesheetEditForm'
import { useEditing } from '../editor/useEditing'
import { useTimesheetChecks } from '../editor/useTimesheetChecks'
import { autoAddedBreakIds } from '../record/breaks'
import { addTimesheetToDays, removeTimesheetFromDays } from '../record/days'
import { moveTimesheetToDate } from '../record/edits'
import { evictTimesheet } from '../record/timesheet'
import type { SignatureDetails } from '../sending/inputs'
import { saveDailyLogTimesheet } from '../sending/saving'
import { useInProgressTimesheet } from '../useInProgressTimesheet'
import { AllocationLink } from './AllocationLink'
import { popToTimesheets } from './popToTimesheets'
import { TimesheetEditorPage } from './TimesheetEditorPage'
import { TimesheetFormFallback } from './TimesheetFormFallback'
import { TimesheetNotFound } from './TimesheetNotFound'
import { useRefusal } from './useRefusal'

/** A timesheet that only this device knows: to be completed, and saved or submitted for the first time. */
export const NewTimesheet = ({ match }: RouteProps<'/timesheet/new/:id'>) =>
  FeatureFlags.appEnableDailyLog.isEnabled() ? (
    <Editor id={match.params.id ?? ''} />
  ) : (
    <TimesheetFormFallback id={match.params.id ?? ''} />
  )

/** It was saved once, and waits on the device: leaving must not take it away. */
const isSaved = (id: string) => !!findGraphOperationService(cacheId('Timesheet', id))

async function save(
  { id, trackingAllocation: allocation }: TimesheetFragment,
  signatures?: SignatureDetails,
) {
  const result = await saveDailyLogTimesheet(id, allocation?.id, signatures)
  if (!result.success) return result
  if (allocation?.checkedInAt) void cancelAllocationReminder(allocation.trackingAllocationId, 'checkOut')
  autoAddedBreakIds([])
  return result
}

/** The shift is open again. */
function giveUp({ id, trackingAllocation: allocation }: TimesheetFragment): void {
  if (allocation) patchRecord(cacheId('TrackingAllocation', allocation.id), { timesheetGlobalId: null })
  evictTimesheet(id)
  popToTimesheets()
}

function changeDate(timesheet: TimesheetFragment, date: string): void {
  const { id } = timesheet
  if (isSaved(id)) removeTimesheetFromDays(timesheet)
  moveTimesheetToDate(id, date)
  if (isSaved(id)) addTimesheetToDays({ id, date })
  selectedDailyLogDate(date)
  LegacyAnalytics.track('Timesheet', 'Edit', 'Edit Date')
}

function Editor({ id }: { id: string }) {
  const { data } = useInProgressTimesheet(id)
  // Given up, it is gone before the page has slid away.
  const [timesheet, setTimesheet] = useState(data)
  if (data && data !== timesheet) setTimesheet(data)

  const errors = useRefusal(id)
  const checks = useTimesheetChecks(timesheet)
  const { hasUpdates, restore } = useEditing(timesheet)
  if (!timesheet) return <TimesheetNotFound />

  const allocation = timesheet.trackingAllocation
  const isTracked = !!allocation && AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)
  const isCheckedIn = isTracked && !!allocation.checkedInAt
  const isValid =
    checks.hasWork &&
    !checks.invalidBreakTime &&
    (isTracked || (!checks.hasOverlaps && !checks.hasInvalidAssetTimes))
  const leave = () => {
    if (!isSaved(id)) return giveUp(timesheet)
    restore()
    RouteStore.pop()
  }
  return (
    <TimesheetEditorPage
      title={t('timesheet.addTimesheet')}
      timesheet={timesheet}
      errors={errors}
      canSave={isValid}
      canSubmit={isValid}
      send={(signatures) => save(timesheet, signatures)}
      onSent={popToTimesheets}
      isLeftWithQuestion={hasUpdates || !isSaved(id)}
      onLeave={leave}
    >
      {allocation ? (
        <>
          <AllocationLink timesheet={timesheet} />
          <TimesheetSections
            timesheet={timesheet}
            checks={checks}
            readOnlyActivityTimes={isCheckedIn}
            hideBreakMinutes={isCheckedIn}
          />
        </>
      ) : (
        <TimesheetEditForm
          title={t('timesheet.overview.title')}
          timesheet={timesheet}
          checks={checks}
          onDateChange={(date) => changeDate(timesheet, date)}
        />
      )}
    </TimesheetEditorPage>
  )
}
