import { storageService } from '#/offline/storageService'
import { inThisSession } from '#/state/session'
import { earliestServerTime, serverNow } from '#/util/serverTime'
import { sessionVar } from '#/util/sessionVar'
import type { WriteName } from './writeNames'

export type RecordId = number | string

/** A write that went out, and of which nobody knows yet whether the server has it. */
export interface Try {
  /** Its name to servers that carry out one name once. */
  id: string
  /** It went out together with others: the server knows a name for all of them only. */
  isPart?: boolean
  /** The kind of write, and what it came from: a form on the screen, a draft or a change in the queue. */
  write: string
  draft: string
  /** The earliest moment by the servers' clock at which the server may have taken it. */
  since: number
  before?: unknown
  content: unknown
  /** An earlier version of it that is there, and of which this is the correction. */
  arrived?: unknown
  /** What it has become: it was answered, and stays for those that say the same. */
  record?: RecordId | readonly RecordId[]
}

const KEY = 'unanswered_writes'
/** Nobody sends it again after this time. */
const KEPT_MS = 30 * 24 * 3_600_000

/** A form that is filled in anew after this time is another one, though it says the same. */
const ANEW_MS = 3_600_000

const isOf = (one: Try, other: Try | undefined) => one.write === other?.write && one.draft === other.draft
const without = (stored: unknown, ...others: (Try | undefined)[]) =>
  Array.isArray(stored)
    ? (stored as Try[]).filter(
        (one) => one.since > serverNow() - KEPT_MS && !others.some((other) => isOf(one, other)),
      )
    : []

/** All of them, until the device has them. A full one has none, and keeps nobody from sending. */
const unkept = sessionVar<readonly Try[] | undefined>(undefined)

async function change(how: (stored: unknown) => readonly Try[]): Promise<void> {
  const here = inThisSession()
  const next = (stored: unknown) => {
    here()
    return unkept(how(unkept() ?? stored))
  }
  let latest: unknown
  try {
    await here(storageService.changeItem(KEY, (stored) => (latest = next(stored))))
    if (unkept() === latest) unkept(undefined)
  } catch (error) {
    console.error('[gt]: Unable to keep what is being sent:', error)
  }
}

/** They outlast a reload, and wait for their worker as all unsent work does. */
export const tries = {
  read: async (): Promise<readonly Try[]> => unkept() ?? storageService.getItem(KEY, []),
  /** How a draft has gone out before. `content`: of a form that is gone with its page, and may have been filled in anew. */
  async find(write: WriteName, draft: string, content?: unknown): Promise<Try | undefined> {
    const known = (await tries.read()).filter((one) => one.write === write && !one.record)
    const text = content && JSON.stringify(content)
    const since = earliestServerTime() - ANEW_MS
    return (
      known.find((one) => one.draft === draft) ??
      known.find((one) => one.since > since && JSON.stringify(one.content) === text)
    )
  },
  /** In place of an earlier one, which may be of another draft. */
  keep: (one: Try, earlier?: Try): Promise<void> =>
    change((stored) => [...without(stored, one, earlier), one]),
  /** `record`: what a draft has become by it. */
  forget: (one: Try, { draft, record }: Pick<Try, 'draft' | 'record'> = one): Promise<void> =>
    change((stored) => {
      const { id, write, since } = one
      const answered = record ? [{ id, write, draft, since, content: null, record }] : []
      return [...without(stored, one), ...answered]
    }),
  /** What a draft has become. */
  recordOf: async (write: WriteName, draft: string) =>
    (await tries.read()).find((one) => one.write === write && one.draft === draft)?.record,
  /** The records that the other drafts of a kind have become. */
  others: async (write: WriteName, draft: string): Promise<RecordId[]> =>
    (await tries.read())
      .filter((one) => one.write === write && one.draft !== draft)
      .flatMap(({ record }) => record ?? []),
}
