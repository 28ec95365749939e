import { InformationCard } from '#/components/classic/cards/InformationCard'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getForm } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { formStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { makeFormattedDate } from '#/util/dates'

type Person = { full_name?: string | null } | null | undefined

/** "Mia Torres on Tuesday, May 7, 2024" */
const deed = (person: Person, time: string | null | undefined) =>
  time &&
  `${person?.full_name ?? ''} ${t('dockets.preview.on')} ${makeFormattedDate(time, 'timeZone').as('longStringDate')}`.trim()

/** What a result is, and who has had a hand in it. */
export function FormResultDetails({ result }: { result: FormResult }) {
  const description = useRecord(getForm, result.form.id)?.description
  const { id, status, created_by, created_time, modified_by, submitted_time, assigned_to_user } = result
  const rows: [label: string, text: string | null | undefined][] = [
    ['ID', String(id)],
    ['Description', description],
    ['Status', status && formStatusLabel({ name: status.name, label: status.label ?? '' })],
    ['forms.createdBy', deed(created_by, created_time)],
    ['forms.submittedBy', deed(modified_by ?? created_by, submitted_time)],
    ['forms.assignedTo', assigned_to_user?.full_name || t('forms.nobody')],
  ]
  return <InformationCard rows={rows.map(([label, text]) => ({ label, text }))} />
}
