import type { AllocateResourcesMutation, AssetResourceFragment } from '#/data/dashboard/documents'

/** A worker or an asset, as the lists show them. */
export interface Resource {
  /** The database id. */
  id: number
  name: string
  picture: string | null | undefined
}

/** Who or what is on a shift: a worker, an asset, or a worker who operates an asset. */
export interface AllocationRow {
  /** The server's, or that of `stagedRow`. */
  id: string
  worker?: Resource
  asset?: Resource
}

type Answer = NonNullable<AllocateResourcesMutation['allocateResourcesToShift']>
export type SavedAllocation = NonNullable<Answer['allocations']>[number]

interface Worker {
  id: string | number
  fullName: string | null
  avatarUrl: string | null
}

export const workerResource = ({ id, fullName, avatarUrl }: Worker): Resource => ({
  id: Number(id),
  name: fullName ?? '',
  picture: avatarUrl,
})

export const assetResource = ({
  assetId,
  name,
  image,
}: Pick<AssetResourceFragment, 'assetId' | 'name' | 'image'>): Resource => ({
  id: assetId,
  name: name ?? '',
  picture: image?.url,
})

export const savedRow = (allocation: SavedAllocation): AllocationRow => ({
  id: String(allocation.id),
  worker: 'worker' in allocation && allocation.worker ? workerResource(allocation.worker) : undefined,
  asset: 'asset' in allocation && allocation.asset ? assetResource(allocation.asset) : undefined,
})

const STAGED = 'staged'

/** A row that the server doesn't know yet; the same resources always make the same one. */
export function stagedRow({ worker, asset }: Omit<AllocationRow, 'id'>): AllocationRow {
  const kind = worker && asset ? 'operator' : worker ? 'worker' : 'asset'
  const ids = [asset, worker].flatMap((resource) => resource?.id ?? [])
  return { id: [STAGED, kind, ...ids].join('-'), worker, asset }
}

export const isStaged = ({ id }: AllocationRow): boolean => id.startsWith(STAGED)
