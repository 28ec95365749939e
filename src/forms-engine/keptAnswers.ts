import { fromJS, isImmutable, List, Map as PersistentMap } from 'immutable'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { ResultDataEntry } from './FormResult'
import type { FormValueMap } from './FormValueMap'
import { withTotal } from './spans/shiftTotal'
import type { SpanValue } from './spans/Span'

/** How the answers of one family of fields are kept in a form result. */
export interface KeptAnswer {
  /** What it adds to the entry of its field; `getFormResultValue` gives the entry of a field inside it. */
  write(
    answer: unknown,
    field: FieldMetadata,
    getFormResultValue: GetFormResultValue,
  ): Omit<ResultDataEntry, 'field_id'>
  /** `getFieldValue` gives the answer of an entry inside it. */
  read(entry: ResultDataEntry, getFieldValue: GetFieldValue): unknown
}
export type GetFormResultValue = (field: FieldMetadata, answer: unknown, id: FieldId) => ResultDataEntry
type GetFieldValue = (entry: ResultDataEntry) => unknown

const toPlain = (answer: unknown) => (isImmutable(answer) ? answer.toJS() : answer)
const partsOf = (answer: unknown) =>
  PersistentMap.isMap(answer) ? answer : PersistentMap<unknown, unknown>()
const itemsOf = (answer: unknown) => (List.isList(answer) ? answer.toArray() : [])
const textOf = (part: unknown) => (part ? String(part) : '')
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

const isChoice = (answer: unknown, { choices }: FieldMetadata) =>
  !!choices?.some(({ value, is_other }) => !is_other && value === answer)

export const plain: KeptAnswer = {
  write: (answer) => ({ value: toPlain(answer) }),
  read: ({ value }) => fromJS(value),
}

export const oneChoice: KeptAnswer = {
  write: (answer, field) =>
    isChoice(answer, field) ? { value: answer, other: '' } : { value: '', other: textOf(answer) },
  read: ({ value, other }) => other || value,
}

export const choices: KeptAnswer = {
  write(answer, field) {
    const answers = itemsOf(answer)
    return {
      value: answers.filter((item) => isChoice(item, field)),
      other: textOf(answers.find((item) => !isChoice(item, field))),
    }
  },
  read: ({ value, other }) => List([...listOf(value), ...(other ? [other] : [])]),
}

export const oneRecord: KeptAnswer = {
  write: (answer) => ({
    value: textOf(partsOf(answer).get('value')),
    label: textOf(partsOf(answer).get('label')),
  }),
  read: ({ value, label }) => (value ? PersistentMap({ value, label }) : null),
}

export const records: KeptAnswer = {
  write: (answer) => ({ value: itemsOf(answer).map(toPlain) }),
  read: ({ value }) => (listOf(value).length > 0 ? fromJS(value) : null),
}

export const signature: KeptAnswer = {
  write: (answer) => ({ attachment: textOf(answer) }),
  read: ({ attachment }) => attachment,
}

export const files: KeptAnswer = {
  write(answer) {
    const all = (part: string) => itemsOf(answer).map((file) => textOf(partsOf(file).get(part)))
    return { attachments: all('data'), filenames: all('filename'), filepaths: all('path') }
  },
  read: ({ attachments = [], filenames, filepaths }) =>
    List(
      attachments.map((data, at) =>
        PersistentMap({
          data,
          filename: filenames ? filenames[at] : 'Unnamed File',
          path: filepaths ? filepaths[at] : '',
        }),
      ),
    ),
}

export const bounds: KeptAnswer = {
  write(answer) {
    const { value1 = null, value2 = null, calculation } = partsOf(answer).toJS()
    return { value1, value2, ...(calculation ? { calculation } : {}) }
  },
  read: ({ value1, value2, calculation }) =>
    PersistentMap({ value1, value2, ...(calculation ? { calculation: fromJS(calculation) } : {}) }),
}

export const workedTime: KeptAnswer = {
  // A stored shift whose field was not drawn yet has no total.
  write(answer) {
    const { value1, value2, break_time, total_time } = withTotal(partsOf(answer) as SpanValue).toObject()
    return { value1, value2, break_time: Number(break_time), total_time: Number(total_time) }
  },
  read: ({ value1, value2, break_time }) =>
    PersistentMap({ value1, value2, ...(break_time ? { break_time } : {}) }),
}

/** One entry for each field that has an answer. */
export const getFormResultValues = (
  fields: readonly FieldMetadata[],
  answers: FormValueMap,
  getFormResultValue: GetFormResultValue,
): ResultDataEntry[] =>
  fields
    .filter(({ id }) => answers.get(id) !== undefined)
    .map((field) => getFormResultValue(field, answers.get(field.id), field.id))

export const readEntries = (
  entries: readonly ResultDataEntry[],
  getFieldValue: GetFieldValue,
): FormValueMap =>
  PersistentMap<FieldId, unknown>(entries.map((entry) => [entry.field_id, getFieldValue(entry)]))

export const group: KeptAnswer = {
  write: (answer, { fields = [] }, getFormResultValue) => ({
    results: getFormResultValues(fields, partsOf(answer) as FormValueMap, getFormResultValue),
  }),
  read: ({ results }, getFieldValue) => (results ? readEntries(results, getFieldValue) : null),
}

export const repeated: KeptAnswer = {
  write: (answer, { field }, getFormResultValue) => ({
    results: field ? itemsOf(answer).map((item, at) => getFormResultValue(field, item, at)) : [],
  }),
  read: ({ results }, getFieldValue) => (results ? List(results.map(getFieldValue)) : null),
}
