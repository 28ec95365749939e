import type { FieldMetadata } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'

export const capturedDocketFields = (): FieldMetadata[] => [
  {
    id: 'attachment',
    type: 'imagecapture',
    question: t('docketCapture.label.attachment'),
    is_required: true,
    // The server keeps one.
    max_count: 1,
  },
  { id: 'number', type: 'text', question: t('docketCapture.label.number') },
  { id: 'docket_date', type: 'date', question: t('docketCapture.label.date') },
  { id: 'client', type: 'client', parent_type: 'dropahead', question: t('Client') },
  {
    id: 'project',
    type: 'project',
    parent_type: 'dropahead',
    question: t('Project'),
    is_conditional: true,
    condition: { should_display: true, question: 'client', has_value: 'any' },
    field_data: { client: ['client', 'value'] },
  },
  { id: 'comments', type: 'text', question: t('Comments'), multiLine: true },
]
