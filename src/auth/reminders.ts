export type ReminderKind = 'checkIn' | 'checkOut' | 'formRequired'

type Cancel = (kind: ReminderKind) => Promise<void>

let cancel: Cancel = async () => undefined

/** The reminders of allocations say here how one kind of them is cancelled. */
export function cancelRemindersWith(cancelReminders: Cancel): void {
  cancel = cancelReminders
}

export const cancelReminders: Cancel = (kind) => cancel(kind)
