import { OfflineStore } from '#/offline/OfflineStore'
import { Refused } from '#/offline/queue/outcome'
import { isTabInUse } from '#/offline/tabInUse'
import { inThisSession, SessionOver } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { earliestServerTime } from '#/util/serverTime'
import { errorText } from '#/util/errorText'
import { sessionVar } from '#/util/sessionVar'
import { tryOrDefault } from '#/util/tryOrDefault'
import { failed, NOT_SENT } from '../clients/ApiResult'
import type { FetchOptions, Once } from '../clients/ApiClient'
import { userWaits } from '../clients/patience'
import { reportApiError } from '../clients/reportApiError'
import { takesWriteKeys } from '../endpoints/endpoints'
import { isRefused } from '../queryapi/offline/outcome'
import { tries, type RecordId, type Try } from './tries'
import { unlessRefused } from './unlessRefused'
import type { WriteName } from './writeNames'

/** Of the query and command APIs, or of `runMutation`. */
export interface Answer {
  success: boolean
  status?: number
  error?: unknown
  body?: unknown
  /** The server has not said what became of it. */
  isUnanswered?: boolean
}

/** For records that no question finds again: an e-mail, or one without a trace of who made it and when. */
export const nobodyCanTell = 'nobody can tell'
/** For records that are corrected as any other change of them. */
export const callerCorrects = 'the caller corrects'

export interface FirstTry {
  /** The second, by the servers' clock, before which no server can have taken it. */
  since: number
  /** What `before` has found. */
  before?: unknown
  /** Of a correction: the answer that found what it corrects. */
  arrived?: unknown
  /** What other drafts have become, by `recordOf`: an equal one of them is not what is looked for. */
  others?: readonly RecordId[]
}

/** One kind of record that people make, and how it is known again when the answer to it was lost. */
export interface Write<Content, Result extends Answer, Essence = Content> {
  name: WriteName
  send(content: Content, options: Once, first: FirstTry): Promise<Result>
  /**
   * What an earlier try has left at the server, as the answer that was lost. Only what is surely the same counts: made by
   * this user, not before the first try, with all that was sent. Somebody's equal work taken for it is work lost; a second
   * record can be seen and deleted. Of several it is the oldest: the younger ones may be of later drafts. Fails when nobody
   * can tell at the moment.
   */
  find: ((sent: Essence, first: FirstTry) => Promise<Result | undefined>) | typeof nobodyCanTell
  /** The record's id in the answer, or those of all its records, where people make two that say the same. */
  recordOf?(answer: Result): Try['record']
  /**
   * Whether these records don't tell who made them. One that is found at once is the user's own; of one that comes to light
   * with a later try only they can say whether it is. Gives the question where the usual one doesn't tell enough.
   */
  isAnonymous?(sent: Essence, found: Result): boolean | string
  /** Asked before the first try, where the records don't tell when they were made: what tells the older ones. */
  before?(content: Content): Promise<unknown> | undefined
  /**
   * Gives the record that has arrived what was corrected since; done again, it comes to the same. Where no API can, the user
   * says what shall be.
   */
  correct?: ((arrived: Result, content: Content, options: Once) => Promise<Result>) | typeof callerCorrects
  /** Somebody has deleted it since: then there is nothing left to correct, and it is made anew. */
  isGone?(arrived: Result): Promise<boolean>
  /** Its draft is gone on with afterwards, by then perhaps in another tab. */
  isOfOpenDraft?: true
  /**
   * What makes it the same record, and all that is kept of a try: without the place of the phone, the ink of a signature and
   * the contents of files. The content itself, when not told.
   */
  essence?(content: Content): Essence
}

export interface Sending<Result = never> extends Pick<FetchOptions, 'exponentialBackOff' | 'isQuiet'> {
  /** What it is made of: a form on the screen, a stored draft or a change in the queue, by an id that never repeats. */
  draft: string
  /** The draft lies on the device: another one that says the same is another record. */
  isStored?: boolean
  /**
   * Its name to the server, for who learns of a success only when the caller has noted it: an app that is closed in between
   * sends it again.
   */
  name?: string
  /** It may have gone out before, under its name and not earlier than this, though nothing is known of that here. */
  sentSince?: number
  /**
   * Notes on the device that the server has it, or takes the draft from there. An app that is closed before that is done asks
   * for it again.
   */
  note?(answer: Result & { success: true }): Promise<unknown>
  /** A change of a record, at which its caller looks before it goes out again: others may have gone on since. */
  looksFirst?: boolean
}

interface Running {
  text: string
  result: Promise<unknown>
  /** For who corrects it before it is through. */
  latest?: Try
}
/** By write and draft. */
const running = sessionVar(() => new Map<string, Running>())

const neverLeft = ({ status }: Answer) => status === NOT_SENT
/** It may have arrived. */
export const isOpen = (result: Answer): boolean =>
  !result.success && !neverLeft(result) && (result.isUnanswered ?? !isRefused(result as never))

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
  const run = { text } as Running
  const result = bringThere(write, content, sending, run, earlier).finally(() => {
    if (all.get(key) === run) all.delete(key)
  })
  all.set(key, Object.assign(run, { result }))
  return result
}

async function bringThere<Content, Result extends Answer, Essence>(
  write: Write<Content, Result, Essence>,
  content: Content,
  sending: Sending<Result>,
  run: Running,
  earlier: Running | undefined,
): Promise<Result> {
  const here = inThisSession()
  // What was corrected meanwhile follows what is on its way.
  if (earlier) await here(earlier.result.catch(() => undefined))
  run.latest = earlier?.latest
  const isAwaited = userWaits()
  // While its user waits, what became of a lost answer is found out at once. The queue comes back to it by itself.
  const canTell = takesWriteKeys || write.find !== nobodyCanTell
  const findsOut = canTell && !sending.name && !sending.looksFirst && !OfflineStore.isOffline
  try {
    const answer = await here(send(write, content, sending, run, findsOut ? 'first' : 'only'))
    if (!findsOut || !isOpen(answer)) return answer
    if (isAwaited()) {
      const told = await here(send(write, content, sending, run, 'follow-up'))
      // Who can't ask knows as little as before.
      return neverLeft(told) ? answer : told
    }
    if (!sending.isQuiet) void reportApiError({ error: answer.error, message: answer.error })
    return answer
  } catch (error) {
    if (!(error instanceof NobodyTells)) throw error
    const { cause } = error
    if (!sending.isQuiet) void reportApiError({ error: cause })
    return { ...failed(503, errorText(cause)), isUnanswered: true } as never
  }
}

async function send<Content, Result extends Answer, Essence>(
  write: Write<Content, Result, Essence>,
  content: Content,
  { draft, isStored, isQuiet, exponentialBackOff, name, sentSince, note }: Sending<Result>,
  run: Running,
  turn: 'only' | 'first' | 'follow-up',
): Promise<Result> {
  const here = inThisSession()
  const { find, correct } = write
  const now = earliestServerTime()
  const essence = write.essence?.(content) ?? content
  const isReported = turn === 'first' ? (answer: Answer) => !isOpen(answer) : undefined
  const options = (id: string) => ({ idempotencyKey: id, isQuiet, exponentialBackOff, isReported }) as Once
  let others = await here(tries.others(write.name, draft))
  const firstOf = ({ since, before, arrived }: Try): FirstTry => ({
    since: Math.floor(since / 1000) * 1000,
    before,
    arrived,
    others,
  })
  const keep = (one: Try, instead: Try | undefined) => {
    run.latest = one
    return here(tries.keep(one, instead))
  }
  const settle = async (one: Try, answer: Result) => {
    // The tab that goes on with the draft finds by the try what has arrived.
    if (write.isOfOpenDraft && !isTabInUse()) return answer
    try {
      if (answer.success) await here(Promise.resolve(note?.(answer as Result & { success: true })))
    } catch (error) {
      if (error instanceof SessionOver) throw error
      // Such as a full device. The server has it all the same, and the try tells so whoever sends the draft again.
      console.error('[gt]: Unable to note what the server has taken:', error)
      return answer
    }
    // Of a correction not every server names the record again.
    const [record] = [answer, one.arrived as Result].map((told) => recordIn(write, told)).filter(Boolean)
    await here(tries.forget(one, { draft, record: answer.success ? record : undefined }))
    return answer
  }

  const told = sentSince === undefined ? undefined : { id: name!, since: sentSince, content: essence }
  const earlier =
    (await here(tries.find(write.name, draft, isStored ? undefined : essence))) ??
    run.latest ??
    (told && { ...told, write: write.name, draft })
  run.latest = earlier
  const isSame = JSON.stringify(earlier?.content) === run.text
  const isKnownByName = isSame && takesWriteKeys && !earlier!.isPart && !earlier!.arrived
  /** The earlier try, unless what is there by now is somebody else's. */
  let known = isSame ? earlier : undefined
  // Ahead of the look for an earlier try: what arrives in between is none of the older ones.
  const before = isKnownByName ? earlier!.before : await here(ask(() => write.before?.(content)))
  if (earlier && find !== nobodyCanTell && !isKnownByName) {
    const sent = earlier.content as Essence
    const look = async (): Promise<Result | undefined> => {
      const found = await here(ask(() => find(sent, firstOf(earlier)), write.name))
      const known = others
      others = await here(tries.others(write.name, draft))
      const news = others.filter((id) => !known.includes(id))
      // Another draft has heard meanwhile that this is what it has become.
      return found && [recordIn(write, found)].flat().some((id) => news.includes(id!)) ? look() : found
    }
    let there = await here(look())
    const doubt = there && turn !== 'follow-up' && (isSame || correct) && write.isAnonymous?.(sent, there)
    if (doubt && !(await here(isOwn(doubt)))) there = known = undefined
    if (there && isSame) return here(settle(earlier, there))
    let arrived = there ?? (earlier.arrived as Result | undefined)
    if (arrived && !there && (await here(ask(() => write.isGone?.(arrived!))))) arrived = known = undefined
    if (arrived && correct) {
      if (correct === callerCorrects) return here(settle(earlier, arrived))
      // The answer to this can be lost as well: then the record says the one or the other.
      const correction = { ...earlier, id: crypto.randomUUID(), draft, content: essence, arrived }
      await here(keep(correction, earlier))
      const result = await here(correct(arrived, content, options(correction.id)))
      if (!result.success && !isOpen(result)) await here(keep(earlier, correction))
      return result.success ? here(settle(correction, result)) : result
    }
    if (arrived && !isQuiet && !(await here(isAnother()))) return here(settle(earlier, arrived))
  }

  const attempt: Try = {
    id: known && !known.isPart ? known.id : (!earlier && name) || crypto.randomUUID(),
    since: known?.since ?? now,
    before,
    write: write.name,
    draft,
    content: essence,
  }
  await here(keep(attempt, earlier))
  const result = whenTold(write, await here(write.send(content, options(attempt.id), firstOf(attempt))))
  if (neverLeft(result)) {
    // There is nothing to look for, but what an earlier try may have left.
    await here(earlier ? keep(earlier, attempt) : tries.forget(attempt))
    run.latest = earlier
    return result
  }
  return isOpen(result) ? result : here(settle(attempt, result))
}

type Naming<Result extends Answer> = Pick<Write<never, Result>, 'recordOf'>

/** The record that an answer names, if it names any. */
function recordIn<Result extends Answer>({ recordOf }: Naming<Result>, answer: Result): Try['record'] {
  const record = tryOrDefault(() => recordOf?.(answer), undefined)
  const records = [record].flat()
  return records.length > 0 && records.every(Boolean) ? record : undefined
}

/** A success that doesn't name the record is as good as no answer: it has to be looked for. */
function whenTold<Result extends Answer>(write: Naming<Result>, answer: Result): Result {
  if (!answer.success || !write.recordOf || recordIn(write, answer)) return answer
  return { ...failed(500, new Error('The answer names no record')), isUnanswered: true } as never
}

const isOwn = (doubt: true | string) =>
  DialogStore.open({
    title: 'sendOnce.equal.title',
    ...(doubt === true ? { body: 'sendOnce.equal.body' } : { rawBody: doubt }),
    OKButton: 'sendOnce.equal.isMine',
    CancelButton: 'sendOnce.arrived.sendAnother',
    hasCancel: true,
    keepOpen: true,
  })

/** Whether the corrected one shall stand beside the one that has arrived. */
const isAnother = () =>
  DialogStore.open({
    title: 'sendOnce.arrived.title',
    body: 'sendOnce.arrived.body',
    OKButton: 'sendOnce.arrived.sendAnother',
    CancelButton: 'sendOnce.arrived.leave',
    hasCancel: true,
    keepOpen: true,
  })

/**
 * Without an answer to a question nothing is sent. A server that can't answer it at all is none that could tell. `about`: what may
 * be there already, and would be made twice.
 */
async function ask<Found>(
  question: () => Promise<Found> | undefined,
  about?: WriteName,
): Promise<Found | undefined> {
  try {
    return await (about ? unlessRefused(about, question) : question())
  } catch (error) {
    if (!(error instanceof Refused)) throw new NobodyTells(undefined, { cause: error })
    console.error('[gt]: The server refuses to be asked what there is before a write:', error)
    return undefined
  }
}

class NobodyTells extends Error {}
