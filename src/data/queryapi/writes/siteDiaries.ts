import { isSame } from '#/state/edits'
import { whileSessionLasts } from '#/state/session'
import { pairUp } from '#/util/pairUp'
import { isMe } from '#/state/isMe'
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import type { Once } from '../../clients/ApiClient'
import { sendOnce, type FirstTry, type Write } from '#/data/writing/sendOnce'
import { tries, type Try } from '#/data/writing/tries'
import { graphqlString } from '../fragment'
import { overlappingActivityFragment, type OverlappingActivity } from '../records'
import { rowsOf } from '../rowsOf'
import { PagedStore } from '../stores/PagedStore'
import { ask, idOf, type Named } from './findArrived'

/** One worker's hours, as the diary tells them. Date-times are "YYYY-MM-DDTHH:mm" by the clock. */
export interface DiaryTimesheet {
  id?: number
  user: number
  task: number
  start_time: string
  start_datetime: string
  end_time: string
  end_datetime: string
  total_time?: string
  activities?: object[]
  break_time: number
  allowances: number[]
  work_items: { work_item: number; start_time: string; end_time: string }[]
  allocation?: number
  assets: number[] | null
}

/** The whole diary of an order and day. */
export interface SiteDiaryInput {
  client: number | undefined
  project: number | undefined
  order: number
  /** "YYYY-MM-DD" */
  site_diary_date: string
  client_signature: string | null
  client_signature_name: string | null
  weather: string | null
  signature: string | null
  signature_name: string | null
  timesheets: DiaryTimesheet[]
  material_transactions: object[]
  notes: { description: string | null; attachment: string | null }[]
  contact_emails: string[]
  additional_questions?: object | null
  additional_answers: readonly object[] | null
  weather_data?: object[]
}

const writes = {
  create: ['addSiteDiary', 'SiteDiaryCreate'],
  submit: ['submitSiteDiary', 'SiteDiaryUpdate'],
  update: ['updateSiteDiary', 'SiteDiaryUpdate'],
} as const

type Kind = keyof typeof writes
type Body = {
  SiteDiary: Partial<Record<Kind, { id: number | null; overlappingActivities?: unknown } | null>> | null
}

export type SentDiary =
  { success: true } | { success: false; error: unknown; overlaps: OverlappingActivity[] }

interface Sent {
  kind: Kind
  input: SiteDiaryInput & { id?: number }
  utcOffset: number
}

interface ArrivedDiary {
  id: number
  order: { id: number }
  submitted_at: string | null
  created_by: Named
  notes: { description: string | null }[]
  timesheets: {
    id: number
    user: Named
    start_datetime: string
    end_datetime: string
    created_by: Named
    modified_by: Named
  }[]
}
type Answer = QueryResult<Body | null> & { arrived?: ArrivedDiary }

function write({ kind, input, utcOffset }: Sent, options: Once): Promise<Answer> {
  const [name, type] = writes[kind]
  const query = graphqlString`mutation ${name}($site_diary: ${type}!) {
    SiteDiary { ${kind}(site_diary: $site_diary) {
      id overlappingActivities: overlapping_activities { ...${overlappingActivityFragment.name} }
    } }
  } ${overlappingActivityFragment}`
  return mutationClient.mutation({ query, variables: { site_diary: input } }, false, {
    ...options,
    utcOffset,
  })
}

/** Signed since the first try, by this user. A colleague may have signed the same hours: theirs are told by who wrote them. */
async function findArrived({ input, utcOffset }: Sent, { since }: FirstTry): Promise<Answer | undefined> {
  const date = input.site_diary_date
  const rows = await ask<ArrivedDiary>(
    'SiteDiaries',
    `id order { id } submitted_at created_by { id } notes { description }
     timesheets { id user { id } start_datetime end_datetime created_by { id } modified_by { id } }`,
    { range: { site_diary_date: { from: date, to: date } } },
  )
  const isAt = (there: string, sent: string) =>
    Date.parse(there) === Date.parse(`${sent}Z`) - utcOffset * 60_000
  const isOwn = ({ timesheets, notes, created_by }: ArrivedDiary) =>
    timesheets.length === input.timesheets.length &&
    input.timesheets.every((sent) =>
      timesheets.some(
        (there) =>
          idOf(there.user) === sent.user &&
          isAt(there.start_datetime, sent.start_datetime) &&
          isAt(there.end_datetime, sent.end_datetime) &&
          // What a worker has written stays theirs.
          (!!sent.id || isMe(there.created_by)),
      ),
    ) &&
    (timesheets.length > 0
      ? timesheets.some((there) => isMe(there.modified_by ?? there.created_by))
      : isMe(created_by)) &&
    input.notes.every((sent) => notes.some((there) => (there.description || null) === sent.description))
  const arrived = rows.find(
    (row) => row.order.id === input.order && Date.parse(row.submitted_at ?? '') >= since && isOwn(row),
  )
  return arrived && { ...success(null), arrived }
}

type SentTry = Try & { content: Sent }
/** How a diary, or its draft, went out without an answer. */
export const findTry = (draft: string) => tries.find('orderDiary', draft) as Promise<SentTry | undefined>

/** What was changed is given up: the next change has nothing to do with it. */
export const forgetTry = (draft: string) =>
  whileSessionLasts(async (here) => {
    const known = await here(findTry(draft))
    if (known) await here(tries.forget(known))
  })

/** Whether the diary that is signed by now is the one of this try. Without an answer the next try finds it out. */
export const hasArrived = ({ content, since }: SentTry): Promise<boolean> =>
  findArrived(content, { since: since - 1000 }).then(Boolean, (error: unknown) => {
    console.error('[gt]: Nobody knows whether the site diary has arrived:', error)
    return true
  })

/** Whoever has no answer may sign anew: it is the same diary. */
const withoutInk = ({ weather_data: _measured, ...said }: Sent['input']) => ({
  ...said,
  signature: null,
  client_signature: null,
})

export const saysTheSame = ({ content }: SentTry, input: SiteDiaryInput): boolean =>
  isSame({ ...content.input, id: undefined }, withoutInk(input))

const orderDiary: Write<Sent, Answer> = {
  name: 'orderDiary',
  essence: ({ input, ...sent }) => ({
    ...sent,
    input: withoutInk(input),
  }),
  /** Whoever changes a diary has read it right before: what has arrived is in it, and goes out with its ids. */
  find: async (sent, first) => (sent.kind === 'update' ? undefined : findArrived(sent, first)),
  correct({ arrived }, { input, utcOffset }, options) {
    const { id, timesheets: there } = arrived!
    const left = there.filter((row) => !input.timesheets.some((sent) => sent.id === row.id))
    const known = pairUp(input.timesheets, left, (sent, { user }) => !sent.id && idOf(user) === sent.user)
    const timesheets = input.timesheets.map((sent, at) => (known[at] ? { ...sent, id: known[at].id } : sent))
    return write({ kind: 'update', input: { ...input, id, timesheets }, utcOffset }, options)
  },
  send: write,
}

async function send(sent: Sent, draft: string): Promise<SentDiary> {
  const answer = await sendOnce(orderDiary, sent, { draft, isStored: true, isQuiet: true, looksFirst: true })
  // Also when it failed: only the answer may be lost, and then the list has to show the diary.
  PagedStore.siteDiaries.flushCache()
  PagedStore.allocations.flushCache()
  if (answer.success) return { success: true }
  const [refused] = Object.values(answer.body?.SiteDiary ?? {})
  return {
    success: false,
    error: answer.error,
    overlaps: rowsOf(refused?.overlappingActivities, overlappingActivityFragment),
  }
}

type KnownDiary = SiteDiaryInput & { id: number }

/** Hands in a new diary. `utcOffset`: in which its times are meant; `draft`: its id on the device. */
export const addSiteDiary = (input: SiteDiaryInput, utcOffset: number, draft: string): Promise<SentDiary> =>
  send({ kind: 'create', input, utcOffset }, draft)
/** The same for one that has a record at the server already. */
export const submitSiteDiary = (input: KnownDiary, utcOffset: number, draft: string): Promise<SentDiary> =>
  send({ kind: 'submit', input, utcOffset }, draft)
/** Changes one that was handed in before, and signs it anew. */
export const updateSiteDiary = (input: KnownDiary, utcOffset: number, draft: string): Promise<SentDiary> =>
  send({ kind: 'update', input, utcOffset }, draft)
