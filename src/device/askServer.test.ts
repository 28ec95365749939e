import { expect, test, vi } from 'vitest'

test('nobody hears of a request that ended with its page, unless the page stays after all', async () => {
  vi.useFakeTimers()
  let isLeaving = true
  vi.stubGlobal('fetch', async (address: string) => {
    if (isLeaving || !address.startsWith('data:')) throw new TypeError('Load failed')
    return new Response()
  })
  const { askServer } = await import('./askServer')
  const hear = vi.fn()
  askServer('/query').catch(hear)
  await vi.advanceTimersByTimeAsync(5000)
  expect(hear).not.toHaveBeenCalled()
  isLeaving = false
  await vi.advanceTimersByTimeAsync(1000)
  expect(hear).toHaveBeenCalledExactlyOnceWith(new TypeError('Load failed'))
})

test.each([
  { content: '\n<!doctype html><title>Wi-Fi</title>', type: 'text/html; charset=utf-8', isOurs: false },
  { content: 'OK', type: 'text/html', isOurs: true },
  { content: '<svg/>', type: 'image/svg+xml', isOurs: true },
])('$type in place of an answer: $content', async ({ content, type, isOurs }) => {
  vi.stubGlobal('fetch', async () => new Response(content, { headers: { 'Content-Type': type } }))
  const { askServer } = await import('./askServer')
  const answer = askServer('/query').then((response) => response.text())
  await (isOurs ? expect(answer).resolves.toBe(content) : expect(answer).rejects.toThrow('Failed to fetch'))
})
