import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { onceLoaded } from './onceLoaded'

test('what could not be had comes when it is opened again, and stands at once from then on', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const Greeting = ({ name }: { name: string }) => <p>Hello {name}</p>
  const load = vi.fn(async () => Greeting).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const Later = onceLoaded(load)

  const first = render(<Later name="Mia" />)
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalledOnce())
  expect(first.container.textContent).toBe('')
  first.unmount()

  render(<Later name="Mia" />).unmount()
  await vi.waitFor(() => expect(load).toHaveResolved())
  render(<Later name="Olive" />)
  expect(screen.getByText('Hello Olive')).toBeTruthy()
  expect(load).toHaveBeenCalledTimes(2)
})
