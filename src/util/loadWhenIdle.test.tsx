import { expect, test, vi } from 'vitest'
import { loadWhenIdle, startIdleLoading } from './loadWhenIdle'

test('a piece that can’t be loaded holds up no other, and is tried again when the connection is back', async () => {
  const loaded: string[] = []
  let isThere = false
  loadWhenIdle(async () => {
    if (!isThere) throw new TypeError('Failed to fetch')
    loaded.push('first')
  })
  loadWhenIdle(async () => void loaded.push('second'))
  startIdleLoading()
  const reconnect = () => void window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => (reconnect(), expect(loaded).toEqual(['second'])))
  isThere = true
  await vi.waitFor(() => (reconnect(), expect(loaded).toEqual(['second', 'first'])))
})
