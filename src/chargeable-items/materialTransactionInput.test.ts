/*
 * Checks the way of an item into the form and back out as input for a write. The first two tests
 * convert the same `stored` record, which has to stay unchanged between them; the last begins with
 * a new item.
 */
import { expect, it } from 'vitest'
import type { MaterialTransaction } from '#/data/queryapi/records'
import { encodeGlobalId } from '#/util/globalId'
import { defaultChargeableItemValues } from './chargeableItemValues'
import { toChargeableItemFormValues, toMaterialTransactionInput } from './materialTransactionInput'

/**
 * As it is read, `image` is a plain string; in the input it is an object with a `path`.
 */
const docket = (number: string, image: string) => ({
  id: 1,
  number,
  image,
  comments: null,
  docket_date: '2026-03-04',
})
/**
 * Both dockets have pictures: the form shows A, and B has to get through without it.
 */
const stored = {
  id: 7,
  quantity: 2,
  rate: 12.5,
  comments: null,
  material: { id: 31, name: 'Diesel', rate: 2.1 },
  activity: null,
  asset: { id: 5, name: 'Pump' },
  supplier: null,
  dockets: [docket('A', '/first?signed'), docket('B', '/second?signed')],
  additional_answers: [{ field_id: 1, value: 'Ann' }],
  additional_questions: { fields: [{ id: 1, type: 'text' }] },
} as unknown as MaterialTransaction

it('gives an untouched item back as it was, with all its dockets', () => {
  // The last argument brings docket B back: the form values hold only A.
  const input = toMaterialTransactionInput(toChargeableItemFormValues(stored), 4101, undefined, stored)
  expect(input).toEqual({
    material: { id: 31 },
    order: { id: 4101 },
    quantity: 2,
    rate: 12.5,
    activity: null,
    asset: { id: 5 },
    supplier: null,
    comments: '',
    dockets: [
      { image: { path: '/first?signed' }, number: 'A', docket_date: '2026-03-04' },
      { image: { path: '/second?signed' }, number: 'B', docket_date: '2026-03-04' },
    ],
    additional_answers: stored.additional_answers,
    additional_questions: stored.additional_questions,
  })
})

it('no longer sends a docket whose picture was removed, and takes a new picture for the old one', () => {
  const values = toChargeableItemFormValues(stored)
  // Without a `path` nothing counts as uploaded, and a picture can only come from the values or
  // from `stored`.
  const docketsOf = (changes: object, path?: string) =>
    toMaterialTransactionInput(
      { ...values, ...changes },
      4101,
      path ? { path } : undefined,
      stored,
    ).dockets.map(({ image }) => image?.path)
  // Number and date go with the picture, so nothing is left of docket A.
  expect(docketsOf({ capturedDocket: null, docketNumber: null })).toEqual(['/second?signed'])
  // A picked image has no `url`, so its path has to come from the upload. It takes the first
  // place, before B.
  expect(docketsOf({ capturedDocket: { localUrl: 'data:,' } }, 'new.png')).toEqual([
    'new.png',
    '/second?signed',
  ])
})

it('says nothing of questions that the tenant does not ask', () => {
  // The form holds global ids; the input must have the 31 again.
  const material = { id: encodeGlobalId('Material', 31)!, name: 'Diesel', rate: null }
  const input = toMaterialTransactionInput({ ...defaultChargeableItemValues(), material, rate: null }, 4101)
  expect(input).toMatchObject({ material: { id: 31 }, rate: 0, dockets: [] })
  // Checked separately, because `toMatchObject` lets additional keys pass.
  expect(input).not.toHaveProperty('additional_answers')
})
