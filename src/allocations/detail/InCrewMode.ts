import type { LegacyAllocation } from '#/data/queryapi/records'

export interface InCrewMode {
  allocation: LegacyAllocation
  /** A supervisor looks at the allocation of one of the crew. */
  isCrewAllocation: boolean
}
