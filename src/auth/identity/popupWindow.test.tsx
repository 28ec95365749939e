import { expect, test, vi } from 'vitest'
import { openPopup } from './popupWindow'

test('a window that its page keeps apart from the app counts as closed only once the user is back', async () => {
  vi.useFakeTimers()
  const apart = { closed: true, location: { replace: vi.fn() }, close: vi.fn() }
  vi.spyOn(window, 'open').mockReturnValue(apart as unknown as Window)
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  const view = openPopup()
  const ended = vi.fn()
  const signIn = view.go(new URL('https://identity.example'), 'ours').catch(ended)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ended).not.toHaveBeenCalled()

  hasFocus.mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(5000)
  await signIn
  expect(ended).toHaveBeenCalledWith(expect.objectContaining({ code: 'closed' }))
  vi.useRealTimers()
})
