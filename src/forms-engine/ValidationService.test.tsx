/*
 * Runs validations through ValidationService and compares the resulting messages as plain data.
 * The helper builds a fresh service, listens to it and returns what the listener was told.
 * Expected objects mirror the answers: groups go by field id, repeating fields by index, and a
 * question with nothing wrong has an empty list. Messages are compared in order, so the order of
 * the checks is tested too.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { FieldMetadata } from './FieldMetadata'
import { buildTopLevelFields } from './topLevelFields'
import { ValidationService } from './ValidationService'

// A time without a zone is read as local, like the dates in the cases below, so what counts as the
// future does not depend on the day of the run.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2027-03-10T12:00') }))
afterEach(() => void vi.useRealTimers())

/**
 * The stub for hasData answers alike for every field type.
 */
function check(fields: Partial<FieldMetadata>[], value: Record<string, unknown>, hasData = true) {
  const service = new ValidationService(undefined, { hasData: () => hasData })
  const told = vi.fn()
  service.onValidate(told)
  const isValid = service.validate(fields as FieldMetadata[], value)
  const [messages, told_] = told.mock.calls[0] as [{ toJS: () => unknown }, boolean]
  expect(told_).toBe(isValid)
  return messages.toJS()
}

const required = ['Required.']

test('asks for what is required and in sight', () => {
  const text = { type: 'text', is_required: true }
  const asking = { is_conditional: true, condition: { question: 1, has_value: 'any', should_display: true } }
  const fields = [
    { id: 1, ...text },
    { id: 2, ...text, ...asking },
    { id: 3, type: 'fieldgroup', fields: [{ id: 1, ...text }] },
  ]
  // Question 2 shows only while question 1 has an answer, so it gets no message here. In the next
  // case a single space counts as an answer and brings question 2 into view.
  expect(check(fields, { 1: '', 2: '', 3: { 1: null } })).toEqual({ 1: required, 2: [], 3: { 1: required } })
  expect(check(fields, { 1: ' ', 2: '', 3: { 1: 'x' } })).toEqual({ 1: [], 2: required, 3: { 1: [] } })
})

test('a started item must be whole, one that was never answered may stay empty', () => {
  const item = {
    id: 0,
    type: 'fieldgroup',
    fields: [
      { id: 'name', type: 'text', is_required: true },
      { id: 'note', type: 'text' },
    ],
  }
  // The second item is started by its note, so its missing name is reported; null and {} were
  // never started.
  const people = [{ name: 'Jo' }, { note: 'late' }, null, {}]
  expect(check([{ id: 5, type: 'array', field: item }], { 5: people })).toEqual({
    5: { 0: { name: [], note: [] }, 1: { name: required, note: [] }, 2: {}, 3: {} },
  })
})

test('a required list wants one item, whatever stands in it', () => {
  const worker = { id: 1, type: 'text', is_required: true }
  const note = { id: 2, type: 'text' }
  const list = (fields: object[], items: unknown) =>
    check(
      [{ id: 5, type: 'array', is_required: true, field: { id: 0, type: 'fieldgroup', fields } as never }],
      { 5: items },
    )
  // An empty list is checked as if it held one blank item. Worker is already required, so note
  // stays optional; in the next case nothing is required, so the first question becomes so.
  expect(list([note, worker], [])).toEqual({ 5: { 0: { 1: required, 2: [] } } })
  expect(list([note], [{ 2: '' }, {}])).toEqual({ 5: { 0: { 2: required }, 1: {} } })
  expect(list([note, worker], [{}, { 1: 'Jo' }])).toEqual({ 5: { 0: {}, 1: { 1: [], 2: [] } } })
  const names = { id: 5, type: 'array', is_required: true, field: { id: 0, type: 'text' } as never }
  expect(check([names], { 5: [null] })).toEqual({ 5: { 0: required } })
})

test('a field’s own check speaks first and knows the whole form', () => {
  const validation = vi.fn(() => ['Too long'])
  const fields = [
    { id: 1, type: 'text', is_required: true, validation },
    { id: 2, type: 'number' },
  ]
  expect(check(fields, { 1: '', 2: 8 })).toEqual({ 1: ['Too long', 'Required.'], 2: [] })
  expect(validation).toHaveBeenCalledWith(
    expect.objectContaining({ fieldValue: '', formValue: { 1: '', 2: 8 }, defaultValue: '' }),
  )
})

test('a project is required only while the client has any', () => {
  const fields = buildTopLevelFields({ id: 1, display_meta: null, require_project: true })
  const value = { client: { value: '1', label: 'Harbour Civil' }, project: null }
  expect(check(fields, value, true)).toEqual({ client: [], project: required })
  expect(check(fields, value, false)).toEqual({ client: [], project: [] })
  expect(check(fields, { client: null, project: null })).toEqual({ client: required, project: [] })
  // Without a data manager nobody can say whether there are projects, so validating throws instead
  // of passing the field.
  expect(() => new ValidationService().validate(fields, value)).toThrow(
    'project can not have is_required_if_data',
  )
})

const range = 'The "From" date must not be later than the "To" date.'
const future = 'Date cannot be in the future.'
const tooLong = 'Cannot be longer than 24 hours.'

// Exactly 24 hours pass and 25 do not. The shift ends after the fixed noon and still gets no
// message, and a number span may run downwards.
test.each([
  ['datetimespan', '2027-03-09T08:00', '2027-03-09T07:00', [range]],
  ['datetimespan', '2027-03-08T08:00', '2027-03-09T09:00', [tooLong]],
  ['datetimespan', '2027-03-08T08:00', '2027-03-09T08:00', []],
  ['datetimespan', '2027-03-11T08:00', '2027-03-11T07:00', [range, future]],
  ['shift', '2027-03-10T23:00', '2027-03-11T07:00', []],
  ['datespan', '2027-04-02', '2027-04-01', [range]],
  ['numberspan', 10, 5, []],
  ['datespan', '2027-03-01', null, required],
])('checks a %s from %s to %s', (type, value1, value2, messages) => {
  const field = { id: 1, type, parent_type: type === 'shift' ? undefined : 'span', is_required: true }
  expect(check([field], { 1: { value1, value2 } })).toEqual({ 1: messages })
})
