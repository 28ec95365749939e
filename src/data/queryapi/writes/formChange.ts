import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import { askAtNextChance } from '#/offline/nextChance'
import { inThisSession } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import { isSame } from '#/state/edits'
import { isMe } from '#/state/isMe'
import type { Once } from '../../clients/ApiClient'
import { failed, success, type ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { mutationClient } from '../../clients/GraphQLBatchClient'
import { sendOnce, type FirstTry, type Sending, type Write } from '#/data/writing/sendOnce'
import { tries } from '#/data/writing/tries'
import { askRows, type Question } from '../askRows'
import { graphqlString } from '../fragment'
import {
  hasNews,
  isLacking,
  isSaidIn,
  joinSaid,
  knownWith,
  subjects,
  toKnown,
  withoutContents,
  type Said,
} from '../offline/formEdits'
import { isRefused, isUnanswered, OCCUPIED, taken } from '../offline/outcome'
import type { EntityId } from '../stores/entityTypes'
import { withIds, type Named } from './findArrived'
import type { FormResultPayload, NewFormResultVersion, NewVersionAnswer } from './payloads'

/** As the server has a result, and who has written it when. */
interface FormRow extends Said {
  in_progress: boolean
  modified_by: Named
  created_time: string | null
  modified_time: string | null
  past_versions: { created_by: Named; created_time: string | null }[] | null
  is_locked: boolean
  lock: { locked_by: { id: number; full_name: string } | null } | null
}

const getRow: Question<FormRow> = {
  operation: 'getNewestFormResult',
  field: 'FormResults',
  declares: { id: 'Int' },
  selects: `result_data in_progress created_time modified_time is_locked ${withIds(['modified_by', ...subjects])}
    past_versions { created_by { id } created_time } lock { locked_by { id full_name } }`,
}
const readRow = (id: EntityId) => askRows(getRow, { id: Number(id) }, { isQuiet: true })

const contentOf = (row: FormRow) => [toKnown(row), row.in_progress]

/** The user's answers, and whether they have submitted them. */
export interface SentAnswers extends Said {
  in_progress: boolean
  email?: FormResultPayload['email']
}
export const toSent = (result: FormResultPayload): SentAnswers => ({
  ...toKnown(result),
  in_progress: result.in_progress !== false,
  email: result.email,
})

interface Change {
  result: FormResultPayload & { id: EntityId }
  /** What the user's answers began with. */
  before: Said | undefined
  newest: FormRow
  /** What it shall say: the user's answers over those of others. */
  said: Said
  asVersion: boolean
}

/** What is kept of a try beside its answers. */
interface Begun {
  /** When the result was written last. */
  at: string | null
  before?: Said
}
/** Earlier versions have kept the time alone. */
const begunOf = (kept: unknown): Begun =>
  typeof kept === 'string' ? { at: kept } : { at: null, ...(kept as Partial<Begun> | undefined) }

const timeOf = (time: unknown) => Date.parse(String(time ?? '')) || 0

/** Who has written a result, and when. */
type Written = Pick<FormRow, 'in_progress' | 'modified_by' | 'modified_time' | 'past_versions'>

/** A try without an answer has brought these answers there, whatever others have made of them since. */
function haveArrived(
  row: Said & Written,
  sent: Said,
  { before, arrived }: Pick<FirstTry, 'before' | 'arrived'>,
) {
  const isLatest = isMe(row.modified_by) && isSaidIn(row, sent)
  if (isLatest && isSaidIn(sent, row)) return true
  // A correction can't be told from what had arrived before it.
  const { at } = begunOf(before)
  if (arrived || !at) return false
  const isSince = (time: string | null) => timeOf(time) > timeOf(at)
  return (
    (isLatest && isSince(row.modified_time)) ||
    !!row.past_versions?.some((version) => isMe(version.created_by) && isSince(version.created_time))
  )
}

const addNewVersion = graphqlString`mutation addFormResultVersion($input: FormResultNewVersionInput!) {
  FormResults { addNewVersion(input: $input) { form_result_id } }
}`

/** Null empties the answer, what is absent stays. */
const idsOf = (said: Said) => Object.fromEntries(subjects.map((name) => [name, said[name] && said[name].id]))

/** New versions want their time without an offset. */
const utcTime = (time: string | null | undefined) =>
  time ? DateTime.fromISO(time).toUTC().toFormat("yyyy-MM-dd'T'HH:mm:ss") : undefined

async function addFormResultVersion(
  { result, said }: Change,
  options: Once,
): Promise<ApiResult<NewVersionAnswer>> {
  const input: NewFormResultVersion = {
    ...idsOf(said),
    form_result: Number(result.id),
    result_data: said.result_data,
    geolocation: result.submit_location,
    modified_time: utcTime(result.modified_time),
  }
  const variables = { input }
  const answer = await mutationClient.mutation<NewVersionAnswer>(
    { query: addNewVersion, variables },
    !options.isQuiet,
    options,
  )
  if (!answer.success) return { ...answer, body: null }
  // Nobody can say what became of it.
  return answer.body.FormResults ? answer : failed(500, t('error.unknown', 'addNewVersion'))
}

/** What others have written stays as a version of its own, and what they have submitted stays submitted. */
async function sendChange(change: Change, options: Once): Promise<ApiResult> {
  const { result, newest, said } = change
  const submits = result.in_progress === false && (newest.in_progress || !!result.email)
  if (change.asVersion || !newest.in_progress) {
    const answer = await addFormResultVersion(change, options)
    // A submission is worth more than what was there before it.
    if (!submits || (!answer.success && isUnanswered(answer))) return answer
  }
  const body = { ...result, ...said, id: Number(result.id), in_progress: result.in_progress !== false }
  return getCommandClient().put(`/form-results/${result.id}`, body, !options.isQuiet, options)
}

const formVersion: Write<Change, ApiResult, SentAnswers & { id: number }> = {
  name: 'formVersion',
  isOfOpenDraft: true,
  essence: ({ result }) => ({ id: Number(result.id), ...toSent(result) }),
  before: async ({ newest, before }): Promise<Begun> => ({
    at: newest.modified_time ?? newest.created_time,
    before,
  }),
  async find(sent, first) {
    const [row] = taken(await readRow(sent.id))
    const isThere = !!row && haveArrived(row, sent, first) && (sent.in_progress || !row.in_progress)
    return isThere ? success(null) : undefined
  },
  // What has arrived is in the newest record, and the change was laid over that.
  correct: (_, change, options) => sendChange(change, options),
  send: sendChange,
}

export interface ChangeOptions {
  /** The former answers stay as a version of their own. */
  asVersion?: boolean
  /** Asks the user whose answers to these questions count; their own when nobody asks. True for those of others. */
  decide?: (contested: readonly string[]) => Promise<boolean>
  sending?: Partial<Sending>
  /** Nobody looks after it: a server that leaves out what it is sent would be sent it for ever. */
  isRepeated?: boolean
}

/** What has become of a result that the server had before. */
export interface Changed {
  /** Of the version that it is now. */
  id: number
  /** Somebody else has submitted it meanwhile. */
  isSubmitted: boolean
  /** The user has let the answers of others count. */
  areTheirs: boolean
}

/** The last change that this device has brought to a result, as long as it may be overtaken. */
interface Brought {
  result: FormResultPayload & { id: EntityId }
  before: Said | undefined
  stopLooking: () => void
}
const lately = sessionVar(() => new Map<string, Brought>())

/**
 * No lock is between two devices of one user: the other one may have read the result before this change came, and have
 * written it after.
 */
function isOvertaken({ result, before }: Brought, newest: Said & Written): boolean {
  if (!isMe(newest.modified_by)) return false
  const isOpenAgain = result.in_progress === false && newest.in_progress
  return isOpenAgain || (!!before && isLacking({ before, own: result, newest }))
}

/** Looks once more, when whatever was on its way has come. */
function watch(result: Brought['result'], before: Said | undefined): void {
  const id = String(result.id)
  lately().get(id)?.stopLooking()
  const look = async () => {
    const here = inThisSession()
    const [newest] = taken(await here(readRow(id)))
    const again = { isRepeated: true, sending: { isQuiet: true } }
    if (newest && isOvertaken(brought, newest))
      taken(await here(changeFormResult({ ...result, email: undefined }, before, again)))
    if (lately().get(id) === brought) lately().delete(id)
  }
  const brought: Brought = { result, before, stopLooking: askAtNextChance(look) }
  lately().set(id, brought)
}

/** What the user's answers began with: an unheard try may have brought more of them there than the device knows. */
export async function knownIn(
  newest: Said & Written,
  id: EntityId,
  known: Said | undefined,
): Promise<Said | undefined> {
  const earlier = await tries.find(formVersion.name, String(id))
  const sent = earlier?.content as SentAnswers | undefined
  if (sent && haveArrived(newest, sent, earlier!)) {
    const { before } = begunOf(earlier!.before)
    return before ? knownWith({ sent, before }, known) : sent
  }
  const last = lately().get(String(id))
  return last && isOvertaken(last, newest) ? last.before : known
}

/** Whoever edits it now comes first. */
function occupiedBy({ is_locked, lock }: FormRow): ApiResult<never> | undefined {
  const holder = is_locked ? lock?.locked_by : null
  if (!holder || isMe(holder)) return undefined
  return failed(OCCUPIED, `${holder.full_name} ${t('forms.banner.lockWarning')}`)
}

/**
 * The one road of answers into a result that the server has: what the user has changed since `known` goes over the newest
 * record, question by question. Their files are stored.
 */
export async function changeFormResult(
  result: FormResultPayload & { id: EntityId },
  known: Said | undefined,
  options: ChangeOptions = {},
): Promise<ApiResult<Changed>> {
  const here = inThisSession()
  const { asVersion = false, decide, sending, isRepeated } = options
  const { id } = result
  const rows = await here(readRow(id))
  if (!rows.success) return { ...rows, body: null }
  const [newest] = rows.body
  if (!newest) return failed(404, t('forms.resultNotFound'))
  const occupied = occupiedBy(newest)
  if (occupied) return occupied

  const before = await here(knownIn(newest, id, known))
  const edit = { before, own: result, newest }
  const { contested } = joinSaid(edit)
  const isDecided = contested.length > 0 && !!decide
  const areTheirs = isDecided && (await here(decide(contested)))
  if (isDecided) {
    // Whoever is asked takes their time, in which others go on.
    const latest = await here(readRow(id))
    if (!latest.success) return { ...latest, body: null }
    if (!isSame(latest.body.map(contentOf), rows.body.map(contentOf)) || latest.body.some(occupiedBy))
      return here(changeFormResult(result, known, options))
  }
  const joined = joinSaid(edit, areTheirs).said
  const said = { ...joined, result_data: withoutContents(joined.result_data) }
  const isOthers = !!before && hasNews({ before, own: before, newest })

  const change = { result, before, newest, said, asVersion: asVersion || isOthers }
  const answer = await here(
    sendOnce(formVersion, change, {
      ...sending,
      draft: String(id),
      isStored: true,
      looksFirst: true,
    } as Sending),
  )
  if (!answer.success) {
    // They may have come in between.
    const [latest] = isRefused(answer) ? ((await here(readRow(id))).body ?? []) : []
    return (latest && occupiedBy(latest)) ?? answer
  }
  if (!isRepeated) watch(result, before)
  const version = (answer.body as NewVersionAnswer | null)?.FormResults?.addNewVersion
  return success({
    id: version?.form_result_id ?? Number(id),
    isSubmitted: !newest.in_progress && result.in_progress !== false,
    areTheirs,
  })
}
