/*
 * Checks two races of the login screens. In the first, the stored Client ID arrives after the user
 * has begun to type and must not replace the input. In the second, the tenant's flags come early
 * or late, which decides whether a window is opened ahead of need. Both hold an answer back in a
 * promise and release it by hand, so the order of events is fixed.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { FeatureFlags, setFlagTargetingProperties } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { identityProvider } from '../identity/identityProvider'
import { AppStore } from '#/state/stores/AppStore'
import { LegacyLoginForm } from './LegacyLoginForm'
import { TenantLoginScreen } from './TenantLoginScreen'

// Only the loading of flags is replaced; FeatureFlags stays real, so a test can spy on a single
// flag.
vi.mock('#/state/flags/featureFlags', async (original) => ({
  ...(await original<object>()),
  setFlagTargetingProperties: vi.fn(),
}))

test.each([
  { screen: 'the company’s', Form: TenantLoginScreen },
  { screen: 'the password’s', Form: LegacyLoginForm },
])('on $screen login what is typed at once stays when the stored Client ID comes', async ({ Form }) => {
  await storageService.setItem('client_id', 'ridgeline')
  let answer = () => {}
  const isRead = new Promise<void>((resolve) => (answer = resolve))
  // Bound before the spy takes its place, because the mock still needs the real read once it is
  // released.
  const read = storageService.getItem.bind(storageService)
  const late = vi.spyOn(storageService, 'getItem').mockImplementation((async (...which: [never]) => {
    await isRead
    return read(...which)
  }) as never)
  AppStore.device.readyResolve()
  const { unmount } = render(<Form />)
  const field = document.querySelector('ion-input')!
  const type = (value: string) => fireEvent(field, new CustomEvent('ionInput', { detail: { value } }))
  type('h')
  // Emptying the field is the hard case: an empty text counts as typed, so the stored 'ridgeline'
  // must not come back.
  type('')
  answer()
  // Gives the released read time to arrive. Checked at once, the field would be empty even if the
  // stored value overwrote it later.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(late).toHaveBeenCalled()
  expect(field.value).toBe('')
  late.mockRestore()
  unmount()
})

// Late means later than the 500 ms of TAP_COUNTS. The tenant is not migrated, so the password form
// follows and the opened window has no use.
test.each([
  { what: 'at once', isLate: false, opened: 0 },
  { what: 'late', isLate: true, opened: 1 },
])('when the flags come $what, $opened window opens in the tap; unneeded, it closes', async (when) => {
  let answer = () => {}
  const flags = new Promise<void>((resolve) => (answer = resolve))
  vi.mocked(setFlagTargetingProperties).mockReturnValue(flags)
  vi.spyOn(FeatureFlags.tenant_migrated_to_fusion_auth, 'isEnabled').mockReturnValue(false)
  const close = vi.fn()
  const openWindow = vi.spyOn(identityProvider, 'openWindow').mockReturnValue({ go: vi.fn(), close })
  OfflineStore.setConnection('online')
  await storageService.setItem('client_id', 'ridgeline')
  const { unmount } = render(<TenantLoginScreen />)
  const next = await screen.findByText('Next')
  await waitFor(() => expect(next).toHaveProperty('disabled', false))

  if (!when.isLate) answer()
  fireEvent.click(next)
  if (when.isLate) await waitFor(() => expect(openWindow).toHaveBeenCalled())
  // For the early case this is a second call, which does nothing to a settled promise.
  answer()
  await waitFor(() => expect(RouteStore.currentPath).toBe('/legacyLogin/ridgeline'))
  expect(openWindow).toHaveBeenCalledTimes(when.opened)
  await waitFor(() => expect(close).toHaveBeenCalledTimes(when.opened))
  RouteStore.popToRoot('/')
  unmount()
})
