/*
 * Checks the worker in while a dialog covers the app and the position is watched. The activity is
 * settled inside the dialog, so a slow or failed fetch of the default is covered by its texts as
 * well.
 */
import { useCallback } from 'react'
import { startPositionWatch, stopPositionWatch } from '#/state/media'
import type { ActivityEntityFragment, TrackingAllocationFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { fetchDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { checkInTrackingAllocation } from './checkIn'

interface FirstActivity {
  selectedActivity?: ActivityEntityFragment
  /** Without a choice of the worker. */
  defaultActivity?: ActivityEntityFragment
}

/** The check-in to an allocation, behind the app-wide dialog. Gives whether it succeeded. */
export const useCheckIn = ({ id }: Pick<TrackingAllocationFragment, 'id'>) =>
  useCallback(
    async ({ selectedActivity, defaultActivity }: FirstActivity): Promise<boolean> => {
      void startPositionWatch()
      const isDone = await runBehindDialog(
        {
          headerLoading: t('dailyLog.dialog.header.checkingIn'),
          messageSuccess: t('dailyLog.dialog.checkedIn'),
          messageError: t('dailyLog.dialog.checkInError'),
        },
        async () => {
          // The worker's choice goes before the given default, and only without both is one
          // fetched.
          const activity = selectedActivity ?? defaultActivity ?? (await fetchDefaultActivity())
          const result = await checkInTrackingAllocation({ allocationId: id, activity })
          // Nobody need try that again.
          return { ...result, saysAll: result.error === t('timesheet.writtenAlready') }
        },
      )
      // Reached after a refused check-in too, since that comes back as false; the watch is needed
      // only while the check-in runs.
      stopPositionWatch()
      return isDone
    },
    [id],
  )
