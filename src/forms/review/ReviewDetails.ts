import type { ReviewAnswer } from './ReviewAnswer'

interface Named {
  name: string
}

/** What stands above the answers of a form or docket. */
export interface ReviewTemplate {
  id: number | string
  title: string
  heading: string
  description?: string | null
  client?: Named
  project?: Named
  supervisor?: Named
  worker?: Named
  asset?: Named
  supplier?: Named
  createdAt: string
  createdBy: Named
  submittedAt: string
  submittedBy: Named
  /** What it was filled in with. */
  origin: string
  version: number
  /** The draft's key, where the document names it. */
  savedId?: string
  /** The day of the shift that it belongs to. */
  allocationDate?: string | null
  /** It is submitted with the device's position. */
  requireGeolocation?: boolean
}

/** A draft as the finished document will read. */
export interface ReviewDetails {
  template: ReviewTemplate
  answers: readonly ReviewAnswer[]
  /** The people of a docket, who stand before everything else. */
  workerAnswer?: Extract<ReviewAnswer, { type: 'group' }>
}
