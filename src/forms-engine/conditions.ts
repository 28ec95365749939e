/*
 * Decides from the answer of one field whether another one shows. A comparison is picked once, by
 * the type of the question, and wrapped in the rules for empty answers and for `should_display`;
 * validation first looks up the question and its answer. Answers have to be Immutable structures:
 * a plain array is no List and matches no checkbox condition.
 */
import { fromJS, is, List, Map as PersistentMap } from 'immutable'
import type { FieldCondition, FieldMetadata } from './FieldMetadata'
import type { FormValueMap } from './FormValueMap'

/** Whether a field shows, given the answer of the field that it asks about. */
export type ConditionCheck = (answer: unknown) => boolean

/**
 * 0 and false count as filled in, so a question whose id is 0 is still valid.
 */
const isNonEmpty = (part: unknown) => part !== undefined && part !== null && part !== ''

export const isConditionValid = ({ condition }: Pick<FieldMetadata, 'condition'>): boolean =>
  isNonEmpty(condition?.question) && isNonEmpty(condition?.has_value)

export function createConditionCheck(condition: FieldCondition, question: FieldMetadata): ConditionCheck {
  const matches = createMatch(condition, question)
  // An empty answer matches nothing. With `should_display` false that shows the field: for '' both
  // sides are false, and so equal.
  return (answer) => (Boolean(answer) && matches(answer)) === Boolean(condition.should_display)
}

function createMatch({ has_value, value }: FieldCondition, { type, parent_type }: FieldMetadata) {
  const isSpecific = has_value === 'specific'
  // Checkboxes come before the shortcut for 'any', because an empty List is truthy and would pass
  // as an answer there.
  if (type === 'checkbox')
    return (answer: unknown) => List.isList(answer) && (isSpecific ? answer.includes(value) : answer.size > 0)
  if (type === 'radio')
    return (answer: unknown) => (isSpecific ? answer === value : typeof answer === 'string')
  // Empty answers have been turned away by the caller, so whatever arrives here is an answer.
  if (!isSpecific) return () => true
  if (parent_type === 'dropahead') return (answer: unknown) => labelOf(answer) === value
  if (parent_type === 'chipahead')
    return (answer: unknown) => List.isList(answer) && answer.some((item) => labelOf(item) === value)
  return (answer: unknown) => equalsLoosely(answer, value)
}

const labelOf = (answer: unknown) => (PersistentMap.isMap(answer) ? answer.get('label') : undefined)

/** What a template's author typed as text may stand for a number. */
function equalsLoosely(answer: unknown, value: unknown): boolean {
  // ' yes ' matches 'Yes'. An unset value is ruled out first, or it would turn into the text
  // 'undefined'.
  if (typeof answer === 'string')
    return isNonEmpty(value) && answer.trim().toLowerCase() === String(value).toLowerCase()
  // '12' matches 12. 'many' can't be parsed and becomes 0, which no answer equals here, since an
  // answer of 0 has already been turned away as empty.
  if (typeof answer === 'number') return answer === (parseInt(String(value), 10) || 0)
  return is(answer, fromJS(value))
}

interface FieldInGroup {
  fieldMetadata: FieldMetadata
  fieldGroupValue: FormValueMap
  allMetadata: readonly FieldMetadata[]
}

/** For validation: a field whose condition can't be worked out counts as hidden, so that nobody is held up by it. */
export function checkCondition({ fieldMetadata, fieldGroupValue, allMetadata }: FieldInGroup): boolean {
  const { is_conditional, condition } = fieldMetadata
  if (!is_conditional) return true
  if (!condition || !isConditionValid(fieldMetadata)) return false
  const question = allMetadata.find(({ id }) => id === condition.question)
  return !!question && createConditionCheck(condition, question)(fieldGroupValue.get(question.id))
}
