import { expect, test } from 'vitest'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import type { DiaryAnswer } from '../readSiteDiary'
import { type Change, prepareChange } from '../sectionChange'
import { type DiaryItem, itemEdit, itemToAdd, pathOf, toFields, toItemValues } from './diaryItems'

const docket = {
  __typename: 'CapturedDocket' as const,
  id: 'docket',
  url: 'https://files/1',
  number: '77',
  date: '2024-05-01',
  filePath: 'dockets/1.png',
}
const item = {
  id: 'item',
  material: { id: 'sand', name: 'Sand', rate: 4 },
  quantity: 2,
  rate: 4,
  asset: { id: 'truck', name: 'Truck' },
  supplier: null,
  activity: null,
  comments: null,
  capturedDockets: [docket],
} as unknown as DiaryItem
const wholeDocket = { docketFilePath: 'dockets/1.png', docketNumber: '77', docketDate: '2024-05-01' }

const theirs = { ...docket, number: '78', filePath: 'dockets/3.png' }
const theirDocket = { docketFilePath: 'dockets/3.png', docketNumber: '78', docketDate: '2024-05-01' }

test.each<[string, Partial<DiaryItem>, Partial<ChargeableItemFormValues>, string | undefined, object]>([
  ['the quantity', {}, { quantity: 3 }, undefined, { quantity: 3, ...wholeDocket }],
  ['no asset any more', {}, { asset: null }, undefined, { assetId: null, ...wholeDocket }],
  ['no number any more', {}, { docketNumber: '' }, undefined, { ...wholeDocket, docketNumber: null }],
  ['another photo', {}, {}, 'dockets/2.png', { ...wholeDocket, docketFilePath: 'dockets/2.png' }],
  ['no docket any more', {}, { capturedDocket: null }, undefined, { docketFilePath: null }],
  [
    'the rate, without a docket',
    { capturedDockets: [] },
    { rate: 5 },
    undefined,
    { rate: 5, docketFilePath: null },
  ],
])('tells the server what has changed: %s', async (_, before, changes, path, input) => {
  const stored = { ...item, ...before }
  const own = toFields({ ...toItemValues(stored), ...changes }, path ?? pathOf(stored))
  const send = async (newest: DiaryItem) => {
    const data = { supervisorSiteDiary: { materialTransactions: [newest] } } as unknown as DiaryAnswer
    const opening = { draft: '', seen: null, signers: [], sent: [] }
    const prepared = await prepareChange(
      itemEdit(stored, own),
      async () => ({ success: true, data }),
      opening,
    )
    return (prepared as { change: Change }).change.input
  }
  expect(await send(stored)).toEqual({ updateMaterialTransactions: [{ id: 'item', ...input }] })
  // Somebody else has corrected the docket meanwhile: who has not touched it is asked nothing, and takes nothing back.
  if (path || 'capturedDocket' in changes || 'docketNumber' in changes) return
  expect(await send({ ...stored, capturedDockets: [theirs] })).toEqual({
    updateMaterialTransactions: [{ id: 'item', ...input, ...theirDocket }],
  })
})

test('an item that is written anew keeps its docket, unless that was taken out', () => {
  const values = toItemValues(item)
  expect(itemToAdd(toFields(values, pathOf(item)))).toMatchObject(wholeDocket)
  const without = { ...values, capturedDocket: null }
  expect(itemToAdd(toFields(without, pathOf(item)))).not.toHaveProperty('docketFilePath')
})
