import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { cacheId } from '#/data/dashboard/cacheId'
import type { TimesheetCardFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { useOfflineOperationErrors } from '#/offline/queue/useOfflineOperationErrors'
import { isOthers } from './record/isOthers'

interface TimesheetReadOnly {
  /** Somebody else changed it last. */
  locked: boolean
  /** Whether, and why, this device may no longer change it. */
  readonly: boolean | 'updatedByOther' | 'approvedOnSiteDiary'
  /** Who that was. */
  modifiedByOther: string | null
}

/** Some tenants let nobody write hours without a connection. */
export const canWriteTimesheets = (offline: boolean): boolean =>
  !offline || FeatureFlags.daily_log_offline_timesheets.isEnabled()

/** The rules by which a timesheet can't be changed any more; the first that applies counts. Of an edit `id` names the record. */
export function useTimesheetReadOnly(
  timesheet: TimesheetCardFragment | null | undefined,
  id = timesheet?.id,
): TimesheetReadOnly {
  const { offline } = useOffline()
  const { failedOperation } = useOfflineOperationErrors(id ? cacheId('Timesheet', id) : '')
  if (!timesheet) return { locked: false, readonly: false, modifiedByOther: null }

  const locked = isOthers(timesheet)
  const isReadOnly = (): TimesheetReadOnly['readonly'] => {
    // The worker can mend it and send it again.
    if (failedOperation) return false
    if (!canWriteTimesheets(offline)) return true
    if (locked) return 'updatedByOther'
    if (timesheet.isApproved) return true
    if (timesheet.siteDiary?.isClientApproved) return 'approvedOnSiteDiary'
    return (
      !!timesheet.completedAt && !AppStore.settingIsTrue(PlatformSettingKey.allowTimesheetEditUntilApproved)
    )
  }
  const readonly = isReadOnly()
  const names = {
    approvedOnSiteDiary: timesheet.siteDiary?.createdBy?.fullName,
    updatedByOther: (timesheet.modifiedBy ?? timesheet.createdBy)?.fullName,
  }
  return { locked, readonly, modifiedByOther: (typeof readonly === 'string' && names[readonly]) || null }
}
