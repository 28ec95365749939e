/*
 * Runs the message service and its host together on fake timers: how long banners live, how they
 * wait for a host, and what taps do. Messages go in through the service, and the tests read the
 * texts that are on the page.
 */
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearSessionData } from '#/util/sessionEnd'
import { MessageService, type BannerMessage, type BannerMessageHandle } from '#/util/MessageService'
import { MessageBanners } from './MessageBanners'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  // The service is shared by the tests, so a message left waiting would turn up in the next one.
  clearSessionData()
  vi.useRealTimers()
})

/**
 * Milliseconds a banner stays on the page after its lifetime has ended.
 */
const fade = 400
const texts = () => screen.queryAllByTestId('global-component-description').map((text) => text.textContent)
/**
 * Within `act`, what the timers change is rendered before the next assertion.
 */
const pass = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))
function add(message: Partial<BannerMessage>) {
  let handle: BannerMessageHandle | null = null
  act(() => void (handle = MessageService.addMessage({ variant: 'success', text: 'Saved', ...message })))
  return handle! as BannerMessageHandle
}

// Durations are in seconds, lifetimes in milliseconds: 5 becomes 5000. For `success` and `error`,
// a duration of 0 or none means 2500; the other variants stay, even with a duration of 1.
test.each([
  ['success', undefined, 2500],
  ['error', 0, 2500],
  ['success', 5, 5000],
  ['warning', 1, Infinity],
  ['info', undefined, Infinity],
  ['action', undefined, Infinity],
] as const)('a banner "%s" with the duration %s goes after %s ms', (variant, duration, lifetime) => {
  render(<MessageBanners />)
  add({ variant, duration })
  if (lifetime === Infinity) {
    pass(60_000)
    expect(texts()).toEqual(['Saved'])
    return
  }
  // With a lifetime of 2500 this is 2899 ms, the last moment at which the text is still there; one
  // more removes it.
  pass(lifetime + fade - 1)
  expect(texts()).toEqual(['Saved'])
  pass(1)
  expect(texts()).toEqual([])
})

test('what was added before there was a host shows in its order, once', () => {
  for (const text of ['One', 'Two', 'Three']) MessageService.addMessage({ variant: 'warning', text })
  const host = render(<MessageBanners />)
  expect(texts()).toEqual(['One', 'Two', 'Three'])
  host.unmount()
  // Added between two hosts, it waits for the second, which must not show the first three again.
  MessageService.addMessage({ variant: 'warning', text: 'Four' })
  render(<MessageBanners />)
  expect(texts()).toEqual(['Four'])
})

test('no message of one user waits for the next', () => {
  MessageService.addMessage({ variant: 'info', text: 'Your form was closed' })
  clearSessionData()
  render(<MessageBanners />)
  expect(texts()).toEqual([])
})

test('a replaced banner lives as long as its new content', () => {
  render(<MessageBanners />)
  const banner = add({ variant: 'success' })
  pass(2000)
  act(() => banner.replace({ variant: 'error', text: 'Not sent' }))
  // This is 4400 ms after the first content was added, which alone would have gone at 2900. The
  // new content counts its own 2500 from the replacement.
  pass(2400)
  expect(texts()).toEqual(['Not sent'])
  // The missing 100 complete those 2500, then comes the fade.
  pass(100 + fade)
  expect(texts()).toEqual([])
})

test('the page is covered as long as something runs, and a banner that has gone stays gone', () => {
  render(<MessageBanners />)
  const banner = add({ variant: 'action', text: 'Submitting' })
  add({ variant: 'warning', text: 'Wet ground' })
  screen.getByTestId('global-backdrop')
  act(() => banner.dispose())
  pass(fade)
  // Disposing twice must be harmless: the other banner stays and the backdrop does not come back.
  act(() => banner.dispose())
  pass(fade)
  expect(screen.queryByTestId('global-backdrop')).toBeNull()
  expect(texts()).toEqual(['Wet ground'])
})

test('a tap runs the action of a banner and closes it; the close button only closes', () => {
  const onClick = vi.fn()
  render(<MessageBanners />)
  add({ variant: 'info', text: 'Continue the form', onClick })
  add({ variant: 'info', text: 'Open the form', onClick })
  const [first, second] = screen.getAllByTestId('global-message-component')
  // The close button is the only button in the banner, and its click must not reach the banner's
  // own handler.
  fireEvent.click(within(first).getByRole('button'))
  expect(onClick).not.toHaveBeenCalled()
  fireEvent.click(second)
  expect(onClick).toHaveBeenCalledOnce()
  pass(fade)
  expect(texts()).toEqual([])
})
