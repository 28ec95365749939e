import { is, List } from 'immutable'
import type { FieldPath } from './FieldDefinition'
import type { FieldMetadata } from './FieldMetadata'
import { isArrayType, isGroupType } from './fieldTypes'
import type { FormValueMap } from './FormValueMap'
import { readPart, withPart } from './WatchedTree'

/** Stands for every item of a repeating field. */
const everyItem = '*'

/** A choice that was made within another answer: a project of the chosen client. */
export interface NarrowedField {
  path: FieldPath
  sources: readonly FieldPath[]
}

/** Days that follow a start date stay chosen; only what was picked from a narrowed list goes. */
const isPickedFromList = ({ parent_type }: FieldMetadata) =>
  parent_type === 'dropahead' || parent_type === 'chipahead'

export const findNarrowedFields = (
  fields: readonly FieldMetadata[],
  within: FieldPath = [],
): NarrowedField[] =>
  fields.flatMap((field) => {
    const path = [...within, field.id]
    if (isGroupType(field.type)) return findNarrowedFields(field.fields ?? [], path)
    if (isArrayType(field.type) && field.field)
      return findNarrowedFields([{ ...field.field, id: everyItem }], path)
    const sources = Object.values(field.field_data ?? {})
    return sources.length > 0 && isPickedFromList(field) ? [{ path, sources }] : []
  })

/** Takes back the choices whose list is another one now, and those that were made within these. */
export function emptyNarrowedFields(
  narrowed: readonly NarrowedField[],
  before: FormValueMap,
  after: FormValueMap,
): FormValueMap {
  const outdated = narrowed.filter(({ sources }) =>
    sources.some((source) => !is(readPart(before, source), readPart(after, source))),
  )
  const emptied = outdated.reduce((value, { path }) => emptyAnswer(value, path) as FormValueMap, after)
  return emptied === after ? after : emptyNarrowedFields(narrowed, after, emptied)
}

function emptyAnswer(tree: unknown, [id, ...rest]: FieldPath): unknown {
  if (id === undefined) return null
  if (id === everyItem) return List.isList(tree) ? tree.map((item) => emptyAnswer(item, rest)) : tree
  const answer = readPart(tree, [id])
  return answer === undefined || answer === null ? tree : withPart(tree, [id], emptyAnswer(answer, rest))
}
