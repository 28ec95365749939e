/*
 * Serves shifts, the allocation of workers and assets to them, and recommendations of who or what
 * could fill them. Recommendations turn the asked times into temporary shifts and keep the
 * candidates whose signals do not speak against any of them. Stored allocations go through
 * `resourceKind`, which tells `kinds` the GraphQL type, and that type decides which of the shared
 * resolvers run. Changes are left to the world functions, which are given the caller.
 */
import type { AllocateResourcesToShiftInput, DateTimeRangeInput } from '#/data/dashboard/documents'
import { Refusal } from '../../http'
import type { Allocation, Shift } from '../../world'
import { roleOfShift, shiftsOf } from '../../world/orders'
import { allocateResources, deleteAllocations, hasRequested, pushShifts, staffOf } from '../../world/shifts'
import { assetSignals, speaksAgainst, workerSignals, type Signal } from '../../world/signals'
import { received } from '../../world/times'
import type { Work } from '../../world'
import { connection, type Page } from '../connection'
import { fields, type Resolver, type TypeSet } from '../context'
import { databaseId, optionalId } from '../ids'

/**
 * The role and the times to be filled, with the paging arguments beside them; the same object is
 * later handed to `connection`.
 */
interface Wanted extends Page {
  orderRoleId: string
  shiftDateTimeRanges: DateTimeRangeInput[]
}

/** The asked times as shifts of the role, so that candidates are judged as if they were on them. */
const wantedShifts = (work: Work, { orderRoleId, shiftDateTimeRanges }: Wanted): Shift[] => {
  const role = work.orderRoles.need(databaseId(orderRoleId, 'OrderRole'))
  // These shifts are built for one request and not stored. The id 0, the empty description and the
  // single worker merely fill fields that a Shift must have.
  return shiftDateTimeRanges.map(({ start, end }) => ({
    id: 0,
    orderRoleId: role.id,
    startAt: received(start, work.timeZone),
    endAt: received(end, work.timeZone),
    description: '',
    workersRequired: 1,
  }))
}

const fulfilment = (allocated: number, required: number) => {
  // Zero is tested first, so 0 of 0 is NONE and not FULFILL. Of 3 required, 2 give UNDER, 3
  // FULFILL and 4 OVER.
  if (!allocated) return 'NONE'
  if (allocated === required) return 'FULFILL'
  return allocated < required ? 'UNDER' : 'OVER'
}

const id: Resolver<Allocation> = (allocation) => allocation.id
const worker: Resolver<Allocation> = ({ userId }, _, { work }) => work.user(userId)
const asset: Resolver<Allocation> = ({ assetId }, _, { work }) => work.assets.get(assetId)

/**
 * Judges the worker against the shift of the allocation. The asset goes along, so an operator is
 * judged together with the machine, whereas `recommendedWorkers` passes null. `userId!` holds
 * because the types using this resolver are chosen for rows that have a user.
 */
const judgedWorker: Resolver<Allocation> = ({ shiftId, userId, assetId }, _, { work }) => ({
  worker: work.user(userId),
  signals: workerSignals(work, work.shifts.need(shiftId), userId!, assetId),
})
/**
 * Used for the asset and operator types, whose rows carry an `assetId`; the `!` depends on
 * `resourceKind` keeping worker rows away.
 */
const judgedAsset: Resolver<Allocation> = ({ shiftId, assetId }, _, { work }) => ({
  asset: work.assets.need(assetId),
  signals: assetSignals(work, work.shifts.need(shiftId), assetId!),
})

/**
 * A row with both a user and an asset is an Operator. The word becomes part of a type name in
 * `kinds`, so it must match the keys under `types`.
 */
const resourceKind = ({ userId, assetId }: Allocation) =>
  userId === null ? 'Asset' : assetId === null ? 'Worker' : 'Operator'

export const shiftTypes: TypeSet = {
  queries: {
    shifts: (_, { orderDbId, shiftId }: { orderDbId?: number; shiftId?: string }, { work }) => {
      // `shiftId` wins when both arguments are sent, and the single shift is wrapped in a list so
      // that both ways answer alike.
      if (shiftId) return [work.shifts.need(databaseId(shiftId, 'Shift'))]
      return shiftsOf(work, work.orders.need(orderDbId).id)
    },
    recommendedWorkers: (_, args: Wanted, { work }) => {
      const shifts = wantedShifts(work, args)
      // One shift with one signal that speaks against the user is enough to drop them. Without any
      // asked times `some` finds nothing, and all active users are offered.
      const fit = work
        .users()
        .filter(
          ({ userId, isActive }) =>
            isActive && !shifts.some((shift) => workerSignals(work, shift, userId, null).some(speaksAgainst)),
        )
      return connection(
        fit.map((worker) => ({ worker })),
        args,
      )
    },
    recommendedAssets: (_, args: Wanted, { work }) => {
      const shifts = wantedShifts(work, args)
      const { assetIds } = roleOfShift(work, shifts[0] ?? { orderRoleId: Number(args.orderRoleId) })
      // An asset must be listed in the role's `assetIds` and must also have no signal against it
      // on any of the asked shifts.
      const fit = work.assets.where(
        ({ id }) =>
          assetIds.includes(id) && !shifts.some((shift) => assetSignals(work, shift, id).some(speaksAgainst)),
      )
      // The one place where an asset's `id` is the database id.
      return connection(
        fit.map((asset) => ({ asset: { ...asset, id: String(asset.id) } })),
        args,
      )
    },
    planningAllocation: (_, { id }: { id: string }, { work }) => {
      const allocation = work.allocations.need(databaseId(id, 'PlanningAllocation'))
      return { id: allocation.id, allocation }
    },
  },
  mutations: {
    // Each resource may name a worker, an asset or both; a row with both is later shown as an
    // operator.
    allocateResourcesToShift: (_, { input }: { input: AllocateResourcesToShiftInput }, { work, caller }) => ({
      allocations: allocateResources(
        work,
        caller.user,
        databaseId(input.shiftId, 'Shift'),
        input.resources.map(({ workerId, assetId }) => ({
          userId: optionalId(workerId, 'Worker'),
          assetId: optionalId(assetId, 'Asset'),
        })),
      ),
    }),
    // The ids are plain database numbers, so they are not decoded, and the answer repeats the ids
    // that were sent.
    deleteAllocations: (_, { ids }: { ids: number[] }, { work, caller }) => {
      deleteAllocations(work, caller.user, ids)
      return { ids }
    },
    pushOrderShiftsFromDate: (
      _,
      { orderId, pushDate }: { orderId?: string; pushDate: string },
      { work, caller },
    ) => {
      // The schema type lets the order be left out, so this must come before the id is decoded.
      if (!orderId) throw new Refusal(400, 'Which order?')
      pushShifts(work, caller.user, databaseId(orderId, 'Order'), pushDate)
      return { orderId }
    },
  },
  types: {
    Shift: fields<Shift>({
      workerRole: (shift, _, { work }) => roleOfShift(work, shift),
      workersStatus: ({ id, workersRequired: required }, _, { work }) => {
        // Rows for an asset alone do not count. Two workers, one operator and one asset make 3
        // allocated, which fulfils a shift that requires 3.
        const allocated = staffOf(work, id).filter(({ userId }) => userId !== null).length
        return { required, allocated, status: fulfilment(allocated, required) }
      },
      assetsStatus: (shift, _, { work }) => {
        const allocated = staffOf(work, shift.id).filter(({ assetId }) => assetId !== null).length
        // A role that requires skills has no asset status until an asset is allocated after all.
        // No number of assets is required anywhere here, so one is enough for FULFILL.
        if (!allocated && roleOfShift(work, shift).requires === 'SKILLS') return null
        return { allocated, status: allocated ? 'FULFILL' : 'NONE' }
      },
      allocations: ({ id }, page: Page, { work }) => connection(staffOf(work, id), page),
    }),
    ShiftNode: fields<Shift>({
      workerRole: (shift, _, { work }) => roleOfShift(work, shift),
      // Depends on the caller: the same shift can be requested for one user and not for another.
      isRequested: ({ id }, _, { work, caller }) => hasRequested(work, caller.user, id),
    }),
    // Here the app takes plain numbers for ids.
    WorkerAllocation: { id, worker },
    AssetAllocation: { id, asset },
    OperatorAllocation: { id, worker, asset },
    PlanningWorkerAllocation: { worker: judgedWorker },
    PlanningAssetAllocation: { asset: judgedAsset },
    PlanningOperatorAllocation: { worker: judgedWorker, asset: judgedAsset },
    OverlappingLeaveRequestSignal: fields<Signal>({ leaveRequest: ({ leave }) => leave }),
    MissingSkillSignal: fields<Signal>({ skill: ({ name }) => ({ name }) }),
    ...Object.fromEntries(
      ['Client', 'Project'].flatMap((place) =>
        ['Missing', 'Expired'].flatMap((state) => [
          [`${state}${place}InductionSignal`, fields<Signal>({ induction: ({ name }) => ({ name }) })],
          [`${state}${place}CompetencySignal`, fields<Signal>({ competency: ({ name }) => ({ name }) })],
        ]),
      ),
    ),
  },
  kinds: {
    // A row with only a user becomes `WorkerAllocation` here and `PlanningWorkerAllocation` below,
    // where the worker comes with signals.
    ShiftAllocation: (allocation: Allocation) => `${resourceKind(allocation)}Allocation`,
    PlanningResourceAllocation: (allocation: Allocation) => `Planning${resourceKind(allocation)}Allocation`,
    // The signal's `kind` is itself the type name. Those with own resolvers are listed under
    // `types`, including the eight names the loop builds, such as
    // `ExpiredProjectCompetencySignal`.
    AllocationSignal: ({ kind }: Signal) => kind,
  },
}
