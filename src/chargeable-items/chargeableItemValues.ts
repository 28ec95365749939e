import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import type { PickedImage } from '#/state/media'
import { makeLocalOnlyId } from '#/util/localIds'

interface Linked {
  /** Global. */
  id: string
  name: string | null
}

/** A docket photo that the server has. */
export interface StoredDocket {
  url: string | null
}

/** What the form edits. A chargeable item is a material at its rate that was used on an order. */
export interface ChargeableItemFormValues {
  id: string
  /** Without an id as long as nothing is chosen. */
  material: Linked & { rate: number | null }
  quantity: number
  rate: number | null
  activity?: Linked | null
  asset: Linked | null
  supplier: Linked | null
  comments: string
  /** The stored one stays the same object until it is replaced. */
  capturedDocket: StoredDocket | PickedImage | null
  docketNumber?: string | null
  docketDate?: string | null
  /** The tenant's own questions; null when it asks none. */
  form: { questions?: readonly FieldMetadata[]; answers?: readonly ResultDataEntry[] } | null
}

export const defaultChargeableItemValues = (): ChargeableItemFormValues => ({
  id: makeLocalOnlyId(),
  material: { id: '', name: '', rate: null },
  quantity: 1,
  rate: 0,
  asset: null,
  supplier: null,
  comments: '',
  capturedDocket: null,
  form: null,
})

export const docketImageUrl = (docket: StoredDocket | PickedImage | null | undefined): string | null =>
  docket ? ('localUrl' in docket ? docket.localUrl : docket.url) : null

export const currencySign = (): string => (navigator.language.toLowerCase() === 'en-gb' ? '£' : '$')
