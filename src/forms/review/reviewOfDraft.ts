import type { Form } from '#/data/queryapi/records'
import type { FormResultPayload, Reference } from '#/data/queryapi/writes/payloads'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { AppStore } from '#/state/stores/AppStore'
import { buildReviewAnswers } from './buildReviewAnswers'
import type { ReviewDetails } from './ReviewDetails'

const subjects = ['client', 'project', 'supplier', 'asset', 'worker', 'supervisor'] as const

type Drafted = Partial<FormResultPayload> & { supervisor?: Reference | null }

/** A draft as the finished document will read. `heading` is the key of a text. */
export function reviewOfDraft(
  draft: SavedItem,
  { description, display_meta }: Partial<Pick<Form, 'description' | 'display_meta'>>,
  heading: string,
  showMissingQuestions: boolean,
): ReviewDetails {
  const { id, title, createdTime, updatedTime } = draft
  const { result_data, created_time, created_by, version, ...item } = draft.item as Drafted
  const user = { name: AppStore.user?.fullName ?? '' }
  const chosen = subjects.filter((subject) => item[subject])
  return {
    template: {
      id,
      title,
      heading: t(heading, id, title),
      description,
      ...Object.fromEntries(chosen.map((subject) => [subject, { name: item[subject]!.label }])),
      createdAt: created_time ?? createdTime,
      createdBy: created_by ? { name: created_by.full_name ?? '' } : user,
      submittedAt: updatedTime,
      submittedBy: user,
      origin: 'Mobile',
      version: version ?? 1,
    },
    answers: buildReviewAnswers({
      answers: (result_data ?? []) as ResultDataEntry[],
      questions: (display_meta?.fields ?? []) as FieldMetadata[],
      showMissingQuestions,
      defaultQuestionCount: chosen.length,
    }),
  }
}
