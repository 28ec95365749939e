/*
 * Checks the menu entries, the two offline actions and the reading of system messages. The tests
 * share module state, namely OfflineStore, AppStore, host and the time of the last way online, so
 * their order matters. Only the connection and the forced offline state are set back before each
 * test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import * as connectivity from '#/offline/connectivity'
import { host } from '#/offline/host'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags, type FeatureFlagName } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import { mainMenuEntries, secondaryMenuEntries } from './menuEntries'
import { menuGoOffline, menuGoOnline } from './offlineMode'
import { getSystemMessageList } from './systemMessages'

const names = (entries = mainMenuEntries()) => entries.map((entry) => entry.primaryText)
const turnOn = (...flags: FeatureFlagName[]) => {
  // Replaces the flag's answer itself, so no flag values have to be loaded.
  for (const flag of flags) vi.spyOn(FeatureFlags[flag], 'isEnabled').mockReturnValue(true)
}

beforeEach(async () => {
  OfflineStore.setConnection('online')
  await OfflineStore.setIsForcedOffline(false)
})

test('the areas follow the flags', () => {
  const later = ['Site Diary', 'Dockets', 'Forms', 'Go Offline']
  expect(names()).toEqual(['My Items', 'Allocations', 'Timesheets', ...later])
  turnOn('today_is_special', 'appEnableDailyLog', 'ordersAtRootLevel')
  // With all three flags on, the full menu has eight entries; the short one below leaves out My
  // Day, Daily Log and Site Diary.
  expect(names()).toEqual(['My Day', 'My Items', 'Daily Log', ...later.toSpliced(3, 0, 'Orders')])
  expect(names(secondaryMenuEntries())).toEqual(['My Items', 'Dockets', 'Forms', 'Orders', 'Go Offline'])
})

test('the way back online needs a connection', async () => {
  await OfflineStore.setIsForcedOffline(true)
  const last = () => mainMenuEntries().at(-1)
  expect(last()).toMatchObject({ primaryText: 'Go Online', displayWhenOffline: true })
  // The entry stays in the list without a connection; only its displayWhenOffline turns false.
  OfflineStore.setConnection('offline')
  expect(last()).toMatchObject({ displayWhenOffline: false })
  await OfflineStore.setIsForcedOffline(false)
  expect(names()).not.toContain('Go Online')
})

test('a dead connection holds up nobody who wants to work offline', async () => {
  // This refresh never settles, and it stays on host for the tests that follow. Those that call
  // menuGoOffline either mock forceOffline or return before reaching it.
  Object.assign(host, { refreshOfflineCaches: () => new Promise(() => undefined) })
  // Not awaited, so that the test depends only on the state changing, not on the promise settling.
  void menuGoOffline()
  await vi.waitFor(() => expect(OfflineStore.isOffline).toBe(true))
})

test('the message goes also when the way offline fails', async () => {
  const dispose = vi.fn()
  vi.spyOn(MessageService, 'addMessage').mockReturnValue({ dispose, replace: () => {} })
  vi.spyOn(connectivity, 'forceOffline').mockRejectedValue(new Error('No room left'))
  await expect(menuGoOffline()).rejects.toThrow()
  expect(dispose).toHaveBeenCalledOnce()
})

// Stands after the other tests of menuGoOffline: once menuGoOnline has noted its time, a call
// within DOUBLE_TAP_MS does nothing.
test('a double tap on the way online doesn’t lead back', async () => {
  await OfflineStore.setIsForcedOffline(true)
  await menuGoOnline()
  await menuGoOffline()
  expect(OfflineStore.isOffline).toBe(false)
})

test.each([
  { what: 'none', body: { SystemMessages: null }, messages: [] },
  {
    what: 'gaps between them',
    body: { SystemMessages: ['No work today', null] },
    messages: ['No work today'],
  },
  { what: 'an empty answer', body: {}, messages: [] },
])('the platform’s messages when there are $what', async ({ body, messages }) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(personalClient, 'query').mockResolvedValue({ success: true, status: 200, body } as never)
  // readMessages waits for device.ready before it sends its query.
  AppStore.device.readyResolve()
  await getSystemMessageList()
  // Null and a missing field both end as an empty list, and a null between messages is dropped.
  expect(AppStore.systemMessages).toEqual(messages)
})
