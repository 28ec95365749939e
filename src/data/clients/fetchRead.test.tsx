import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { noteThrough } from '#/offline/nextChance'
import { fetchRead } from './fetchRead'

/** Each request waits until it is given up, or answered. */
function silentServer() {
  const answers: (() => void)[] = []
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) =>
      new Promise((resolve, reject) => {
        signal!.addEventListener('abort', () => reject(signal!.reason))
        answers.push(() => resolve('answer'))
      }),
  )
  return answers
}

const pass = (seconds: number) => {
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + seconds * 1000)
  return vi.advanceTimersByTimeAsync(2000)
}

/** Something else is answered after so many seconds. */
async function getThroughAfter(seconds: number) {
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + seconds * 1000)
  noteThrough()
  await vi.advanceTimersByTimeAsync(0)
}

beforeEach(() => void vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'setTimeout'] }))
afterEach(() => vi.useRealTimers())

test('a read that was lost without a word is sent anew once others are answered; a slow server gets more time', async () => {
  const answers = silentServer()
  const read = fetchRead('/')
  await getThroughAfter(14)
  expect(answers).toHaveLength(1)
  await getThroughAfter(2)
  expect(answers).toHaveLength(2)
  await getThroughAfter(16)
  expect(answers).toHaveLength(2)
  answers[1]!()
  expect(await read).toBe('answer')
})

test('the answer of a slow server counts, though the read was sent anew meanwhile', async () => {
  const answers = silentServer()
  const read = fetchRead('/')
  await getThroughAfter(16)
  expect(answers).toHaveLength(2)
  answers[0]!()
  expect(await read).toBe('answer')
  await getThroughAfter(99)
  expect(answers).toHaveLength(2)
})

test('while nobody is answered, one read after the other finds out whether that is still so', async () => {
  await getThroughAfter(0)
  const answers = silentServer()
  const reads = [fetchRead('/a'), fetchRead('/b'), fetchRead('/c')]
  await pass(16)
  expect(answers).toHaveLength(4)
  await pass(16)
  expect(answers).toHaveLength(5)
  noteThrough()
  expect(answers).toHaveLength(6)
  answers.forEach((answer) => answer())
  await Promise.all(reads)
})

test('whoever gives a read up hears so, and nothing is sent anew', async () => {
  const answers = silentServer()
  const caller = new AbortController()
  const read = fetchRead('/', { signal: caller.signal })
  caller.abort(new Error('Too late'))
  await expect(read).rejects.toThrow('Too late')
  await getThroughAfter(99)
  expect(answers).toHaveLength(1)
})
