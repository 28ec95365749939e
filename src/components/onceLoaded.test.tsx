/*
 * Checks how `onceLoaded` recovers from a loader that fails once, without and with a component to
 * stand in its place. Both tests silence `console.warn`; the first also waits for that call to
 * know that the failure was handled.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { onceLoaded } from './onceLoaded'

const Greeting = ({ name }: { name: string }) => <p>Hello {name}</p>

test('what could not be had comes when it is opened again, and stands at once from then on', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const load = vi.fn(async () => Greeting).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const Later = onceLoaded(load)

  const first = render(<Later name="Mia" />)
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalledOnce())
  expect(first.container.textContent).toBe('')
  first.unmount()

  // Unmounting at once doesn't call off the attempt, as the loop looks at `isAwaited` only after a
  // failure.
  render(<Later name="Mia" />).unmount()
  await vi.waitFor(() => expect(load).toHaveResolved())
  render(<Later name="Olive" />)
  // `getByText` doesn't wait, so this holds only if the loaded component is there in the very
  // first render.
  expect(screen.getByText('Hello Olive')).toBeTruthy()
  expect(load).toHaveBeenCalledTimes(2)
})

test('what is waited for comes with the connection, and until then something stands in its place', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const load = vi.fn(async () => Greeting).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const Later = onceLoaded(load, () => <p>Not yet</p>)
  render(<Later name="Mia" />)
  expect(await screen.findByText('Not yet')).toBeTruthy()
  // Ends the wait for a connection, after which the loop calls `load` again and succeeds.
  window.dispatchEvent(new Event('online'))
  expect(await screen.findByText('Hello Mia')).toBeTruthy()
  expect(screen.queryByText('Not yet')).toBeNull()
})
