/** A confirmed shift that the worker is still to check into. */
export interface CheckInReminder {
  /** The allocation's database id. */
  allocationId: number
  /** The shift's start, as wall-clock time. */
  allocationDate: string
  title: string
  type: 'checkIn'
  body: string
}

let schedule: (reminder: CheckInReminder) => unknown = () => undefined

/** The reminders join here: told each shift whenever the server names it, they schedule it once. */
export function onCheckInReminder(listener: typeof schedule): void {
  schedule = listener
}

export const remindOfCheckIn = (reminder: CheckInReminder): unknown => schedule(reminder)
