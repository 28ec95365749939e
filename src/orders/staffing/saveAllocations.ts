import type { Reference } from '@apollo/client'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  allocateResources,
  deleteMultipleAllocations,
  type OrderShiftFragment,
} from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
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

/** The device's own shift shows at once what the server has taken, in its list and on its card. */
function changeStaff(shiftId: string, { workers, assets, added = [], removedIds = [] }: StaffChange): void {
  dashboardCache().modify<{
    allocations: Edges
    workersStatus: OrderShiftFragment['workersStatus']
    assetsStatus: OrderShiftFragment['assetsStatus']
  }>({
    id: cacheId('Shift', shiftId),
    fields: {
      allocations: (stored, { readField, toReference }) => {
        const list = stored as Edges
        const isRemoved = ({ node }: { node: Reference }) =>
          removedIds.includes(readField<number>('id', node)!)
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
      workersStatus(stored) {
        const status = stored as OrderShiftFragment['workersStatus']
        if (!status) return status
        const allocated = status.allocated + workers
        return { ...status, allocated, status: fulfilmentOf(allocated, status.required) }
      },
      assetsStatus(stored) {
        const status = stored as OrderShiftFragment['assetsStatus']
        if (!status) return status
        const allocated = status.allocated + assets
        return { ...status, allocated, status: fulfilmentOf(allocated) }
      },
    },
  })
}

const count = (rows: readonly AllocationRow[], kind: 'worker' | 'asset') =>
  rows.filter((row) => row[kind]).length

/** True when the server has removed them. */
export async function onDeleteAllocations(
  shiftId: string,
  removals: readonly AllocationRow[],
): Promise<boolean> {
  if (removals.length === 0) return true
  const { success, data } = await runMutation(deleteMultipleAllocations, {
    variables: { ids: removals.map(({ id }) => Number(id)) },
  })
  const removedIds = data?.deleteAllocations?.ids
  if (success && removedIds?.length)
    changeStaff(shiftId, {
      workers: -count(removals, 'worker'),
      assets: -count(removals, 'asset'),
      removedIds,
    })
  return success
}

/** True when the server has taken them. */
export async function onAllocateResources(
  shiftId: string,
  additions: readonly AllocationRow[],
): Promise<boolean> {
  if (additions.length === 0) return true
  const resources = additions.map(({ worker, asset }) => ({ workerId: worker?.id, assetId: asset?.id }))
  const { success, data } = await runMutation(allocateResources, {
    variables: { input: { shiftId, resources } },
  })
  const added = data?.allocateResourcesToShift?.allocations
  if (success && added) {
    const rows = added.map(savedRow)
    changeStaff(shiftId, { workers: count(rows, 'worker'), assets: count(rows, 'asset'), added })
  }
  return success
}
