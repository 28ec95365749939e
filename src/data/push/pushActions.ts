import { getDevicePlatform } from '#/device/platform'
import type { PushNotification } from '#/device/push'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { encodeGlobalId } from '#/util/globalId'

/** What a sender adds to a notification: an action and whatever it needs. */
interface ActionData {
  action?: unknown
  leaveRequestId?: unknown
}

const openLeaveRequest =
  (action: string) =>
  ({ leaveRequestId }: ActionData): void => {
    const id = leaveRequestId ? encodeGlobalId('LeaveRequest', String(leaveRequestId)) : null
    if (!id) return
    LegacyAnalytics.track('Leave Requests', action, `${action} Notification Opened`)
    RouteStore.push('/profile/leaveRequests/:id', { id })
  }

const pushNotificationActions = new Map<unknown, (data: ActionData) => void>([
  ['LEAVE_REQUEST_APPROVED', openLeaveRequest('Approve Leave Request')],
  ['LEAVE_REQUEST_DECLINED', openLeaveRequest('Decline Leave Request')],
  ['LEAVE_REQUEST_CANCELLED', openLeaveRequest('Cancel Leave Request')],
])

/** What a tap on the notification does; nothing when it has no action that the app knows. */
export function actionOf({ data }: PushNotification): (() => void) | undefined {
  const raw = data as (ActionData & { aps?: { data?: ActionData } }) | undefined
  const its = getDevicePlatform() === 'iOS' ? raw?.aps?.data : raw
  const action = pushNotificationActions.get(its?.action)
  return its && action && (() => action(its))
}
