/*
 * Checks which entries the menus offer and how the two offline actions behave. The entries are
 * computed on each call, so a test changes flags or OfflineStore and simply asks again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as connectivity from '#/offline/connectivity'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags, type FeatureFlagName } from '#/state/flags/featureFlags'
import { MessageService } from '#/util/MessageService'
import { mainMenuEntries, secondaryMenuEntries } from './menuEntries'
import { menuGoOffline, menuGoOnline } from './offlineMode'

/**
 * The default is evaluated per call, so names() sees the current state. Settings and permissions
 * are not applied to this list.
 */
const names = (entries = mainMenuEntries()) => entries.map((entry) => entry.primaryText)
const turnOn = (...flags: FeatureFlagName[]) => {
  for (const flag of flags) vi.spyOn(FeatureFlags[flag], 'isEnabled').mockReturnValue(true)
}

// The connection needs its reset too: one test below leaves it 'offline'.
beforeEach(async () => {
  OfflineStore.setConnection('online')
  await OfflineStore.setIsForcedOffline(false)
})

test('the areas follow the flags', () => {
  const later = ['Site Diary', 'Dockets', 'Forms', 'Go Offline']
  expect(names()).toEqual(['My Items', 'Allocations', 'Timesheets', ...later])
  turnOn('today_is_special', 'appEnableDailyLog', 'ordersAtRootLevel')
  // Orders goes in at index 3, between Forms and Go Offline; Daily Log replaces both Allocations
  // and Timesheets.
  expect(names()).toEqual(['My Day', 'My Items', 'Daily Log', ...later.toSpliced(3, 0, 'Orders')])
  expect(names(secondaryMenuEntries())).toEqual(['My Items', 'Dockets', 'Forms', 'Orders', 'Go Offline'])
})

test('the way back online needs a connection', async () => {
  await OfflineStore.setIsForcedOffline(true)
  const last = () => mainMenuEntries().at(-1)
  expect(last()).toMatchObject({ primaryText: 'Go Online', displayWhenOffline: true })
  OfflineStore.setConnection('offline')
  expect(last()).toMatchObject({ displayWhenOffline: false })
  await OfflineStore.setIsForcedOffline(false)
  expect(names()).not.toContain('Go Online')
})

test('the message over the page goes also when the way offline fails', async () => {
  const dispose = vi.fn()
  vi.spyOn(MessageService, 'addMessage').mockReturnValue({ dispose, replace: () => {} })
  vi.spyOn(connectivity, 'forceOffline').mockRejectedValue(new Error('No room left'))
  // The error still reaches the caller, as menuGoOffline cleans up without catching.
  await expect(menuGoOffline()).rejects.toThrow()
  expect(dispose).toHaveBeenCalledOnce()
})

test('a double tap on the way online doesn’t lead back', async () => {
  await OfflineStore.setIsForcedOffline(true)
  await menuGoOnline()
  // Follows at once, within DOUBLE_TAP_MS, so menuGoOffline returns before it does anything.
  await menuGoOffline()
  expect(OfflineStore.isOffline).toBe(false)
})
