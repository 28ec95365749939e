import { OfflineStore } from '#/offline/OfflineStore'
import { Refused } from '#/offline/queue/outcome'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { earliestServerTime } from '#/util/serverTime'
import { errorText } from '#/util/errorText'
import { sessionVar } from '#/util/sessionVar'
import { NOT_SENT } from './clients/ApiResult'
import type { FetchOptions, Once } from './clients/ApiClient'
import { reportApiError } from './clients/reportApiError'
import { takesWriteKeys } from './endpoints/endpoints'
import { isRefused } from './queryapi/offline/outcome'
import { tries, type Try } from './tries'
import type { WriteName } from './writeNames'

/** Of the query and command APIs, or of `runMutation`. */
interface Answer {
  success: boolean
  status?: number
  error?: unknown
  body?: unknown
  /** The server has not said what became of it. */
  isUnanswered?: boolean
}

/** For records that no question finds again: an e-mail, or one without a trace of who made it and when. */
export const nobodyCanTell = 'nobody can tell'

export interface FirstTry {
  /** The second, by the servers' clock, before which no server can have taken it. */
  since: number
  /** What `before` has found. */
  before?: unknown
  /** Of a correction: the answer that found what it corrects. */
  arrived?: unknown
}

/** One kind of record that people make, and how it is known again when the answer to it was lost. */
export interface Write<Content, Result extends Answer, Essence = Content> {
  name: WriteName
  send(content: Content, options: Once, first: FirstTry): Promise<Result>
  /**
   * What an earlier try has left at the server, as the answer that was lost. Only what is surely the same counts: made by
   * this user, not before the first try, with all that was sent. Somebody's equal work taken for it is work lost; a second
   * record can be seen and deleted. Fails when nobody can tell at the moment.
   */
  find: ((sent: Essence, first: FirstTry) => Promise<Result | undefined>) | typeof nobodyCanTell
  /**
   * Whether these records don't tell who made them. One that is found at once is the user's own; of one that comes to light
   * with a later try only they can say whether it is.
   */
  isAnonymous?(sent: Essence): boolean
  /** Asked before the first try, where the records don't tell when they were made: what tells the older ones. */
  before?(content: Content): Promise<unknown> | undefined
  /**
   * Gives the record that has arrived what was corrected since; done again, it comes to the same. Where no API can, the user
   * says what shall be.
   */
  correct?(arrived: Result, content: Content, options: Once): Promise<Result>
  /**
   * What makes it the same record, and all that is kept of a try: without the place of the phone, the ink of a signature and
   * the contents of files. The content itself, when not told.
   */
  essence?(content: Content): Essence
}

export interface Sending<Result = never> extends Pick<FetchOptions, 'exponentialBackOff'> {
  /** What it is made of: a form on the screen, a stored draft or a change in the queue, by an id that never repeats. */
  draft: string
  /** The draft lies on the device: another one that says the same is another record. */
  isStored?: boolean
  /** Somebody else tells the user of a failure. */
  isQuiet?: boolean
  /**
   * The name of the first try, for who learns of a success only when the caller has noted it: an app that is closed in
   * between sends it again.
   */
  firstName?: string
  /**
   * Notes on the device that the server has it, or takes the draft from there. An app that is closed before that is done asks
   * for it again.
   */
  note?(answer: Result & { success: true }): Promise<unknown>
  /** What became of a lost answer is found out at once, while the user waits. */
  findsOut?: boolean
  /** A try of which only the caller knows: it was noted as answered here, but not by the caller. */
  earlier?: Pick<Try, 'id' | 'since'> & Partial<Try>
}

/** Who has waited this long finds out with the next tap. */
const PATIENCE_MS = 10_000

interface Running {
  text: string
  result: Promise<unknown>
  /** For who corrects it before it is through. */
  latest?: Try
}
const running = sessionVar(() => new Map<string, Running>())

/** The drafts of the records that have been answered: an equal one, made within the same seconds, is not what is looked for. */
const answered = sessionVar(() => new Map<string, string>())
/** The first id in an answer is the record's own. */
const recordIn = (write: WriteName, { body }: Answer) => {
  const id = /"id":(\d+)/.exec(JSON.stringify(body ?? null))
  return id && `${write} ${id[1]}`
}

const isOpen = (result: Answer) => !result.success && (result.isUnanswered ?? !isRefused(result as never))
const firstOf = ({ since, before, arrived }: Try): FirstTry => ({
  since: Math.floor(since / 1000) * 1000,
  before,
  arrived,
})

/**
 * Sends what somebody has made so that the server has it once: however often they tap, whatever they correct after a lost
 * answer, also when the app was started anew in between.
 */
export function sendOnce<Content, Result extends Answer, Essence = Content>(
  write: Write<Content, Result, Essence>,
  content: Content,
  sending: Sending<Result>,
): Promise<Result> {
  const key = `${write.name} ${sending.draft}`
  const text = JSON.stringify(write.essence?.(content) ?? content)
  const all = running()
  const earlier = all.get(key)
  if (earlier?.text === text) return earlier.result as Promise<Result>
  // What was corrected meanwhile follows what is on its way.
  if (earlier) {
    const end = earlier.result.catch(() => undefined)
    return inThisSession()(end).then(() =>
      sendOnce(write, content, { ...sending, earlier: earlier.latest ?? sending.earlier }),
    )
  }
  const run = { text } as Running
  const begun = performance.now()
  const isPatient = () =>
    sending.findsOut && !OfflineStore.isOffline && performance.now() - begun < PATIENCE_MS
  const result = send(write, content, sending, run)
    .then((first) => (isOpen(first) && isPatient() ? send(write, content, sending, run, true) : first))
    .then((last) => {
      const record = last.success && recordIn(write.name, last)
      if (record) answered().set(record, sending.draft)
      return last
    })
    .catch((error: unknown) => {
      if (!(error instanceof NobodyTells)) throw error
      const { cause } = error
      if (!sending.isQuiet) void reportApiError({ error: cause })
      return { success: false, status: 503, error: errorText(cause), body: null, isUnanswered: true } as never
    })
    .finally(() => all.delete(key))
  all.set(key, Object.assign(run, { result }))
  return result
}

async function send<Content, Result extends Answer, Essence>(
  write: Write<Content, Result, Essence>,
  content: Content,
  { draft, isStored, isQuiet, exponentialBackOff, earlier: told, firstName, note }: Sending<Result>,
  run: Running,
  isAtOnce = false,
): Promise<Result> {
  const here = inThisSession()
  const keep: typeof tries.keep = (one, other) => {
    run.latest = one
    return tries.keep(one, other)
  }
  const settle = async (one: Try, result: Result) => {
    if (result.success) await here(Promise.resolve(note?.(result as Result & { success: true })))
    await here(tries.forget(one))
  }
  const options = (id: string) => ({ idempotencyKey: id, isQuiet, exponentialBackOff }) as Once
  const essence = write.essence?.(content) ?? content
  const text = JSON.stringify(essence)
  const saysTheSame = (one: Try) => JSON.stringify(one.content) === text
  const now = earliestServerTime()
  const earlier =
    (await here(tries.find(write.name, draft, isStored ? undefined : essence))) ??
    (told && { content: essence, ...told, write: write.name, draft })
  run.latest = earlier
  const isSame = !!earlier && saysTheSame(earlier)

  /** What is there by now is somebody else's. */
  let isDenied = false
  const isKnownByName = isSame && takesWriteKeys && !earlier.isPart && !earlier.arrived
  if (earlier && write.find !== nobodyCanTell && !isKnownByName) {
    const { find } = write
    const equal = await here(ask(() => find(earlier.content as Essence, firstOf(earlier))))
    const owner = equal && answered().get(recordIn(write.name, equal) ?? '')
    const isOthers = owner !== undefined && owner !== draft
    const isUnsure =
      equal && !isAtOnce && write.isAnonymous?.(earlier.content as Essence) && (isSame || write.correct)
    isDenied = !!isUnsure && !(await here(isOwn()))
    const found = isOthers || isDenied ? undefined : equal
    if (found && isSame) {
      await here(settle(earlier, found))
      return found
    }
    const arrived = found ?? (earlier.arrived as Result | undefined)
    if (arrived) {
      const correction = { ...earlier, id: crypto.randomUUID(), draft, content: essence, arrived }
      const corrected = giveCorrections(write, content, options(correction.id), {
        earlier,
        correction,
        keep,
        settle,
      })
      const result = await here(corrected)
      if (result) return result
    }
  }
  const newName = (!earlier && firstName) || crypto.randomUUID()
  const id = isSame && !earlier.isPart ? earlier.id : newName
  const { since, before } =
    isSame && !isDenied ? earlier : { since: now, before: await here(ask(() => write.before?.(content))) }
  const attempt: Try = { id, since, before, write: write.name, draft, content: essence }
  await here(keep(attempt, earlier))
  const result = await here(write.send(content, options(id), firstOf(attempt)))
  const neverLeft = result.status === NOT_SENT && !isSame
  if (neverLeft || !isOpen(result)) await here(settle(attempt, result))
  return result
}

const isOwn = () =>
  DialogStore.open({
    title: 'sendOnce.equal.title',
    body: 'sendOnce.equal.body',
    OKButton: 'sendOnce.equal.isMine',
    CancelButton: 'sendOnce.arrived.sendAnother',
    hasCancel: true,
    keepOpen: true,
  })

interface Correction<Result> {
  earlier: Try
  correction: Try & { arrived: Result }
  keep: typeof tries.keep
  settle(one: Try, result: Result): Promise<void>
}

/** Nothing when the corrected one shall stand beside the one that has arrived. */
async function giveCorrections<Content, Result extends Answer>(
  { correct }: Pick<Write<Content, Result, never>, 'correct'>,
  content: Content,
  options: Once,
  { earlier, correction, keep, settle }: Correction<Result>,
): Promise<Result | undefined> {
  const { arrived } = correction
  if (correct) {
    // The answer to this can be lost as well: then the record says the one or the other.
    await keep(correction, earlier)
    const result = await correct(arrived, content, options)
    if (result.success) await settle(correction, result)
    else if (!isOpen(result)) await keep(earlier, correction)
    return result
  }
  if (options.isQuiet) return undefined
  const isAnother = await DialogStore.open({
    title: 'sendOnce.arrived.title',
    body: 'sendOnce.arrived.body',
    OKButton: 'sendOnce.arrived.sendAnother',
    CancelButton: 'sendOnce.arrived.leave',
    hasCancel: true,
    keepOpen: true,
  })
  if (isAnother) return undefined
  await settle(earlier, arrived)
  return arrived
}

/** Without an answer to a question nothing is sent. A server that can't answer it at all is none that could tell. */
async function ask<Found>(question: () => Promise<Found> | undefined): Promise<Found | undefined> {
  try {
    return await question()
  } catch (error) {
    if (!(error instanceof Refused)) throw new NobodyTells(undefined, { cause: error })
    console.error('[gt]: The server refuses to be asked whether a write has arrived:', error)
    return undefined
  }
}

class NobodyTells extends Error {}
