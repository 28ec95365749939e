import type { EntityId } from '../stores/entityTypes'

/** One choice of a field. */
export interface Option {
  label: string
  value: EntityId | null
  description?: string
}

/** Shown like an answer without choices, but nobody was asked: there may be some. */
export const noAnswer: Option[] = []
