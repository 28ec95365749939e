import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { fillInActivities, lacksActivities } from '../creation/fillInActivities'
import { isNew } from '../editing'
import { TimesheetEditForm, TimesheetSections } from '../editor/TimesheetEditForm'
import { useEditing } from '../editor/useEditing'
import { useTimesheetChecks } from '../editor/useTimesheetChecks'
import { autoAddedBreakIds } from '../record/breaks'
import { moveTimesheetToDate } from '../record/edits'
import type { SignatureDetails } from '../sending/inputs'
import { saveDailyLogTimesheet, updateDailyLogTimesheet } from '../sending/saving'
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

/** One that was saved before goes on as it is. */
async function save(
  id: string,
  allocation: TimesheetFragment['trackingAllocation'],
  signatures?: SignatureDetails,
) {
  const result = await (isNew(id)
    ? saveDailyLogTimesheet(id, allocation?.id, signatures)
    : updateDailyLogTimesheet(id, signatures))
  if (!result.success) return result
  if (allocation?.checkedInAt) void cancelAllocationReminder(allocation.trackingAllocationId, 'checkOut')
  autoAddedBreakIds([])
  return result
}

function changeDate(id: string, date: string): void {
  moveTimesheetToDate(id, date)
  selectedDailyLogDate(date)
  LegacyAnalytics.track('Timesheet', 'Edit', 'Edit Date')
}

const Editor = observer(function Editor({ id }: { id: string }) {
  const { data } = useInProgressTimesheet(id)
  // Given up, it is gone before the page has slid away.
  const [timesheet, setTimesheet] = useState(data)
  if (data && data !== timesheet) setTimesheet(data)

  const errors = useRefusal(id)
  const checks = useTimesheetChecks(timesheet)
  useEditing(id, timesheet)
  const [wasNew] = useState(() => isNew(id))
  // Begun before the device had any activities: without them the hours would not count.
  const isLacking = !!data && lacksActivities(data)
  useEffect(() => {
    if (isLacking) void fillInActivities(id)
  }, [id, isLacking])
  if (!timesheet || !checks) return <TimesheetNotFound />

  const allocation = timesheet.trackingAllocation
  const isTracked = !!allocation && AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)
  const isCheckedIn = isTracked && !!allocation.checkedInAt
  const isValid =
    checks.hasWork &&
    !checks.invalidBreakTime &&
    (isTracked || (!checks.hasOverlaps && !checks.hasInvalidAssetTimes))
  return (
    <TimesheetEditorPage
      title={t('timesheet.addTimesheet')}
      id={id}
      timesheet={timesheet}
      errors={errors}
      canSave={isValid}
      canSubmit={isValid}
      send={(signatures) => save(id, allocation, signatures)}
      onLeave={wasNew ? popToTimesheets : () => RouteStore.pop()}
    >
      <AllocationLink timesheet={timesheet} />
      <SectionHeader text={t('timesheet.overview.title')} />
      {allocation ? (
        <TimesheetSections
          timesheet={timesheet}
          checks={checks}
          readOnlyActivityTimes={isCheckedIn}
          hideBreakMinutes={isCheckedIn}
        />
      ) : (
        <TimesheetEditForm
          timesheet={timesheet}
          checks={checks}
          onDateChange={(date) => changeDate(timesheet.id, date)}
        />
      )}
    </TimesheetEditorPage>
  )
})
