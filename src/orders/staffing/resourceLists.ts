import { usePagedList } from '#/components/kit/usePagedList'
import {
  otherAssets,
  otherWorkers,
  recommendedAssetsForShift,
  recommendedWorkersForShift,
} from '#/data/dashboard/documents'
import type { PagedList } from '#/util/listPaging'
import { assetResource, workerResource, type Resource } from './AllocationRow'
import type { ShiftToStaff } from './useShift'

/** What a shift can be staffed with: those whom the server recommends for it, and the others. */
export interface ResourceKind {
  name: 'Worker' | 'Asset'
  useRecommended: (shift: ShiftToStaff) => PagedList<Resource>
  useOthers: (excludedIds: number[]) => PagedList<Resource>
}

const asResources = <Node>(
  list: PagedList<Node>,
  toResource: (node: Node) => Resource | null,
): PagedList<Resource> => ({ ...list, nodes: list.nodes.flatMap((node) => toResource(node) ?? []) })

const wanted = ({ orderRoleId, startAt, endAt }: ShiftToStaff) => ({
  orderRoleId: String(orderRoleId),
  shiftDateTimeRanges: [{ start: startAt, end: endAt }],
})

export const workerKind: ResourceKind = {
  name: 'Worker',
  useRecommended: (shift) =>
    asResources(
      usePagedList(recommendedWorkersForShift, wanted(shift), (data) => data.recommendedWorkers),
      ({ worker }) => worker && workerResource(worker),
    ),
  useOthers: (excludeWorkerIds) =>
    asResources(
      usePagedList(otherWorkers, { excludeWorkerIds }, (data) => data.workers),
      workerResource,
    ),
}

export const assetKind: ResourceKind = {
  name: 'Asset',
  useRecommended: (shift) =>
    asResources(
      usePagedList(recommendedAssetsForShift, wanted(shift), (data) => data.recommendedAssets),
      // Here `id` is the database id.
      ({ asset }) => asset && { id: Number(asset.id), name: asset.name ?? '', picture: asset.avatarUrl },
    ),
  useOthers: (excludeAssetIds) =>
    asResources(
      usePagedList(otherAssets, { excludeAssetIds }, (data) => data.assets),
      assetResource,
    ),
}
