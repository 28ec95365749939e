import { afterEach, beforeEach, vi } from 'vitest'

/** For tests: gives the function that lets time pass, on both clocks of the device. */
export function playClock(): (milliseconds: number) => void {
  let passed = 0
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
    passed = 0
    const counter = performance.now.bind(performance)
    vi.spyOn(performance, 'now').mockImplementation(() => counter() / 100 + passed)
  })
  afterEach(() => void vi.useRealTimers())
  return (milliseconds) => {
    passed += milliseconds
    vi.setSystemTime(Date.now() + milliseconds)
  }
}
