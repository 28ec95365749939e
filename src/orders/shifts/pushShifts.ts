import { DateTime } from 'luxon'
import {
  getOrderShifts,
  type OrderShiftFragment,
  pushOrderShifts,
  type PushOrderShiftsMutation,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/sendOnce'
import { isSame } from '#/state/edits'
import { isoDatePart } from '#/util/dates'
import { pairUp } from '#/util/pairUp'

interface Push {
  /** The order's global id. */
  id: string
  /** Its database id. */
  dbId: number
  pushDate: string
  /** What the planner has seen when they said so. */
  shown?: readonly OrderShiftFragment[]
}

export type PushOutcome = 'done' | 'failed' | 'changed'
/** Somebody else has changed the plan, perhaps by the same push. */
const CHANGED = 'The shifts have changed meanwhile'

/** Also for the screen, which follows the cache. */
const readShifts = async (orderDbId: number): Promise<readonly OrderShiftFragment[]> =>
  (await readAnew(getOrderShifts, { orderDbId })).shifts ?? []

const describe = ({ startAt, endAt, workerRole, description }: OrderShiftFragment, days = 0) =>
  JSON.stringify([
    ...[startAt, endAt].map((time) => DateTime.fromISO(time).plus({ days }).toISO()),
    workerRole?.workerRoleId,
    description,
  ])

const planOf = (shifts: readonly OrderShiftFragment[]) =>
  shifts.map(({ id, startAt, endAt }) => `${id} ${startAt} ${endAt}`).sort()

/** Done twice, it would move the work by two days. */
export const pushWrite: Write<Push, MutationResult<PushOrderShiftsMutation>, Omit<Push, 'shown'>> = {
  name: 'pushedShifts',
  essence: ({ id, dbId, pushDate }) => ({ id, dbId, pushDate }),
  before: ({ dbId }) => readShifts(dbId),
  async send({ id, pushDate, shown }, sending, { before }) {
    if (shown && !isSame(planOf(shown), planOf(before as typeof shown)))
      return { success: false, error: CHANGED }
    return runMutation(pushOrderShifts, { variables: { orderId: id, pushDate }, sending })
  },
  /** The server copies each shift of the day to the next one. */
  async find({ dbId, pushDate }, first) {
    const before = (first.before ?? []) as readonly OrderShiftFragment[]
    const added = (await readShifts(dbId))
      .filter(({ id }) => !before.some((shift) => shift.id === id))
      .map((shift) => describe(shift))
    const pushed = before.filter(({ startAt }) => isoDatePart(startAt) === pushDate)
    const copies = pairUp(pushed, added, (shift, copy) => copy === describe(shift, 1))
    return pushed.length > 0 && !copies.includes(undefined) ? { success: true } : undefined
  },
}

/** Moves an order's work from today on by a day, if it still is the work that was shown. */
export async function pushShifts(order: Omit<Push, 'pushDate'>): Promise<PushOutcome> {
  const pushDate = DateTime.now().toISODate()
  const sending = { draft: `${order.id} ${pushDate}`, isQuiet: true, findsOut: true }
  const { success, error } = await sendOnce(pushWrite, { ...order, pushDate }, sending)
  if (error === CHANGED) return 'changed'
  if (!success) {
    console.error('[gt]: The shifts could not be pushed:', error)
    return 'failed'
  }
  await readShifts(order.dbId).catch((cause: unknown) =>
    console.error('[gt]: Unable to load the shifts again:', cause),
  )
  return 'done'
}
