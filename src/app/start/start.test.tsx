/*
 * Checks three parts of the start on their own: reading the browser from a user agent, opening an
 * address from outside, and retrying a failed step. The steps of the machine are replaced, so no
 * device or server is involved.
 */
import { expect, test, vi } from 'vitest'
import { createActor, fromPromise, waitFor } from 'xstate'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { AppStartMachine } from './AppStartMachine'
import { getBrowserVersion } from './browserVersion'
import { openAddress } from './deepLinks'

// The last row names no known browser and falls back to appName and appVersion.
test.each([
  ['Mozilla/5.0 (Macintosh) AppleWebKit/605.1.15 (KHTML) Version/14.1 Safari/605.1.15', 'Safari 14'],
  ['Mozilla/5.0 (Windows) Chrome/70.0.3538 Safari/537.36 Edge/18.17763', 'Edge 18'],
  ['Mozilla/5.0 (Windows) Chrome/91.0.4472 Safari/537.36 OPR/76.0', 'Opera 76'],
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', 'IE 11'],
  ['Mozilla/5.0 (X11; Linux) Gecko/20100101 Firefox/89.0', 'Firefox 89'],
  ['Something else', 'Netscape 5.0 -?'],
])('%s is %s', (userAgent, name) => {
  expect(getBrowserVersion({ userAgent, appName: 'Netscape', appVersion: '5.0' })).toBe(name)
})

test('an opened address leads to its screen, the sign-in’s own and unknown ones to none', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // Only the path of the address counts; the query is dropped.
  openAddress('https://app.example/allocation/12?from=mail')
  expect(RouteStore.currentPath).toBe('/allocation/12')
  // The third is no URL at all: parsing it throws, which openAddress catches and logs.
  for (const address of ['quorvane-auth://login?code=x', 'https://app.example/nowhere/at/all', 'no address'])
    openAddress(address)
  expect(RouteStore.currentPath).toBe('/allocation/12')
})

test('a failed step of the start can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const done = fromPromise<void>(async () => undefined)
  // Rejects on the first call and succeeds from the second on.
  const initialiseApp = vi
    .fn(async (): Promise<void> => undefined)
    .mockRejectedValueOnce(new Error('No storage'))
  // With the guard always false the start ends in appReadyLegacy, so the authentication machine is
  // not run.
  const machine = AppStartMachine.provide({
    actors: {
      initialiseDevice: done,
      initialiseApp: fromPromise(initialiseApp),
      onAppInitialised: done,
      setRolloutTenantData: fromPromise<SessionUser | null>(async () => null),
    },
    guards: { authMachineEnabled: () => false },
  })
  const actor = createActor(machine).start()
  await waitFor(actor, (state) => state.matches('startFailed'))
  actor.send({ type: 'RETRY' })
  await waitFor(actor, (state) => state.matches('appReadyLegacy'))
  // Once for the failure and once for the retry.
  expect(initialiseApp).toHaveBeenCalledTimes(2)
})
