import { isImmutable, List, Map as PersistentMap } from 'immutable'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import { getFieldType } from './fieldTypes'
import type { ChosenEntity, FormAnswers, ResultDataEntry } from './FormResult'
import type { FormValueMap } from './FormValueMap'
import { isTopLevelFieldType } from './topLevelFields'

type Written = Omit<ResultDataEntry, 'field_id'>
type Writer = (answer: unknown, field: FieldMetadata) => Written

const toPlain = (answer: unknown) => (isImmutable(answer) ? answer.toJS() : answer)
const partsOf = (answer: unknown) =>
  PersistentMap.isMap(answer) ? answer : PersistentMap<unknown, unknown>()
const itemsOf = (answer: unknown) => (List.isList(answer) ? answer.toArray() : [])
const textOf = (part: unknown) => (part ? String(part) : '')

const isChoice = (answer: unknown, { choices }: FieldMetadata) =>
  !!choices?.some(({ value, is_other }) => !is_other && value === answer)

const writeFiles: Writer = (answer) => {
  const files = itemsOf(answer).map(partsOf)
  const all = (part: string) => files.map((file) => textOf(file.get(part)))
  return { attachments: all('data'), filenames: all('filename'), filepaths: all('path') }
}

/** What each family adds to the entry of its field. */
const writers: Record<string, Writer> = {
  radio: (answer, field) =>
    isChoice(answer, field) ? { value: answer, other: '' } : { value: '', other: textOf(answer) },
  checkbox: (answer, field) => {
    const answers = itemsOf(answer)
    return {
      value: answers.filter((item) => isChoice(item, field)),
      other: textOf(answers.find((item) => !isChoice(item, field))),
    }
  },
  dropahead: (answer) => ({
    value: textOf(partsOf(answer).get('value')),
    label: textOf(partsOf(answer).get('label')),
  }),
  chipahead: (answer) => ({ value: itemsOf(answer).map(toPlain) }),
  signature: (answer) => ({ attachment: textOf(answer) }),
  file: writeFiles,
  imagecapture: writeFiles,
  span: (answer) => {
    const { value1 = null, value2 = null, calculation } = partsOf(answer).toJS()
    return { value1, value2, ...(calculation ? { calculation } : {}) }
  },
  shift: (answer) => {
    const { value1 = null, value2 = null, break_time = 0, total_time = 0 } = partsOf(answer).toJS()
    return { value1, value2, break_time: Number(break_time), total_time: Number(total_time) }
  },
  fieldgroup: (answer, { fields }) => ({
    results: getFormResultValues(fields ?? [], partsOf(answer) as FormValueMap),
  }),
  array: (answer, { field }) => ({
    results: field ? itemsOf(answer).map((item, at) => getFormResultValue(field, item, at)) : [],
  }),
}

const writePlain: Writer = (answer) => ({ value: toPlain(answer) })

/** An autocomplete is known by its family, every other field by its type. */
const typeKey = ({ parent_type, type }: FieldMetadata) =>
  parent_type === 'dropahead' || parent_type === 'chipahead' ? parent_type : type

function getFormResultValue(field: FieldMetadata, answer: unknown, field_id: FieldId): ResultDataEntry {
  const write = writers[getFieldType(field)] ?? writers[field.type] ?? writePlain
  return { field_id, [`$type:${typeKey(field)}`]: 1, ...write(answer, field) }
}

/** One entry for each field that has an answer. */
export const getFormResultValues = (
  fields: readonly FieldMetadata[],
  answers: FormValueMap,
): ResultDataEntry[] =>
  fields
    .filter(({ id }) => answers.get(id) !== undefined)
    .map((field) => getFormResultValue(field, answers.get(field.id), field.id))

function chosenEntity(answer: unknown): ChosenEntity | null {
  if (!PersistentMap.isMap(answer)) return null
  return { id: parseInt(String(answer.get('value')), 10), label: textOf(answer.get('label')) }
}

/** The answers as the server keeps them. */
export function translateToFormResult(value: FormValueMap, fields: readonly FieldMetadata[]): FormAnswers {
  const entities = value.filter((_, id) => isTopLevelFieldType(id)).map(chosenEntity)
  return {
    ...entities.toObject(),
    result_data: getFormResultValues(
      fields.filter(({ id }) => !isTopLevelFieldType(id)),
      value,
    ),
  }
}
