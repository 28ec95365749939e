/*
 * Checks when a question left with `askAtNextChance` is asked, and when it is left alone. Fake
 * timers stand for minutes and hours, and the number of calls of `ask` is the measure. The module
 * under test remembers earlier answers from one test to the next, so each test is set at a later
 * time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { askAtNextChance, noteThrough } from './nextChance'
import { OfflineStore } from './OfflineStore'
import { NoAnswer, Refused } from './queue/outcome'

const MINUTE = 60_000
/**
 * Fake timers start from the real time in each test, so the distance must grow: one hour for the
 * first, two for the second.
 */
let hours = 0

beforeEach(() => {
  vi.useFakeTimers()
  // Long after the answers of the test before.
  vi.advanceTimersByTime((hours += 1) * 60 * MINUTE)
  OfflineStore.setConnection('online')
})
afterEach(() => vi.useRealTimers())

/** A question that goes unanswered some times. */
function question(...failures: Error[]) {
  // Each call uses up one failure; once none is left, the question is answered.
  const ask = vi.fn(async () => {
    const failure = failures.shift()
    if (failure) throw failure
  })
  return { ask, stop: askAtNextChance(ask) }
}

test.each([
  ['anything else gets through', noteThrough],
  ['the user comes back', () => window.dispatchEvent(new Event('focus'))],
  [
    'the connection comes back',
    () => {
      OfflineStore.setConnection('offline')
      OfflineStore.setConnection('online')
    },
  ],
])('what could not be read is asked for again when %s, and then no more', async (_when, chance) => {
  const { ask } = question()
  await vi.advanceTimersByTimeAsync(6000)
  // Six seconds alone are no chance yet; the call must come from what follows.
  expect(ask).not.toHaveBeenCalled()
  chance()
  await vi.advanceTimersByTimeAsync(10 * MINUTE)
  expect(ask).toHaveBeenCalledOnce()
})

test('a question that alone goes unanswered is not asked with each answer to others', async () => {
  // More failures than there can be calls, so it stays unanswered throughout.
  const { ask, stop } = question(...Array.from({ length: 99 }, () => new NoAnswer()))
  for (let second = 0; second < 600; second++) {
    await vi.advanceTimersByTimeAsync(1000)
    noteThrough()
  }
  // 600 answers to others within ten minutes lead to between 4 and 11 calls.
  expect(ask.mock.calls.length).toBeGreaterThan(3)
  expect(ask.mock.calls.length).toBeLessThan(12)
  // Still unanswered, it would otherwise go on asking.
  stop()
})

test('a server that says no is not asked again', async () => {
  const { ask } = question(new Refused(['You do not supervise this order']))
  await vi.advanceTimersByTimeAsync(30 * MINUTE)
  expect(ask).toHaveBeenCalledOnce()
})

test('on a connection that only seems to be one, one question at a time finds out; all follow the first answer', async () => {
  let isSilent = true
  const ask = vi.fn(async () => {
    if (isSilent) throw new NoAnswer()
    // An answered question is itself a sign that the connection works, which lets the others
    // follow.
    noteThrough()
  })
  for (let i = 0; i < 5; i++) askAtNextChance(ask)
  await vi.advanceTimersByTimeAsync(60 * MINUTE)
  // Counted over all five questions: 201 to 249 calls in an hour are one in about 14 to 18
  // seconds.
  expect(ask.mock.calls.length).toBeGreaterThan(200)
  expect(ask.mock.calls.length).toBeLessThan(250)
  isSilent = false
  ask.mockClear()
  // Longer than that gap, so one question is sure to be asked; its answer brings the other four.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(ask).toHaveBeenCalledTimes(5)
  await vi.advanceTimersByTimeAsync(60 * MINUTE)
  expect(ask).toHaveBeenCalledTimes(5)
})
