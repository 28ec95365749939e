import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import { formatOrdinalDate } from '#/foundation/language/ordinalDay'
import type { ReviewTemplate } from './ReviewDetails'
import './ReviewSummary.css'

interface ReviewSummaryBoxProps {
  details: ReviewTemplate
  /** Says what the id is one of; a translation key. */
  typeLabel: string
}

/** The records that a document belongs to. */
export function ReviewSummaryBox({ details, typeLabel }: ReviewSummaryBoxProps) {
  const { id, savedId, client, supervisor, project, worker, asset, supplier, allocationDate } = details
  const columns: [label: string, value: string | null | undefined][] = [
    [t('dockets.preview.resultIdVersion'), savedId && `#${savedId} / V1`],
    [t('dockets.preview.clientProject'), client?.name],
    [t('Supervisor'), supervisor?.name],
    [t(typeLabel), `#${id}`],
    [t('Project'), project?.name],
    [t('Worker'), worker?.name],
    [t('Asset'), asset?.name],
    [t('Supplier'), supplier?.name],
    [t('forms.review.allocationDate'), allocationDate && formatOrdinalDate(DateTime.fromISO(allocationDate))],
  ]
  return (
    <dl className="review-box">
      {columns
        .filter(([, value]) => value)
        .map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
    </dl>
  )
}
