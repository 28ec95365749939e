import { AppStore } from './stores/AppStore'

/** A user as one of the servers tells of them; beside a `workerId` the `id` is another one. */
type Person = { id?: unknown; userId?: unknown; workerId?: unknown } | null | undefined

export const isMe = (person: Person): boolean =>
  Number(person?.workerId ?? person?.userId ?? person?.id) === Number(AppStore.user?.user_id)
