/*
 * Decides what can be done with a timesheet and does it. detailsActionButtons turns one timesheet
 * and the viewer's role into button descriptions, whose clicks lead to openTimesheetEdit,
 * openTimesheetSign or confirmApproveTimesheets. The first two record an analytics event and push
 * a modal route; the third asks in a dialog before approveSeen gets the timesheets. No state is
 * kept here: the setting, the offline flag and the path are read from their stores at each call,
 * so buttons must be built again when these change.
 */
import type { GlobalButtonProps } from '#/components/classic/GlobalButton'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { approveSeen, type SeenTimesheets } from '../decisions'
import { toPayload, valuesOf } from '../form/timesheetValues'

/** What can be done with timesheets, in their list and on the page of one. */

export interface TimesheetAction extends Pick<
  GlobalButtonProps,
  'icon' | 'variant' | 'isDisabled' | 'onClick'
> {
  /** A translation key. */
  label: string
}

/**
 * A signature locks the timesheet just as approval does, and with the setting off even an
 * untouched one can't be edited.
 */
export const canEdit = ({ is_approved, signature }: LegacyTimesheet): boolean =>
  AppStore.settingIsTrue(PlatformSettingKey.allowTimesheetEditUntilApproved) && !is_approved && !signature

export function openTimesheetEdit({ id }: LegacyTimesheet, isSupervisor: boolean): void {
  LegacyAnalytics.track(isSupervisor ? 'Crew Timesheet' : 'Timesheet', 'Edit', 'Opened')
  const path = isSupervisor ? '/timesheets/supervisor/:id/edit' : '/timesheets/mytimesheets/:id/edit'
  RouteStore.pushModal(path, { id })
}

export function openTimesheetSign(timesheetIds: readonly number[], isSupervisor: boolean): void {
  // The ids travel as one path parameter, joined by commas: [4, 7] becomes "4,7".
  const ids = timesheetIds.join()
  if (isSupervisor) {
    LegacyAnalytics.track('Crew Timesheets', 'List', 'Click Sign')
    RouteStore.pushModal('/timesheets/supervisor/sign/:ids', { ids })
  } else {
    LegacyAnalytics.track('Timesheet', 'Details', 'Click Sign')
    RouteStore.pushModal('/timesheets/mytimesheets/sign/:ids', { ids })
  }
}

/** Done when the supervisor has answered; the approval goes its own way. */
export function confirmApproveTimesheets(seen: SeenTimesheets): Promise<boolean> {
  // Read before the dialog opens, so the event names the page where approval was asked for, even
  // if the path has changed by the time of the click. Without a path it counts as the list.
  const view = RouteStore.currentPath?.includes('details') ? 'Details' : 'List'
  return DialogStore.open({
    title: 'Approve',
    body: seen.timesheets.length === 1 ? 'timesheet.approveSingle' : 'timesheet.approve',
    hasCancel: true,
    onSuccessClick: () => {
      LegacyAnalytics.track('Crew Timesheet', view, 'Approved')
      void whileSessionLasts(async (here) => tellWhyNot(await here(approveSeen(seen))))
    },
  })
}

/** On the page of one timesheet. */
export function detailsActionButtons(
  timesheet: LegacyTimesheet | null | undefined,
  isSupervisor: boolean,
): TimesheetAction[] {
  // Approved timesheets get no buttons for either role, so Approve and Sign below need no check of
  // their own for it.
  if (!timesheet || timesheet.is_approved) return []
  const { id, signature } = timesheet
  const actions: (TimesheetAction | false)[] = [
    canEdit(timesheet) && {
      label: 'Edit',
      icon: 'edit',
      variant: 'ghost',
      onClick: () => openTimesheetEdit(timesheet, isSupervisor),
    },
    isSupervisor && {
      label: 'Approve',
      icon: 'complete',
      // Its page shows all of it.
      onClick: () =>
        void confirmApproveTimesheets({
          timesheets: [timesheet],
          isSupervisor,
          shows: (one) => toPayload(valuesOf(one)),
        }),
    },
    !signature &&
      !OfflineStore.isOffline && {
        label: 'Sign',
        icon: 'signature',
        onClick: () => openTimesheetSign([id], isSupervisor),
      },
  ]
  // A condition that fails leaves false in the list; dropping it keeps the order Edit, Approve,
  // Sign.
  return actions.filter((action) => !!action)
}
