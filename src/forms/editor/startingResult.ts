import { DateTime } from 'luxon'
import type { Form } from '#/data/queryapi/records'
import type { FieldMetadata, ResultDataEntry, StoredFormResult } from '#/forms-engine'
import type { ExistingFormResult } from './FormEditing'

/** What the form begins with: a day that must be told is today's until the user says otherwise. */
export function startingResult(
  { display_meta }: Form,
  existing: ExistingFormResult | undefined,
): StoredFormResult {
  const answers = (existing?.result_data ?? []) as ResultDataEntry[]
  const answered = new Set(answers.map(({ field_id }) => String(field_id)))
  const days = ((display_meta?.fields ?? []) as FieldMetadata[])
    .filter(({ id, type, is_required }) => type === 'date' && is_required && !answered.has(String(id)))
    .map(({ id }) => ({ field_id: id, value: DateTime.now().toISODate(), '$type:date': 1 }))
  return { ...existing, result_data: [...days, ...answers] }
}
