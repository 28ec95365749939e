import type { List, Map as PersistentMap } from 'immutable'
import type { FieldId } from './FieldMetadata'

/** The answers of a form or a group. A key has the type of its field's id: 5 and "5" are two fields. */
export type FormValueMap = PersistentMap<FieldId, unknown>

/** The messages of a field are a list; those of a group or a repeating field are a map that mirrors its answer. */
export type FieldMessages = List<string>
export type InvalidMessages = FieldMessages | PersistentMap<FieldId, InvalidMessages>

export interface FormChange {
  /** The innermost field that changed. */
  id: string
  /** Its answer, as plain data. */
  value: unknown
  /** From the form's root down to that field; an item of a repeating field goes by its index. */
  path: string[]
}
