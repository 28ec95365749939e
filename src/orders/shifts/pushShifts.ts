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
import { isoDatePart } from '#/util/dates'

interface Push {
  /** The order's global id. */
  id: string
  /** Its database id. */
  dbId: number
  pushDate: string
}

/** Also for the screen, which follows the cache. */
const readShifts = async (orderDbId: number): Promise<readonly OrderShiftFragment[]> =>
  (await readAnew(getOrderShifts, { orderDbId })).shifts ?? []

const describe = ({ startAt, endAt, workerRole, description }: OrderShiftFragment, days = 0) =>
  JSON.stringify([
    ...[startAt, endAt].map((time) => DateTime.fromISO(time).plus({ days }).toISO()),
    workerRole?.workerRoleId,
    description,
  ])

/** Done twice, it would move the work by two days. */
export const pushWrite: Write<Push, MutationResult<PushOrderShiftsMutation>> = {
  name: 'pushedShifts',
  before: ({ dbId }) => readShifts(dbId),
  send: ({ id, pushDate }, sending) =>
    runMutation(pushOrderShifts, { variables: { orderId: id, pushDate }, sending }),
  /** The server copies each shift of the day to the next one. */
  async find({ dbId, pushDate }, first) {
    const before = (first.before ?? []) as readonly OrderShiftFragment[]
    const added = (await readShifts(dbId))
      .filter(({ id }) => !before.some((shift) => shift.id === id))
      .map((shift) => describe(shift))
    const pushed = before.filter(({ startAt }) => isoDatePart(startAt) === pushDate)
    const isCopied = (shift: OrderShiftFragment) => {
      const place = added.indexOf(describe(shift, 1))
      return place >= 0 && added.splice(place, 1)
    }
    return pushed.length > 0 && pushed.every(isCopied) ? { success: true } : undefined
  },
}

/** Moves an order's work from today on by a day; true when the server has done it. */
export async function pushShifts({ id, dbId }: Omit<Push, 'pushDate'>): Promise<boolean> {
  const pushDate = DateTime.now().toISODate()
  const sending = { draft: `${id} ${pushDate}`, isQuiet: true, findsOut: true }
  const { success, error } = await sendOnce(pushWrite, { id, dbId, pushDate }, sending)
  if (!success) console.error('[gt]: The shifts could not be pushed:', error)
  else
    await readShifts(dbId).catch((cause: unknown) =>
      console.error('[gt]: Unable to load the shifts again:', cause),
    )
  return success
}
