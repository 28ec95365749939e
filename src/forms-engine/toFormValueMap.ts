import { fromJS, isImmutable, List, Map as PersistentMap } from 'immutable'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import { isArrayType, isGroupType } from './fieldTypes'
import type { FormValueMap } from './FormValueMap'

type PlainValue = Readonly<Record<string, unknown>>

/** The keys of plain data are always texts: the fields say which of them are numbers. */
export function toFormValueMap(
  fields: readonly FieldMetadata[],
  value: FormValueMap | PlainValue,
): FormValueMap {
  if (PersistentMap.isMap(value)) return value as FormValueMap
  const byText = new Map(fields.map((field) => [String(field.id), field]))
  return PersistentMap<FieldId, unknown>(
    Object.entries(value).map(([key, answer]) => {
      const field = byText.get(key)
      return field ? [field.id, toAnswer(field, answer)] : [key, fromJS(answer)]
    }),
  )
}

/** An answer as the fields hold it, from plain data. */
export function toAnswer(field: FieldMetadata, answer: unknown): unknown {
  if (isImmutable(answer) || typeof answer !== 'object' || answer === null) return answer
  if (isGroupType(field.type)) return toFormValueMap(field.fields ?? [], answer as PlainValue)
  if (!Array.isArray(answer)) return fromJS(answer)
  const { field: template } = field
  if (isArrayType(field.type) && template) return List(answer.map((item) => toAnswer(template, item)))
  // The weeks themselves stay plain.
  return field.type === 'daterange' ? List(answer) : fromJS(answer)
}
