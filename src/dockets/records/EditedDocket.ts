import type { Reference } from '#/data/queryapi/writes/payloads'

/** A digital docket while it is filled in, or one to begin another with. */
export interface EditedDocket {
  client?: Reference | null
  project?: Reference | null
  supervisor?: Reference | null
  result_data?: readonly object[]
  order?: Pick<Reference, 'id'> | null
  /** The shift that it was opened from. */
  allocationId?: number | null
  created_time?: string | null
}

/** The client's, or whoever signs for them. */
export interface DocketSignature {
  name: string
  /** A picture as a data address. */
  image: string | null
}

export const unsigned: DocketSignature = { name: '', image: null }
export const isSigned = ({ name, image }: DocketSignature): boolean => !!name.trim() && !!image
