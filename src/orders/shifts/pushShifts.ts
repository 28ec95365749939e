import { DateTime } from 'luxon'
import { getOrderShifts, pushOrderShifts, type OrderShiftFragment } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { AppStore } from '#/state/stores/AppStore'
import { isoDatePart } from '#/util/dates'
import { sessionVar } from '#/util/sessionVar'

type Shifts = readonly Pick<OrderShiftFragment, 'id' | 'startAt'>[]

/** The shifts before a push of which nobody knows whether the server has done it, by order and day. */
const before = sessionVar(() => new Map<string, Shifts>())

/** The server copies each shift of the day to the next one. */
function arePushed(known: Shifts, now: Shifts, day: string): boolean {
  const next = DateTime.fromISO(day).plus({ days: 1 }).toISODate()
  const ids = new Set(known.map(({ id }) => id))
  const copies = now.filter(({ id, startAt }) => !ids.has(id) && isoDatePart(startAt) === next)
  return (
    copies.length > 0 && copies.length >= known.filter(({ startAt }) => isoDatePart(startAt) === day).length
  )
}

interface OrderToPush {
  /** Its global id. */
  id: string
  /** Its database id. */
  dbId: number
  shifts: Shifts
}

/**
 * Moves an order's work from today on by a day; true when the server has done it. Done twice, it would move by two days:
 * after a lost answer the shifts themselves tell.
 */
export async function pushShifts({ id, dbId, shifts }: OrderToPush): Promise<boolean> {
  const pushDate = DateTime.now().toISODate()
  const name = `${id} ${pushDate}`
  const unsure = before().get(name)
  const known = unsure ?? shifts
  before().set(name, known)

  const hasArrived = async () => {
    const now = await readShifts(dbId)
    before().delete(name)
    return arePushed(known, now, pushDate)
  }
  try {
    if (unsure && (await hasArrived())) return true
    before().set(name, known)
    const { success, error } = await runMutation(pushOrderShifts, { variables: { orderId: id, pushDate } })
    if (!success) {
      console.error('[gt]: The shifts could not be pushed:', error)
      return await hasArrived()
    }
  } catch (error) {
    console.error('[gt]: Unable to tell whether the shifts were pushed:', error)
    return false
  }
  before().delete(name)
  await readShifts(dbId).catch((error: unknown) =>
    console.error('[gt]: Unable to load the shifts again:', error),
  )
  return true
}

/** Also for the screen, which follows the cache. */
async function readShifts(orderDbId: number): Promise<Shifts> {
  const answer = await AppStore.graphClient?.query({
    query: getOrderShifts,
    variables: { orderDbId },
    fetchPolicy: 'network-only',
  })
  if (!answer?.data?.shifts) throw answer?.error ?? new Error('No shifts')
  return answer.data.shifts
}
