import { useCallback } from 'react'
import { startPositionWatch, stopPositionWatch } from '#/state/media'
import type { ActivityEntityFragment, TrackingAllocationFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { checkInTrackingAllocation } from './checkIn'

interface FirstActivity {
  selectedActivity?: ActivityEntityFragment
  /** Without a choice of the worker. */
  defaultActivity?: ActivityEntityFragment
}

/** The check-in to an allocation, behind the app-wide dialog. */
export const useCheckIn = ({ id }: Pick<TrackingAllocationFragment, 'id'>) =>
  useCallback(
    async ({ selectedActivity, defaultActivity }: FirstActivity): Promise<void> => {
      const activity = selectedActivity ?? defaultActivity
      void startPositionWatch()
      await runBehindDialog(
        {
          headerLoading: t('dailyLog.dialog.header.checkingIn'),
          messageSuccess: t('dailyLog.dialog.checkedIn'),
          messageError: t('dailyLog.dialog.checkInError'),
        },
        async () => {
          if (!activity) throw new Error('No activity selected')
          return checkInTrackingAllocation({ allocationId: id, activity })
        },
      )
      stopPositionWatch()
    },
    [id],
  )
