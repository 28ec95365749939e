import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const HOUR = 3_600_000
const NOON = Date.parse('2027-03-01T12:00:00Z')
let time: typeof import('./serverTime')
let counter = 0

const show = (visibilityState: 'hidden' | 'visible') => {
  Object.defineProperty(document, 'visibilityState', { value: visibilityState, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}
/** Hours go by; asleep only the clock goes on. */
function pass(hours: number, isAsleep = false) {
  if (!isAsleep) counter += hours * HOUR
  vi.setSystemTime(Date.now() + hours * HOUR)
}
const setClock = (hours: number) => vi.setSystemTime(Date.now() + hours * HOUR)
const answer = (milliseconds: number) => time.learnServerDate(new Date(milliseconds).toUTCString(), 0)

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: NOON })
  vi.spyOn(performance, 'now').mockImplementation(() => counter)
  vi.resetModules()
  time = await import('./serverTime')
})
afterEach(() => {
  show('visible')
  vi.useRealTimers()
})

it('leaves a clock alone that is right, or of which nothing is known', () => {
  setClock(1)
  expect(time.serverNow()).toBe(Date.now())
  for (const late of [0, 400, 999]) {
    vi.setSystemTime(NOON + late)
    answer(NOON)
    expect(time.serverNow()).toBe(Date.now())
  }
})

it.each([-20, 0.5, 20])('learns from a fresh token of a clock that is %s minutes ahead', (minutes) => {
  const payload = btoa(JSON.stringify({ iat: NOON / 1000, exp: NOON / 1000 + 3600 }))
  vi.setSystemTime(NOON + minutes * 60_000)
  time.learnServerTime(`a.${payload}.c`)
  expect(time.earliestServerTime()).toBe(NOON)
  expect(Math.abs(time.serverNow() - NOON)).toBeLessThan(60_000)
})

it('follows the servers through a clock that is wrong and put right', () => {
  answer(NOON + 2 * HOUR)
  expect(time.serverNow()).toBe(NOON + 2 * HOUR)
  pass(1)
  setClock(2)
  expect(time.serverNow()).toBe(NOON + 3 * HOUR)
  expect(time.serverNow()).toBe(Date.now())
  setClock(-5)
  pass(1)
  expect(time.serverNow()).toBe(NOON + 4 * HOUR)
})

it('takes a night’s sleep for time that has passed', () => {
  answer(NOON)
  show('hidden')
  pass(8, true)
  show('visible')
  expect(time.serverNow()).toBe(NOON + 8 * HOUR)
})

it.each([
  ['two hours behind', 2, 0],
  ['an hour behind', 1, 0],
  ['two hours ahead', -2, 0],
  ['two hours ahead, and the phone has slept', -2, 0.5],
])('follows a clock that was %s, and was put right in the background', (_how, behind, asleep) => {
  answer(NOON + behind * HOUR)
  show('hidden')
  pass(asleep, true)
  setClock(behind)
  show('visible')
  expect(Math.abs(time.serverNow() - Date.now())).toBeLessThanOrEqual(1000)
})

it('knows of a clock that is wrong also after a night’s sleep', () => {
  answer(NOON + 2 * HOUR)
  show('hidden')
  pass(8, true)
  show('visible')
  expect(time.serverNow()).toBe(NOON + 10 * HOUR)
})

it('tells a clock that is put right in the background from the sleep before and after', () => {
  const awake = () => {
    counter += 60_000
    vi.advanceTimersByTime(60_000)
  }
  answer(NOON + 2 * HOUR)
  show('hidden')
  pass(1, true)
  awake()
  setClock(2)
  awake()
  pass(3, true)
  show('visible')
  expect(time.serverNow()).toBe(Date.now())
})
