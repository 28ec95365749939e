/*
 * Checks that answers survive the way into the server's shape and back. The `kept` table pairs a
 * field and its answer with the entry expected, and one test runs each row in both directions. The
 * other tests cover what doesn't fit such a row: a shift whose total is not read back, records
 * kept beside `result_data`, and files stored without names.
 */
import { fromJS, is, List, Map as PersistentMap } from 'immutable'
import { expect, test } from 'vitest'
import type { FieldMetadata } from './FieldMetadata'
import type { FormMetadata } from './FormMetadata'
import type { FormValueMap } from './FormValueMap'
import { translateFromFormResult } from './translateFromFormResult'
import { translateToFormResult } from './translateToFormResult'

/**
 * An answer that is none of the listed values, such as 'mud', counts as the free text of the
 * `is_other` choice: it is kept under `other`, and `value` holds what remains.
 */
const choices = [{ value: 'A' }, { value: 'B' }, { value: 'Other', is_other: true }]
/**
 * Has no id, because the rows use it in two places: as the field itself, which the test numbers 5,
 * and as the item of an array, whose entries are numbered by position.
 */
const group: Partial<FieldMetadata> = { type: 'fieldgroup', fields: [{ id: 'x', type: 'text' }] }
/**
 * One file is kept across three parallel lists, so its content, name and path must stay at the
 * same index.
 */
const file = { data: 'https://files/1', filename: 'plan.pdf', path: 'forms/1' }

/** A field, its answer, and what the server keeps of it. */
const kept: [Partial<FieldMetadata>, unknown, object][] = [
  [{ type: 'text' }, 'wet', { '$type:text': 1, value: 'wet' }],
  [{ type: 'number' }, 0, { '$type:number': 1, value: 0 }],
  [{ type: 'radio', choices }, 'A', { '$type:radio': 1, value: 'A', other: '' }],
  [{ type: 'radio', choices }, 'mud', { '$type:radio': 1, value: '', other: 'mud' }],
  [{ type: 'checkbox', choices }, ['B', 'A'], { '$type:checkbox': 1, value: ['B', 'A'], other: '' }],
  [{ type: 'checkbox', choices }, ['A', 'mud'], { '$type:checkbox': 1, value: ['A'], other: 'mud' }],
  [
    { type: 'task', parent_type: 'dropahead' },
    { value: '7', label: 'Paving' },
    { '$type:dropahead': 1, value: '7', label: 'Paving' },
  ],
  [{ type: 'task', parent_type: 'dropahead' }, null, { '$type:dropahead': 1, value: '', label: '' }],
  [
    { type: 'tag', parent_type: 'chipahead' },
    [{ value: 'new', label: 'new', freeText: true }],
    { '$type:chipahead': 1, value: [{ value: 'new', label: 'new', freeText: true }] },
  ],
  [{ type: 'tag', parent_type: 'chipahead' }, null, { '$type:chipahead': 1, value: [] }],
  [
    { type: 'signature' },
    'data:image/png;base64,AA',
    { '$type:signature': 1, attachment: 'data:image/png;base64,AA' },
  ],
  [
    { type: 'imagecapture' },
    [file],
    { '$type:imagecapture': 1, attachments: [file.data], filenames: [file.filename], filepaths: [file.path] },
  ],
  [
    { type: 'datespan', parent_type: 'span' },
    { value1: '2027-03-01', value2: '2027-03-02', calculation: { type: 'difference', value: 24 } },
    {
      '$type:datespan': 1,
      value1: '2027-03-01',
      value2: '2027-03-02',
      calculation: { type: 'difference', value: 24 },
    },
  ],
  [
    { type: 'timespan', parent_type: 'span' },
    { value1: '07:00', value2: null },
    { '$type:timespan': 1, value1: '07:00', value2: null },
  ],
  [
    group,
    { x: 'wet' },
    { '$type:fieldgroup': 1, results: [{ field_id: 'x', '$type:text': 1, value: 'wet' }] },
  ],
  [
    { type: 'array', field: { id: 0, ...group } as FieldMetadata },
    [{ x: 'wet' }, { x: '' }],
    {
      '$type:array': 1,
      results: ['wet', ''].map((value, at) => ({
        field_id: at,
        '$type:fieldgroup': 1,
        results: [{ field_id: 'x', '$type:text': 1, value }],
      })),
    },
  ],
]

test.each(kept)('the server keeps %j with %j, and gives it back', (field, answer, entry) => {
  // The form holds immutable Maps and Lists, so the plain answer of a row is converted first. The
  // key is the number 5, just like the field's id.
  const value: FormValueMap = PersistentMap([[5, fromJS(answer)]])
  const result = translateToFormResult(value, [{ id: 5, ...field } as FieldMetadata])
  expect(result).toEqual({ result_data: [{ field_id: 5, ...entry }] })
  // The clone shares no objects with the written result, so reading has to manage with plain data
  // alone, as it would with a result from the server.
  expect(translateFromFormResult(structuredClone(result)).toJS()).toEqual(value.toJS())
})

test('a shift keeps its total, though it comes back without it and its field may not be drawn yet', () => {
  // From 07:00 to 15:30 is 510 minutes; less the break of 30 that leaves the total of 480.
  const shift = { value1: '2027-03-01T07:00', value2: '2027-03-01T15:30', break_time: 30, total_time: 480 }
  const field: FieldMetadata = { id: 5, type: 'shift' }
  const result = translateToFormResult(PersistentMap([[5, fromJS(shift)]]), [field])
  expect(result.result_data).toEqual([{ field_id: 5, '$type:shift': 1, ...shift }])
  const { total_time: _, ...read } = shift
  const stored = translateFromFormResult(result)
  expect(stored.get(5)).toEqual(fromJS(read))
  // The stored answers lack the total, so writing them again has to work out 480 from the two
  // times and the break.
  expect(translateToFormResult(stored, [field])).toEqual(result)
})

test('the records ahead of the questions are kept with the result itself', () => {
  // Asking for a project asks for its client too, which is why both are read back below although
  // `require_client` is not set.
  const form: FormMetadata = { id: 1, display_meta: null, require_project: true }
  const client = PersistentMap({ value: '12', label: 'Harbour Civil' })
  const value: FormValueMap = PersistentMap<string | number, unknown>([
    ['client', client],
    ['project', null],
    [3, 'wet'],
  ])
  // There is no field for the project, yet its null is kept: the records are picked by the ids of
  // the answers.
  const fields: FieldMetadata[] = [
    { id: 'client', type: 'client', parent_type: 'dropahead' },
    { id: 3, type: 'text' },
  ]
  const result = translateToFormResult(value, fields)
  expect(result).toEqual({
    client: { id: 12, label: 'Harbour Civil' },
    project: null,
    result_data: [{ field_id: 3, '$type:text': 1, value: 'wet' }],
  })
  // `is` compares immutable collections by value. The client's id was written as the number 12 and
  // must be text again, and the project must come back as null, not be left out.
  expect(is(translateFromFormResult(result, form), value)).toBe(true)
  // Without the form nothing is known to be asked for, so the client stays out although the result
  // holds it.
  expect(translateFromFormResult(result).has('client')).toBe(false)
})

test('files without names are shown all the same', () => {
  const entry = { field_id: 1, '$type:file': 1, attachments: ['a', 'b'] }
  const unnamed = (data: string) => PersistentMap({ data, filename: 'Unnamed File', path: '' })
  expect(translateFromFormResult({ result_data: [entry] }).get(1)).toEqual(List([unnamed('a'), unnamed('b')]))
})
