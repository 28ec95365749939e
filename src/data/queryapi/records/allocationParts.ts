import { fragment, number, orNull, text, type RecordOf, type RowOf } from '../fragment'
import { maybeText, named, person } from './parts'

const usedAsset = {
  asset: named,
  asset_attachments: [{ name: text }],
  allocation: {
    id: number,
    start_time: text,
    end_time: text,
    user: orNull(person),
    date: text,
    order_task: orNull({ task: orNull(named) }),
  },
} as const

/** What the whole crew of an allocation works with. */
export const allocationAssetsFragment = fragment('allocationAssetsFragment', 'Allocation', {
  id: number,
  all_assets: [usedAsset],
})

export interface AllocationAsset extends RecordOf<typeof usedAsset> {
  /** An asset comes once for each who uses it. */
  id: string
}

export const projectDocumentFragment = fragment('projectDocumentFragment', 'ProjectDocument', {
  id: number,
  /** A path, whose parts name the document at the model's host. */
  attachment: maybeText,
  document: { name: maybeText, type: { label: text } },
})
export interface ProjectDocument extends RowOf<typeof projectDocumentFragment> {}
