import type { ApolloCache, Reference } from '@apollo/client'
import { rawRecord } from './rawRecord'

const FIELD = 'inProgressTimesheet('

/** Whether a field of the root record leads to something that is being made or edited. */
export const isEditField = (field: string): boolean => field.startsWith(FIELD)

/**
 * What is being made or edited lies in records of its own, beside those that the lists show. By the id under which its
 * editor is opened: the name of that record.
 */
export function editedRecords(cache: ApolloCache): Map<string, string> {
  const root = Object.entries(rawRecord(cache, 'ROOT_QUERY') ?? {})
  return new Map(
    root.flatMap(([field, value]) => {
      const edit = isEditField(field) && (value as Reference | null)?.__ref
      return edit ? [[(JSON.parse(field.slice(FIELD.length, -1)) as { id: string }).id, edit] as const] : []
    }),
  )
}
