/*
 * Checks the rules for showing a field at three levels: the bare check made from a condition, the
 * ConditionsService that follows a form's answers, and checkCondition as validation uses it. The
 * last two differ on purpose where the question is absent: the service shows such a field, while
 * validation counts it as hidden.
 */
import { fromJS, Map as PersistentMap } from 'immutable'
import { expect, test } from 'vitest'
import { checkCondition, createConditionCheck } from './conditions'
import { ConditionsService } from './ConditionsService'
import type { FieldCondition, FieldMetadata } from './FieldMetadata'

/**
 * Without an argument the value stays undefined; a row below makes sure that the typed text
 * 'undefined' doesn't match it.
 */
const specific = (value?: unknown): FieldCondition => ({ has_value: 'specific', value, should_display: true })
const any: FieldCondition = { has_value: 'any', should_display: true }
const client = { label: 'Harbour Civil', value: '7' }

/** The question, the condition, answers that show the field and answers that hide it. */
const cases: [Partial<FieldMetadata>, FieldCondition, unknown[], unknown[]][] = [
  [{ type: 'radio' }, any, ['A'], ['', undefined]],
  [{ type: 'radio' }, specific('A'), ['A'], ['a', '']],
  [{ type: 'checkbox' }, any, [['A']], [[], undefined]],
  [{ type: 'checkbox' }, specific('B'), [['A', 'B']], [['A'], undefined]],
  [{ type: 'text' }, specific('Yes'), [' yes ', 'YES'], ['Yes please', '']],
  [{ type: 'text' }, specific(12), ['12'], ['1', '']],
  [{ type: 'text' }, specific(), [], ['undefined', 'x', '']],
  [{ type: 'number' }, specific('12'), [12], [1, 0, null]],
  [{ type: 'number' }, specific('many'), [], [12, 0]],
  [{ type: 'client', parent_type: 'dropahead' }, specific('Harbour Civil'), [client], [{ label: '7' }, null]],
  [
    { type: 'client', parent_type: 'chipahead' },
    specific('Harbour Civil'),
    [[client]],
    [[{ label: '7' }], null],
  ],
  [{ type: 'text' }, { ...any, should_display: false }, ['', undefined], ['x']],
]

// Comparing the filtered lists with an empty one makes a failure print the very answers that went
// wrong. `fromJS` turns arrays into Lists and objects into Maps, the shapes that the checks look
// for.
test.each(cases)('after %j, %j', (question, condition, showing, hiding) => {
  const check = createConditionCheck(condition, { id: 1, ...question } as FieldMetadata)
  expect(showing.filter((answer) => !check(fromJS(answer)))).toEqual([])
  expect(hiding.filter((answer) => check(fromJS(answer)))).toEqual([])
})

/**
 * `more` is spread last, so a test can replace the condition itself, even with null.
 */
const asksAbout = (question: number, more: Partial<FieldMetadata> = {}): Partial<FieldMetadata> => ({
  type: 'text',
  is_conditional: true,
  condition: { ...any, question },
  ...more,
})

test('fields follow the answer that they ask about, shown or not; a hidden one keeps its own', () => {
  const metadata = [
    { id: 1, type: 'text' },
    { id: 2, ...asksAbout(1) },
    { id: 3, ...asksAbout(2) },
    { id: 4, ...asksAbout(99) },
  ] as FieldMetadata[]
  const answers = PersistentMap<string | number, unknown>([
    [1, ''],
    [2, 'kept'],
  ])
  // Field 2 is hidden because answer 1 is empty. Field 3 shows all the same, as the hidden field 2
  // still has 'kept', and field 4 shows although no field 99 exists.
  const service = new ConditionsService({ metadata, value: answers })
  const visible = () => metadata.map(({ id }) => service.isVisible(id))
  expect(visible()).toEqual([true, false, true, true])
  // The second argument names the field that changed. Nothing asks about field 3, so the new
  // answer of field 1 has no effect until the next call names field 1.
  service.updateValue(answers.set(1, 'x'), 3)
  expect(visible()).toEqual([true, false, true, true])
  service.updateValue(answers.set(1, 'x'), 1)
  expect(visible()).toEqual([true, true, true, true])
})

test('a condition that can’t be worked out keeps nobody from sending the form', () => {
  const isChecked = (field: Partial<FieldMetadata>) => {
    const fieldMetadata = { id: 2, ...field } as FieldMetadata
    return checkCondition({ fieldMetadata, fieldGroupValue: PersistentMap(), allMetadata: [fieldMetadata] })
  }
  expect(isChecked(asksAbout(99))).toBe(false)
  expect(isChecked(asksAbout(1, { condition: null }))).toBe(false)
  // A field that isn't conditional is checked without a look at its condition, which here names an
  // absent question.
  expect(isChecked(asksAbout(99, { is_conditional: false }))).toBe(true)
})
