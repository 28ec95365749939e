import { expect, test, vi } from 'vitest'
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

/** Something else is answered after so many seconds. */
async function getThroughAfter(seconds: number) {
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + seconds * 1000)
  noteThrough()
  await new Promise((resolve) => setTimeout(resolve))
}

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

test('whoever gives a read up hears so, and nothing is sent anew', async () => {
  const answers = silentServer()
  const caller = new AbortController()
  const read = fetchRead('/', { signal: caller.signal })
  caller.abort(new Error('Too late'))
  await expect(read).rejects.toThrow('Too late')
  await getThroughAfter(99)
  expect(answers).toHaveLength(1)
})
