import type { FieldDefinition } from './FieldDefinition'

/** Every family of fields, by its `parent_type` or else its `type`. */
export const fieldDefinitions: Readonly<Record<string, FieldDefinition>> = {}
