/*
 * Searches the tree of messages that validation leaves: a list holds the messages of one field, a
 * map holds those of nested fields by id. The path grows by one id per level, and the order comes
 * from the metadata, not from the map.
 */
import { List } from 'immutable'
import type { FieldPath } from './FieldDefinition'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import { isArrayType, isGroupType } from './fieldTypes'
import type { InvalidMessages } from './FormValueMap'

/** Whether a structure of messages holds none. */
export const checkValidation = (messages: InvalidMessages): boolean =>
  List.isList(messages) ? messages.isEmpty() : messages.every(checkValidation)

/** The first field with a message, in the order in which the fields show. */
export function findFirstInvalid(
  fields: readonly FieldMetadata[],
  messages: InvalidMessages,
): FieldPath | undefined {
  if (List.isList(messages)) return undefined
  // A field without an entry gets an empty list here and so counts as having no messages.
  const field = fields.find(({ id }) => !checkValidation(messages.get(id, List())))
  if (!field) return undefined
  const within = messages.get(field.id)!
  return [field.id, ...(findFirstInvalid(partsOf(field, within), within) ?? [])]
}

function partsOf(
  { type, fields, field }: FieldMetadata,
  messages: InvalidMessages,
): readonly FieldMetadata[] {
  if (isGroupType(type)) return fields ?? []
  // A list on the array itself has no items to go into, so the path ends at the array.
  if (!isArrayType(type) || !field || List.isList(messages)) return []
  // Compared as numbers, so that item 2 comes before item 10.
  const indexes: FieldId[] = [...messages.keys()].sort((one, other) => Number(one) - Number(other))
  return indexes.map((id) => ({ ...field, id }))
}
