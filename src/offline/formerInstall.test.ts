/*
 * Fills the vaults of a played phone with three secrets, runs `forgetFormerInstall` and reads the
 * secrets back through `storageService`. No version of the data is stored, so what else lies in
 * storage decides whether they stay.
 */
import { clear } from 'idb-keyval'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { leavePhone, playPhone } from '#/testing/recording'
import { forgetFormerInstall } from './formerInstall'
import { storageService } from './storageService'

/**
 * In the order in which `secrets` reads them: the last test compares its result with
 * `Object.values(vault)`.
 */
const vault = {
  'authentication-vault.authenticationData': { accessToken: 'x' },
  'session-vault.jwt': 'y',
  'remembered-login-vault.rememberedPassword': 'z',
}
const secrets = () =>
  Promise.all(
    (['authenticationData', 'jwt', 'rememberedPassword'] as const).map((key) => storageService.getItem(key)),
  )

beforeEach(() => clear())
afterEach(leavePhone)

it('begins with no secrets of an app that was deleted', async () => {
  playPhone({ vault })
  await forgetFormerInstall()
  expect(await secrets()).toEqual([null, null, null])
})

// One stored item is enough for the storage not to count as empty.
it.each(['region', 'deviceId'] as const)('keeps them where the app has left its %s', async (key) => {
  playPhone({ vault })
  await storageService.setItem(key, 'something')
  await forgetFormerInstall()
  expect(await secrets()).toEqual(Object.values(vault))
})
