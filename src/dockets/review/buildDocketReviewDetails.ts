/*
 * Turns a saved draft into what a review shows. The shared form review builds the template and the
 * answers, and the docket's own rows then supply a worker and an asset for the template. The
 * answer to the workers question leaves the list and travels in a field of its own.
 */
import type { ReviewDetails } from '#/forms/review/ReviewDetails'
import { reviewOfDraft } from '#/forms/review/reviewOfDraft'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { TemplateFieldIDs } from '#/util/templateFieldIds'
import type { DocketDraft } from '../records/docketDrafts'
import { labelsInRows } from '../workersQuestion'

const isAboutWorkers = ({ question }: ReviewDetails['answers'][number]) =>
  question.id === String(TemplateFieldIDs.Workers)

/** A draft as the submitted docket will read, with its workers ahead of the other answers. */
export function buildDocketReviewDetails(draft: SavedItem, showMissingQuestions: boolean): ReviewDetails {
  const docket = draft.item as DocketDraft
  const { docket_template } = docket
  const heading = 'dockets.preview.docketIdTitle'
  const { template, answers } = reviewOfDraft(draft, docket_template, heading, showMissingQuestions)
  // The filter below compares by identity with this very object, so one answer leaves the list, or
  // none when nothing was found.
  const workerAnswer = answers.find(isAboutWorkers)
  // Just the first label counts: rows for "Ann" and "Bob" give "Ann", and rows without labels give
  // undefined.
  const [worker] = labelsInRows(docket, docket_template, 'worker')
  const [asset] = labelsInRows(docket, docket_template, 'asset')
  return {
    template: {
      ...template,
      worker: worker ? { name: worker } : undefined,
      asset: asset ? { name: asset } : undefined,
      requireGeolocation: true,
    },
    workerAnswer: workerAnswer?.type === 'group' ? workerAnswer : undefined,
    answers: answers.filter((answer) => answer !== workerAnswer),
  }
}
