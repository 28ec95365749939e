import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { mutationClient, type GraphQLRequest } from '../clients/GraphQLBatchClient'
import { leavePhone, playPhone, type RecordedPhone } from '#/testing/recording'
import { noteThrough } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService } from '#/util/MessageService'
import { PushNotificationServiceClass } from './PushNotificationService'

const sent: [string, unknown][] = []
/**
 * Reads current token, former token and channel, in that order; the tests compare the whole
 * triple.
 */
const stored = () =>
  Promise.all(
    (
      ['pushNotificationDeviceId', 'oldPushNotificationDeviceId', 'pushNotificationDeviceChannel'] as const
    ).map((key) => storageService.getItem(key)),
  )

beforeEach(async () => {
  await storageService.clearAll()
  // Emptied in place, since the mocked mutation keeps pushing to this same array.
  sent.length = 0
  OfflineStore.setConnection('online')
  vi.spyOn(FeatureFlags.pushNotificationsEnableRegistration, 'isEnabled').mockReturnValue(true)
  vi.spyOn(mutationClient, 'mutation').mockImplementation(async (payload) => {
    const { query, variables } = payload as GraphQLRequest
    // The field name stands right after `Users {` in the query text. The answer has to carry an id
    // under that same field: without one the service takes the phone as refused and keeps the
    // former token.
    const field = /Users \{ (\w+)/.exec(query)![1]!
    sent.push([field, variables!.input])
    return { success: true, status: 200, body: { Users: { [field]: { userDeviceId: 1 } } } } as never
  })
  vi.spyOn(console, 'info').mockReturnValue()
})
afterEach(leavePhone)

/** A phone whose push service answers with this token, or with a refusal. */
function phoneWith(token: string | null, platform: 'ios' | 'android' = 'ios'): RecordedPhone {
  const phone = playPhone({ platform })
  // The token comes as an event, not as the result of the register call, so answering means
  // playing one.
  phone.answer('PushNotifications.register', () =>
    token
      ? phone.play('PushNotifications', 'registration', { value: token })
      : phone.play('PushNotifications', 'registrationError', { error: 'no service' }),
  )
  return phone
}

it('registers the phone, then tells the server of it and later of a changed token', async () => {
  phoneWith('first')
  const service = new PushNotificationServiceClass()
  await service.registerPushNotifications(true)
  // Registration resolves once the token is stored, before the server is told, hence the wait.
  await vi.waitFor(() =>
    expect(sent).toEqual([['registerUserDevice', { device_id: 'first', service: 'APNS' }]]),
  )

  phoneWith('second', 'android')
  await service.registerPushNotifications(false)
  // 'first' moved to the former token because 'second' differs from it; a phone other than iOS
  // gets FCM.
  expect(await stored()).toEqual(['second', 'first', 'FCM'])
  OfflineStore.setConnection('offline')
  await service.updatePushNotificationDevice()
  expect(sent).toHaveLength(1)
  OfflineStore.setConnection('online')
  await service.updatePushNotificationDevice()
  expect(sent.at(-1)).toEqual(['updateUserDevice', { device_id: 'second', old_device_id: 'first' }])
  // The server's id in the answer to the update is what clears the former token.
  expect(await stored()).toEqual(['second', null, 'FCM'])
})

it('registers at the next chance where the server gave no answer', async () => {
  phoneWith('first')
  const lost = { success: false, status: 503, error: 'Busy', body: null } as const
  // Replaces the recording mock for one call, so the lost attempt leaves no trace in `sent`.
  vi.mocked(mutationClient.mutation).mockResolvedValueOnce(lost)
  await new PushNotificationServiceClass().registerPushNotifications(true)
  await vi.waitFor(() => expect(mutationClient.mutation).toHaveBeenCalledOnce())
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 10_000)
  await vi.waitFor(() => {
    // Signalled again at each poll, until the repeated mutation has been recorded.
    noteThrough()
    expect(sent).toEqual([['registerUserDevice', { device_id: 'first', service: 'APNS' }]])
  })
})

it('deregisters in the name of the user who goes', async () => {
  phoneWith('first')
  const service = new PushNotificationServiceClass()
  await service.registerPushNotifications(false)
  await service.deregisterPushNotifications(undefined)
  expect(sent).toEqual([])
  await service.deregisterPushNotifications('theirs')
  expect(sent).toEqual([['deregisterUserDevice', { device_id: 'first' }]])
  expect(mutationClient.mutation).toHaveBeenLastCalledWith(
    expect.anything(),
    false,
    expect.objectContaining({ token: 'theirs' }),
  )
  expect(await stored()).toEqual(['first', null, 'APNS'])
})

it.each([
  [
    'the user has blocked notifications',
    () => playPhone().answer('PushNotifications.requestPermissions', () => ({ receive: 'denied' })),
  ],
  ['the push service refuses', () => phoneWith(null)],
  ['the app runs in a browser', () => undefined],
  [
    'the tenant has it switched off',
    () => {
      // This phone would answer with a token, so the flag alone has to stop the registration.
      phoneWith('first')
      vi.spyOn(FeatureFlags.pushNotificationsEnableRegistration, 'isEnabled').mockReturnValue(false)
    },
  ],
])('stores and sends nothing when %s', async (_, prepare) => {
  vi.spyOn(console, 'error').mockReturnValue()
  prepare()
  await new PushNotificationServiceClass().registerPushNotifications(true)
  expect(await stored()).toEqual([null, null, null])
  expect(sent).toEqual([])
})

it('waits ten seconds at most for a push service that never answers', async () => {
  const phone = playPhone()
  // Must come before the registration, or its ten-second timer would run on the real clock.
  vi.useFakeTimers()
  const ended = vi.fn<() => void>()
  void new PushNotificationServiceClass().registerPushNotifications(true).then(ended)
  await vi.advanceTimersByTimeAsync(9_000)
  expect(ended).not.toHaveBeenCalled()
  // 9,000 + 1,100 ms passes the limit of 10,000 ms.
  await vi.advanceTimersByTimeAsync(1_100)
  vi.useRealTimers()
  await vi.waitFor(() => expect(ended).toHaveBeenCalled())
  expect(phone.callsOf('PushNotifications.register')).toHaveLength(1)
})

describe('a notification about a leave request', () => {
  const data = { action: 'LEAVE_REQUEST_APPROVED', leaveRequestId: 12 }
  // The id is base64 of the type and number. Here it needs no escaping, but 'LeaveRequest:1' would
  // end in '=', which encoding turns into %3D.
  const opened = `/profile/leaveRequests/${encodeURIComponent(btoa('LeaveRequest:12'))}`

  it.each([
    ['ios', { aps: { data } }],
    ['android', data],
  ] as const)('opens it on %s, once, by a tap or from the banner', async (platform, content) => {
    const track = vi.spyOn(LegacyAnalytics, 'track').mockReturnValue()
    const show = vi.spyOn(MessageService, 'addMessage').mockReturnValue(null)
    const phone = phoneWith('first', platform)
    const service = new PushNotificationServiceClass()
    await service.registerPushNotifications(false)
    // A second registration has to drop the first one's listeners, or a single tap would be
    // tracked twice.
    await service.registerPushNotifications(false)

    phone.play('PushNotifications', 'pushNotificationActionPerformed', { notification: { data: content } })
    expect(RouteStore.getCurrentPath()).toBe(opened)
    expect(track.mock.calls).toEqual([
      ['Leave Requests', 'Approve Leave Request', 'Approve Leave Request Notification Opened'],
    ])
    // Leaves the opened page, so that the next checks can tell showing the banner from tapping it.
    RouteStore.pop()
    phone.play('PushNotifications', 'pushNotificationReceived', { body: 'Approved', data: content })
    expect(show.mock.calls).toMatchObject([[{ variant: 'info', text: 'Approved' }]])
    expect(RouteStore.getCurrentPath()).not.toBe(opened)
    show.mock.lastCall![0].onClick!()
    expect(RouteStore.getCurrentPath()).toBe(opened)
    RouteStore.pop()
  })

  it('does nothing for an action it does not know', async () => {
    const show = vi.spyOn(MessageService, 'addMessage').mockReturnValue(null)
    const phone = phoneWith('first', 'android')
    await new PushNotificationServiceClass().registerPushNotifications(false)
    // 'constructor' exists on every plain object by inheritance, so a careless lookup by action
    // name would find something. The message still appears, but without a click handler.
    for (const unknown of [undefined, {}, { action: 'constructor' }])
      phone.play('PushNotifications', 'pushNotificationReceived', { body: 'Hi', data: unknown })
    expect(show.mock.calls.map(([message]) => message.onClick)).toEqual([undefined, undefined, undefined])
  })
})
