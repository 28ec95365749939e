import { expect, test } from 'vitest'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { itemToAdd, itemToUpdate, toItemValues, type DiaryItem } from './diaryItems'

const docket = { url: 'https://files/1', number: '77', date: '2024-05-01', filePath: 'dockets/1.png' }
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
])('tells the server what has changed: %s', (_, before, changes, path, input) => {
  const stored = { ...item, ...before }
  expect(itemToUpdate(stored, { ...toItemValues(stored), ...changes }, path)).toEqual({
    id: 'item',
    ...input,
  })
})

test('an item that is written anew keeps its docket, unless that was taken out', () => {
  const values = toItemValues(item)
  expect(itemToAdd(values, undefined, item)).toMatchObject(wholeDocket)
  expect(itemToAdd({ ...values, capturedDocket: null }, undefined, item)).not.toHaveProperty('docketFilePath')
})
