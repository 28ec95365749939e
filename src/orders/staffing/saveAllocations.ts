import type { Reference } from '@apollo/client'
import { decideAsShown } from '#/data/writing/asShown'
import { repeatable } from '#/data/clients/ApiClient'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  allocateResources,
  type AllocateResourcesMutation,
  deleteMultipleAllocations,
  getShiftDetails,
  type OrderShiftFragment,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { type MutationResult, runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { inThisSession } from '#/state/session'
import { listPageSize } from '#/util/listPaging'
import { fulfilmentOf } from '../shifts/fulfilment'
import { savedRow, type AllocationRow, type SavedAllocation } from './AllocationRow'

interface Edges {
  edges: readonly { node: Reference }[]
}

interface StaffChange {
  workers: number
  assets: number
  added?: readonly SavedAllocation[]
  removedIds?: readonly number[]
}

/** More of them are on the shift, or fewer. */
const counted = (stored: unknown, more: number) => {
  const status = stored as OrderShiftFragment['workersStatus'] | OrderShiftFragment['assetsStatus']
  if (!status) return status
  const allocated = status.allocated + more
  const required = 'required' in status ? status.required : undefined
  return { ...status, allocated, status: fulfilmentOf(allocated, required) }
}

/** The device's own shift shows at once what the server has taken, in its list and on its card. */
function changeStaff(shiftId: string, { workers, assets, added = [], removedIds = [] }: StaffChange): void {
  dashboardCache().modify<{ allocations: Edges; workersStatus: unknown; assetsStatus: unknown }>({
    id: cacheId('Shift', shiftId),
    fields: {
      allocations: (stored, { readField, toReference }) => {
        const list = stored as Edges
        // An earlier try may have left some there.
        const ids = [...removedIds, ...added.map(({ id }) => id)]
        const isRemoved = ({ node }: { node: Reference }) => ids.includes(readField<number>('id', node)!)
        return {
          ...list,
          edges: [
            ...added.map((allocation) => ({
              __typename: 'ShiftAllocationEdge',
              node: toReference({ ...allocation })!,
            })),
            ...list.edges.filter((edge) => !isRemoved(edge)),
          ],
        }
      },
      workersStatus: (stored) => counted(stored, workers),
      assetsStatus: (stored) => counted(stored, assets),
    },
  })
}

const count = (rows: readonly AllocationRow[], kind: 'worker' | 'asset') =>
  rows.filter((row) => row[kind]).length

export async function onDeleteAllocations(
  shiftId: string,
  removals: readonly AllocationRow[],
): Promise<SaveResult> {
  if (removals.length === 0) return { success: true }
  const { data, ...result } = await runMutation(deleteMultipleAllocations, {
    variables: { ids: removals.map(({ id }) => Number(id)) },
    sending: repeatable,
  })
  const removedIds = data?.deleteAllocations?.ids
  if (result.success && removedIds?.length)
    changeStaff(shiftId, {
      workers: -count(removals, 'worker'),
      assets: -count(removals, 'asset'),
      removedIds,
    })
  return result
}

interface Staffing {
  shiftId: string
  resources: readonly { workerId?: number; assetId?: number }[]
}
type Allocated = MutationResult<AllocateResourcesMutation>

/** All of it, also for the screen, which follows the cache. */
export async function readStaff(shiftId: string): Promise<SavedAllocation[]> {
  let staff: SavedAllocation[] = []
  let allocationsAfter: string | null | undefined
  do {
    const variables = { shiftId, allocationsFirst: listPageSize, allocationsAfter }
    const page = (await readAnew(getShiftDetails, variables)).shifts?.[0]?.allocations
    // The cache puts each page behind those that it has.
    staff = page?.edges.map(({ node }) => node) ?? []
    allocationsAfter = page?.pageInfo.hasNextPage ? page.pageInfo.endCursor : undefined
  } while (allocationsAfter)
  return staff
}

const resourcesOf = ({ worker, asset }: Omit<AllocationRow, 'id'>) => ({
  workerId: worker?.id,
  assetId: asset?.id,
})
const isSameResource = (one: Staffing['resources'][number], other: Staffing['resources'][number]) =>
  one.workerId === other.workerId && one.assetId === other.assetId

const staffWrite: Write<Staffing, Allocated> = {
  name: 'staff',
  before: async ({ shiftId }) => (await readStaff(shiftId)).map(({ id }) => id),
  send: ({ shiftId, resources }, sending) =>
    runMutation(allocateResources, { variables: { input: { shiftId, resources: [...resources] } }, sending }),
  async find({ shiftId, resources }, first) {
    const before = first.before as readonly unknown[] | undefined
    const added = (await readStaff(shiftId)).filter(({ id }) => before && !before.includes(id))
    const allocations = resources.flatMap(
      (resource) =>
        added.find((allocation) => isSameResource(resourcesOf(savedRow(allocation)), resource)) ?? [],
    )
    const allocateResourcesToShift = { __typename: 'AllocateResourcesPayload' as const, allocations }
    const isThere = allocations.length === resources.length
    return isThere ? { success: true, data: { __typename: 'Mutation', allocateResourcesToShift } } : undefined
  },
  /** Who is there stays: the planner sees them, and can take them off. */
  async correct(arrived, { shiftId, resources }, sending) {
    const there = arrived.data?.allocateResourcesToShift?.allocations?.map(savedRow).map(resourcesOf) ?? []
    const missing = resources.filter((resource) => !there.some((one) => isSameResource(one, resource)))
    return missing.length > 0
      ? runMutation(allocateResources, { variables: { input: { shiftId, resources: missing } }, sending })
      : arrived
  },
}

/** `draft` names them until the server has taken them. */
export async function onAllocateResources(
  shiftId: string,
  additions: readonly AllocationRow[],
  draft: string,
): Promise<SaveResult> {
  if (additions.length === 0) return { success: true }
  const resources = additions.map(resourcesOf)
  const sending = { draft, isStored: true, isQuiet: true }
  const { data, ...result } = await sendOnce(staffWrite, { shiftId, resources }, sending)
  const added = data?.allocateResourcesToShift?.allocations
  if (result.success && added) {
    const rows = added.map(savedRow)
    changeStaff(shiftId, { workers: count(rows, 'worker'), assets: count(rows, 'asset'), added })
  }
  return result
}

interface StaffEdit {
  /** The rows that the planner has seen of the server's. */
  shown: readonly AllocationRow[]
  /** No page of them is missing. */
  areAll: boolean
  removals: readonly AllocationRow[]
  additions: readonly AllocationRow[]
  /** Names the additions until the server has taken them. */
  draft: string
  onRemoved: () => void
}

/** Sends who leaves a shift, then who comes, if the staff still is what the planner has seen: another one may have filled it. */
export function saveStaff(shiftId: string, edit: StaffEdit): Promise<SaveResult> {
  const { shown, areAll, removals, additions, draft, onRemoved } = edit
  const shownIds = shown.map(({ id }) => id).sort()
  return decideAsShown<SavedAllocation[], SaveResult>({
    name: 'staff',
    shown: shownIds,
    read: () => readStaff(shiftId),
    show: (newest) =>
      newest
        .map(({ id }) => String(id))
        .filter((id) => areAll || shownIds.includes(id))
        .sort(),
    async send() {
      const here = inThisSession()
      const removed = await here(onDeleteAllocations(shiftId, removals))
      if (!removed.success) return removed
      onRemoved()
      return here(onAllocateResources(shiftId, additions, draft))
    },
  })
}
