/*
 * Writes a form's answers in the shape the server keeps: records ahead of the questions as keys of
 * the result itself, the other fields as entries of `result_data`.
 */
import { Map as PersistentMap } from 'immutable'
import { definitionOf } from './fieldDefinitions'
import type { FieldMetadata } from './FieldMetadata'
import { getFieldType } from './fieldTypes'
import type { ChosenEntity, FormAnswers } from './FormResult'
import type { FormValueMap } from './FormValueMap'
import { plain, getFormResultValues, type GetFormResultValue } from './keptAnswers'
import { isTopLevelFieldType } from './topLevelFields'

/** An autocomplete is known by its family, every other field by its type. */
const typeKey = ({ parent_type, type }: FieldMetadata) =>
  parent_type === 'dropahead' || parent_type === 'chipahead' ? parent_type : type

/**
 * The resolved field type is looked up first, then the raw `type`; without a definition for
 * either, the plain writer is used.
 */
const getTransform = (field: FieldMetadata) =>
  (definitionOf(getFieldType(field)) ?? definitionOf(field.type))?.kept.write ?? plain.write

/**
 * Passes itself on, so that a writer can turn nested answers into entries too.
 */
const getFormResultValue: GetFormResultValue = (field, answer, field_id) => ({
  field_id,
  [`$type:${typeKey(field)}`]: 1,
  ...getTransform(field)(answer, field, getFormResultValue),
})

function chosenEntity(answer: unknown): ChosenEntity | null {
  if (!PersistentMap.isMap(answer)) return null
  return { id: parseInt(String(answer.get('value')), 10), label: String(answer.get('label') || '') }
}

/** The answers as the server keeps them. */
export function translateToFormResult(value: FormValueMap, fields: readonly FieldMetadata[]): FormAnswers {
  // Goes by the answers, not by `fields`: a record is written even if no field is given for it,
  // and a cleared one as null.
  const entities = value.filter((_, id) => isTopLevelFieldType(id)).map(chosenEntity)
  return {
    ...entities.toObject(),
    result_data: getFormResultValues(
      fields.filter(({ id }) => !isTopLevelFieldType(id)),
      value,
      getFormResultValue,
    ),
  }
}
