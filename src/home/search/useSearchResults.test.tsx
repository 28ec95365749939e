/*
 * Checks how useSearchResults treats answers that come late or out of order. The table of kinds is
 * replaced by three whose searches stay pending until the test resolves them by name, such as
 * 'assets pu', so each step decides which answer arrives next.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useSearchResults } from './useSearchResults'

/** Answers when the test says so. */
const answers = vi.hoisted(() => new Map<string, (hits: unknown) => void>())
vi.mock('./searchKinds', () => {
  const kind = (key: string, role?: string) => ({
    key,
    role,
    // Kept under kind and term, so an older term's search can still be answered after a newer one
    // has begun.
    search: (term: string) => new Promise((resolve) => answers.set(`${key} ${term}`, resolve)),
  })
  return { searchKinds: [kind('assets'), kind('workers'), kind('orders', 'apporders')] }
})

test('only the newest term’s answers show, when all have come, and only what the user may see is asked for', async () => {
  const { result, rerender } = renderHook(useSearchResults, { initialProps: 'pu' })
  const answer = (name: string, hits: unknown) => act(async () => answers.get(name)!(hits))
  const shown = () => [
    result.current.isLoading,
    ...result.current.sections.map(({ kind, hits }) => `${kind.key}: ${String(hits)}`),
  ]
  await answer('assets pu', 'Pusher')
  rerender('pump')
  expect(shown()).toEqual([true])
  await answer('assets pump', 'Pump')
  // This answer belongs to the term that was replaced, so workers still count as loading.
  await answer('workers pu', 'Puja')
  expect(shown()).toEqual([true, 'assets: Pump'])
  // Null ends the loading but adds no section.
  await answer('workers pump', null)
  expect(shown()).toEqual([false, 'assets: Pump'])
  expect([...answers.keys()].filter((name) => name.startsWith('orders'))).toEqual([])
})
