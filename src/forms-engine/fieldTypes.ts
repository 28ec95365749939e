/*
 * Tells the field types that contain other fields from those that have an answer of their own.
 */
import { List, Map as PersistentMap } from 'immutable'
import type { FieldMetadata, FieldType } from './FieldMetadata'
import type { InvalidMessages } from './FormValueMap'

/** The key of a field's definition. */
export const getFieldType = ({ parent_type, type }: Pick<FieldMetadata, 'parent_type' | 'type'>): FieldType =>
  parent_type || type

export const isGroupType = (type: FieldType) => type === 'fieldgroup'
export const isArrayType = (type: FieldType) => type === 'array'

/**
 * Containers get a map, to hold messages by id; `checkValidation` tells the two shapes apart.
 */
export const getInvalidMsgsDefault = (type: FieldType): InvalidMessages =>
  isGroupType(type) || isArrayType(type) ? PersistentMap() : List()
