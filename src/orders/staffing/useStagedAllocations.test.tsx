import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { stagedRow, type AllocationRow } from './AllocationRow'
import { useStagedAllocations } from './useStagedAllocations'

const resource = (id: number) => ({ id, name: `No. ${id}`, picture: null })
const saved: AllocationRow[] = [
  { id: '9', worker: resource(1) },
  { id: '8', asset: resource(2) },
]
const operator = stagedRow({ worker: resource(7), asset: resource(12) })

test('changes stand over the saved rows, and can be taken back', () => {
  const { result, rerender } = renderHook(useStagedAllocations, {
    initialProps: { rows: saved, areAll: true },
  })
  const ids = () => result.current.rows.map(({ id }) => id)
  act(() => result.current.add(operator))
  act(() => result.current.add(stagedRow({ worker: resource(5) })))
  act(() => result.current.remove(saved[0]!))
  expect(ids()).toEqual(['staged-worker-5', 'staged-operator-12-7', '8'])

  // An answer was lost, and the next one shows what had arrived.
  rerender({ rows: [{ ...operator, id: '10' }, ...saved], areAll: true })
  expect(ids()).toEqual(['staged-worker-5', '10', '8'])
  expect(result.current.additions).toHaveLength(1)
  const withoutFirst = [{ ...operator, id: '10' }, saved[1]!]
  rerender({ rows: withoutFirst, areAll: false })
  expect(result.current.removals).toHaveLength(1)
  rerender({ rows: withoutFirst, areAll: true })
  expect(result.current.removals).toEqual([])
  rerender({ rows: [{ ...operator, id: '10' }, ...saved], areAll: true })

  act(() => result.current.remove(result.current.rows[0]!))
  act(() => result.current.purgeRemovals())
  expect([ids(), result.current.exist]).toEqual([['10', '9', '8'], false])
})
