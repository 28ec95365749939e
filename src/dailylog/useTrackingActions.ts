import { useMemo, useState } from 'react'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { openErrorDialog } from '#/components/kit/openErrorDialog'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { readTimesheetOrThrow } from '#/timesheets/record/timesheet'
import { checkOutTrackingAllocation } from './checkOut'
import { trackBreak, trackLabour } from './trackEntry'

/** What the worker does with a timesheet that is being tracked. */
export function useTrackingActions() {
  const [loading, setLoading] = useState(false)
  const actions = useMemo(() => {
    const whileLoading = async (action: Promise<void>) => {
      setLoading(true)
      try {
        await action
      } catch (error) {
        // The activities are not on the device, and can't be had now.
        console.error('[gt]: Unable to track an entry:', error)
        openErrorDialog(t('timesheet.activityRequired'))
      } finally {
        setLoading(false)
      }
    }
    return {
      /** Starts another work activity now; also the way back from a break. */
      startActivity: (entry: { timesheetId: string; activity: ActivityEntityFragment | null }) =>
        whileLoading(trackLabour(entry.timesheetId, entry.activity)),
      startBreak: (timesheetId: string) => whileLoading(trackBreak(timesheetId)),
      checkOut,
    }
  }, [])
  return { loading, ...actions }
}

/** Checks out and opens the timesheet, for the worker to review and sign it. */
async function checkOut({ timesheetId, allocationId }: { timesheetId: string; allocationId?: string }) {
  if (!allocationId) return
  const isCheckedOut = await runBehindDialog(
    {
      headerLoading: t('dailyLog.dialog.header.checkingOut'),
      messageSuccess: t('dailyLog.dialog.checkedOut'),
      messageError: t('dailyLog.dialog.checkOutError'),
    },
    () => checkOutTrackingAllocation({ allocationId, timesheetId }),
  )
  if (!isCheckedOut) return
  const timesheet = readTimesheetOrThrow(timesheetId)
  void cancelAllocationReminder(timesheet.trackingAllocation!.trackingAllocationId, 'checkOut')
  RouteStore.push('/timesheet/:id', { id: timesheetId })
}
