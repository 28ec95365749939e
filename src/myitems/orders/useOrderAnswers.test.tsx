import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { OrderAnswers } from './createOrderFields'
import { useOrderAnswers } from './useOrderAnswers'

/** Answers when the test says so. */
const projects = vi.hoisted(() => new Map<string, (address: string | null) => void>())
vi.mock('#/data/queryapi/reads/orders', () => ({
  getProjectLocation: (id: string) =>
    new Promise((resolve) =>
      projects.set(id, (full_address) => resolve(full_address && { address: { full_address } })),
    ),
}))

const choice = (value: string) => ({ label: value, value })

test('a project brings its address, over nothing that was typed or chosen meanwhile', async () => {
  const { result } = renderHook(useOrderAnswers)
  const answers = () => result.current.newest.current
  const change = (changes: Partial<OrderAnswers>) => {
    const [id] = Object.keys(changes)
    act(() => result.current.change({ ...answers(), ...changes }, { id }))
  }
  const answer = (id: string, address: string | null) => act(async () => projects.get(id)!(address))

  change({ client: choice('Water') })
  change({ contacts: [choice('Ann')] })
  change({ location: 'Gate B' })
  change({ project: choice('Bridge') })
  expect(answers()).toMatchObject({ location: 'Gate B', contacts: null })
  change({ project: choice('Road') })
  change({ description: 'Handrails' })
  await answer('Road', '5 Wattle Rise')
  await answer('Bridge', '214 Teal Creek Road')
  expect(answers()).toMatchObject({ location: '5 Wattle Rise', description: 'Handrails' })

  change({ location: 'Laydown area' })
  change({ project: choice('Yard') })
  await answer('Yard', null)
  expect(answers()).toMatchObject({ location: 'Laydown area', project: { value: 'Yard' } })

  change({ project: choice('Depot') })
  change({ location: 'Shed 4' })
  await answer('Depot', '1 Station Street')
  expect(answers()).toMatchObject({ location: 'Shed 4', project: { value: 'Depot' } })

  change({ client: choice('Rail') })
  expect(answers()).toMatchObject({ project: null, location: '', contacts: null, description: 'Handrails' })
})
