/*
 * Checks that a change of language remounts an ordinary page but leaves a login screen mounted
 * with its typed text.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { applyLanguage } from '#/foundation/language/applyLanguage'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { Pages } from './Pages'

/** A screen like most: it watches nothing. */
const Plain = () => <input aria-label={t('login.action')} />
// Vitest lifts this above the imports, so Plain may be read only inside the functions.
vi.mock('../screens', () => ({ loadedScreen: () => Plain, loadScreen: async () => Plain }))

beforeEach(async () => {
  cleanup()
  await applyLanguage('en')
})

// An empty kept also selects the Spanish label, as only the remounted page is translated.
test.each([
  ['draws the page anew', () => RouteStore.push('/profile/updatePreference'), ''],
  ['leaves a login as it was filled in', () => RouteStore.push('/login'), 'mia'],
])('another language %s', async (_, open, kept) => {
  open()
  render(<Pages />)
  fireEvent.change(screen.getByLabelText('Login'), { target: { value: 'mia' } })
  await act(() => applyLanguage('es'))
  expect(screen.getByLabelText<HTMLInputElement>(kept ? 'Login' : 'Iniciar').value).toBe(kept)
})
