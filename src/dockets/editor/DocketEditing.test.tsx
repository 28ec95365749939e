import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { translateFromFormResult } from '#/forms-engine'
import { DocketProgressStore } from '#/offline/progressStores'
import { docketDraftOf } from '../records/docketDrafts'
import { submitDocket } from '../records/submitDocket'
import { DocketEditing } from './DocketEditing'

vi.mock('../records/submitDocket')

const template = {
  id: 651,
  title: 'Plant hire',
  display_meta: { fields: [{ id: 2, type: 'text' }] },
} as unknown as DigitalDocketTemplate
const machine = (value: string) => translateFromFormResult({ result_data: [{ field_id: 2, value }] })
const kept = () => DocketProgressStore.findAll().map(({ item }) => Reflect.get(item, 'result_data')[0].value)
const sign = { name: 'Carla', image: 'data:,' }

/** Begins a docket and changes something. */
async function edit(savedId?: string) {
  const editing = new DocketEditing({ template, savedId, existing: savedId ? docketDraftOf(savedId) : {} })
  editing.change(machine('Digger'))
  editing.change(machine('Crane'))
  await vi.advanceTimersByTimeAsync(1000)
  return editing
}

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(async () => {
  vi.useRealTimers()
  await DocketProgressStore.clear()
})

it('keeps what the phone may end, until the worker saves it or gives it up', async () => {
  const first = await edit()
  expect(kept()).toEqual(['Crane'])
  await first.giveUp()
  expect(kept()).toEqual([])

  const second = await edit()
  second.change(machine('Digger'))
  await second.save()
  const again = await edit(second.savedId)
  expect(kept()).toEqual(['Crane'])
  await again.giveUp()
  expect(kept()).toEqual(['Digger'])
})

it('brings no draft of a submitted docket back', async () => {
  vi.mocked(submitDocket).mockImplementation(async (savedId) => {
    await DocketProgressStore.remove(savedId)
    return true
  })
  const editing = await edit()
  editing.change(machine('Roller'))
  await editing.submit(sign)
  // The app goes to the background.
  await editing.keep()
  await vi.advanceTimersByTimeAsync(2000)
  expect(kept()).toEqual([])
})
