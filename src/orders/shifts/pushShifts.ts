import { DateTime } from 'luxon'
import { decideAsShown } from '#/data/writing/asShown'
import {
  getOrderShifts,
  type OrderShiftFragment,
  pushOrderShifts,
  type PushOrderShiftsMutation,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { isoDatePart } from '#/util/dates'
import { pairUp } from '#/util/pairUp'

interface Push {
  /** The order's global id. */
  id: string
  /** Its database id. */
  dbId: number
  pushDate: string
  /** What the planner has seen when they said so. */
  shown: readonly OrderShiftFragment[]
}

/** "crossed": it is done, and somebody else has pushed or added shifts at the same moment. */
export type PushOutcome = 'done' | 'failed' | 'changed' | 'crossed'
type Shifts = readonly OrderShiftFragment[]

/** Also for the screen, which follows the cache. */
const readShifts = async (orderDbId: number): Promise<Shifts> =>
  (await readAnew(getOrderShifts, { orderDbId })).shifts ?? []

const describe = ({ startAt, endAt, workerRole, description }: OrderShiftFragment, days = 0) =>
  JSON.stringify([
    ...[startAt, endAt].map((time) => DateTime.fromISO(time).plus({ days }).toISO()),
    workerRole?.workerRoleId,
    description,
  ])

const planOf = (shifts: Shifts) => shifts.map(({ id, startAt, endAt }) => `${id} ${startAt} ${endAt}`).sort()

const shiftsOn = (date: string, shifts: Shifts) =>
  shifts.filter(({ startAt }) => isoDatePart(startAt) === date)

/** The server copies each shift of the day to the next one, and moves the later ones out by a day. */
function isPushed(before: Shifts = [], now: Shifts, pushDate: string): boolean {
  const pushed = shiftsOn(pushDate, before)
  const added = now
    .filter(({ id }) => !before.some((shift) => shift.id === id))
    .map((shift) => describe(shift))
  const copies = pairUp(pushed, added, (shift, copy) => copy === describe(shift, 1))
  const later = before.filter(({ startAt }) => isoDatePart(startAt) > pushDate)
  const hasMoved = (shift: OrderShiftFragment) =>
    now.some((one) => one.id === shift.id && describe(one) === describe(shift, 1))
  return (
    pushed.length > 0 &&
    !copies.includes(undefined) &&
    (later.length === 0 || later.some((one) => hasMoved(one)))
  )
}

type PushResult = MutationResult<PushOrderShiftsMutation>

/** Done twice, it would move the work by two days. */
export const pushWrite: Write<Push, PushResult, Omit<Push, 'shown'>> = {
  name: 'pushedShifts',
  essence: ({ id, dbId, pushDate }) => ({ id, dbId, pushDate }),
  before: ({ dbId }) => readShifts(dbId),
  async send({ id, dbId, pushDate, shown }, sending, { before }) {
    let now: Shifts = []
    const result = await decideAsShown<Shifts, PushResult>({
      name: 'pushedShifts',
      shown: planOf(shown),
      read: async () => (now = await readShifts(dbId)),
      show: planOf,
      send: () => runMutation(pushOrderShifts, { variables: { orderId: id, pushDate }, sending }),
    })
    // An earlier try may have changed the plan.
    return 'isChanged' in result && isPushed(before as Shifts, now, pushDate) ? { success: true } : result
  },
  find: async ({ dbId, pushDate }, { before }) =>
    isPushed(before as Shifts, await readShifts(dbId), pushDate) ? { success: true } : undefined,
}

/** Moves an order's work from today on by a day, if it still is the work that was shown. */
export async function pushShifts(order: Omit<Push, 'pushDate'>): Promise<PushOutcome> {
  const pushDate = DateTime.now().toISODate()
  const sending = { draft: `${order.id} ${pushDate}`, isQuiet: true }
  const result = await sendOnce(pushWrite, { ...order, pushDate }, sending)
  if ('isChanged' in result) return 'changed'
  if (!result.success) {
    console.error('[gt]: The shifts could not be pushed:', result.error)
    return 'failed'
  }
  const now = await readShifts(order.dbId).catch((cause: unknown) => {
    console.error('[gt]: Unable to load the shifts again:', cause)
    return order.shown
  })
  const added = now.filter(({ id }) => !order.shown.some((shift) => shift.id === id))
  return added.length > shiftsOn(pushDate, order.shown).length ? 'crossed' : 'done'
}
