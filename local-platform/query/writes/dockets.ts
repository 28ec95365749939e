/*
 * Stores a digital docket that a user filled in, and can make a document to look at without
 * storing a docket. Both ways use the shared helpers for answers and references; the subjects of a
 * stored docket are kept apart in `older.docketSubjects`, under its id.
 */
import type { DigitalDocket } from '../../world'
import type { Asked } from '../asked'
import { documentOf, storedAnswers, type Answers } from './answers'
import { subjectsOf } from './formResults'
import { keptPicture } from './pictures'
import { idOf, type Reference } from './timesheets'

export interface DocketInput {
  docket_template: Reference
  order?: Reference | null
  result_data?: Record<string, unknown>[]
  signature_image?: unknown
  signature_name?: string | null
}

export function addDocket(asked: Asked, input: DocketInput): DigitalDocket {
  const { work, user, older } = asked
  const order = input.order ? work.orders.need(idOf(input.order)) : undefined
  // The lookups, answers and signature are worked out before `add` runs, so a refusal from
  // `storedAnswers` leaves no docket behind.
  const docket = work.digitalDockets.add({
    templateId: work.docketTemplates.need(idOf(input.docket_template)).id,
    orderId: order?.id ?? null,
    answers: storedAnswers(asked, input.result_data),
    signature: signatureOf(asked, input.signature_image),
    signatureName: input.signature_name ?? null,
    createdAt: asked.now(),
    createdBy: user.userId,
  })
  older.docketSubjects.set(docket.id, subjectsOf(input))
  return docket
}

/** The document as it would be made of the answers. */
export function previewDocket(asked: Asked, docket: { template?: Reference; result_data?: Answers }): string {
  // Missing answers are fine here and give a document with just the title page.
  const { id, title } = asked.work.docketTemplates.need(idOf(docket.template))
  return documentOf(asked, `previews/docket-${id}`, title, docket.result_data ?? [])
}

/** A drawn signature comes as a data address. */
const signatureOf = (asked: Asked, image: unknown) =>
  keptPicture(asked, 'signatures', typeof image === 'string' && image ? { data: image } : image)
