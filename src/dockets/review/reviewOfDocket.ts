/*
 * Builds a review straight from a docket draft, without the shared form review. The draft's
 * results and the template's questions become answers, while the draft's own fields fill in the
 * heading, the people and the times. Client, project and supervisor come from the docket, worker
 * and asset from the first labels in its worker rows.
 */
import type { ResultDataEntry } from '#/forms-engine'
import type { FieldMetadata } from '#/forms-engine'
import { buildReviewAnswers } from '#/forms/review/buildReviewAnswers'
import type { ReviewDetails } from '#/forms/review/ReviewDetails'
import { t } from '#/foundation/texts/translator'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { AppStore } from '#/state/stores/AppStore'
import { TemplateFieldIDs } from '#/util/templateFieldIds'
import type { DocketDraft } from '../records/docketDrafts'
import { labelsInRows } from '../workersQuestion'

/**
 * These names serve both as keys of the docket and as keys of the review's template, so they must
 * match on both sides.
 */
const entities = ['client', 'project', 'supervisor'] as const
const isAboutWorkers = ({ question }: ReviewDetails['answers'][number]) =>
  question.id === String(TemplateFieldIDs.Workers)

/** A draft as the submitted docket will read, with its workers ahead of the other answers. */
export function reviewOfDocket(draft: SavedItem, showMissingQuestions: boolean): ReviewDetails {
  const docket = draft.item as DocketDraft
  const { docket_template: template, result_data = [] } = docket
  // One user stands as both creator and submitter; without a user in the store the name is empty.
  const user = { name: AppStore.user?.fullName ?? '' }
  // Holds just the entities that the docket has, which is why the non-null assertion on their
  // labels below holds. A client and a project without a supervisor give a defaultQuestionCount of
  // 2.
  const chosen = entities.filter((entity) => docket[entity])
  const answers = buildReviewAnswers({
    answers: result_data as ResultDataEntry[],
    questions: (template.display_meta?.fields ?? []) as FieldMetadata[],
    showMissingQuestions,
    defaultQuestionCount: chosen.length,
  })
  // Kept as the same object that buildReviewAnswers returned, since the filter at the end drops it
  // by identity.
  const workerAnswer = answers.find(isAboutWorkers)
  const [worker] = labelsInRows(docket, template, 'worker')
  const [asset] = labelsInRows(docket, template, 'asset')
  return {
    template: {
      id: draft.id,
      title: draft.title,
      heading: t('dockets.preview.docketIdTitle', draft.id, draft.title),
      description: template.description,
      ...Object.fromEntries(chosen.map((entity) => [entity, { name: docket[entity]!.label }])),
      worker: worker ? { name: worker } : undefined,
      asset: asset ? { name: asset } : undefined,
      createdAt: docket.created_time ?? draft.createdTime,
      createdBy: user,
      submittedAt: draft.updatedTime,
      submittedBy: user,
      origin: 'Mobile',
      version: 1,
      requireGeolocation: true,
    },
    workerAnswer: workerAnswer?.type === 'group' ? workerAnswer : undefined,
    answers: answers.filter((answer) => answer !== workerAnswer),
  }
}
