import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import { overlappingActivityFragment, type OverlappingActivity } from '../records'
import { rowsOf } from '../rowsOf'
import { PagedStore } from '../stores/PagedStore'
import { underOneName } from './underOneName'
import { ask, isSince, unlessArrived } from './unlessArrived'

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

type Write = keyof typeof writes
type Body = {
  SiteDiary: Partial<Record<Write, { id: number | null; overlappingActivities?: unknown } | null>> | null
}

export type SentDiary =
  { success: true } | { success: false; error: unknown; overlaps: OverlappingActivity[] }

/** The diary that an earlier try has left, when only its answer was lost. */
async function findSigned(
  { order, site_diary_date: date }: SiteDiaryInput,
  since: number,
): Promise<Body | undefined> {
  const rows = await ask<{ id: number; order: { id: number }; submitted_at: string | null }>(
    'SiteDiaries',
    'SiteDiary',
    'id order { id } submitted_at',
    { range: { site_diary_date: { from: date, to: date } } },
  )
  const found = rows.find(
    ({ order: { id }, submitted_at }) =>
      id === order && !!submitted_at && isSince(Date.parse(submitted_at), since),
  )
  return found && { SiteDiary: { create: { id: found.id } } }
}

async function send(
  kind: Write,
  input: SiteDiaryInput & { id?: number },
  utcOffset: number,
): Promise<SentDiary> {
  const [name, type] = writes[kind]
  const query = graphqlString`mutation ${name}($site_diary: ${type}!) {
    SiteDiary { ${kind}(site_diary: $site_diary) {
      id overlappingActivities: overlapping_activities { ...${overlappingActivityFragment.name} }
    } }
  } ${overlappingActivityFragment}`
  // Whoever has no answer may sign anew: it is the same diary.
  const { signature: _own, client_signature: _client, ...said } = input
  const answer = await underOneName<QueryResult<Body>>(said, (options, since) =>
    unlessArrived(
      options,
      async () => (kind === 'create' ? findSigned(input, since) : undefined),
      () =>
        mutationClient.mutation<Body>({ query, variables: { site_diary: input } }, false, {
          ...options,
          utcOffset,
        }),
    ),
  )
  // Also when it failed: only the answer may be lost, and then the list has to show the diary.
  PagedStore.siteDiaries.flushCache()
  PagedStore.allocations.flushCache()
  if (answer.success) return { success: true }
  const refused = answer.body as Body | null | undefined
  return {
    success: false,
    error: answer.error,
    overlaps: rowsOf(refused?.SiteDiary?.[kind]?.overlappingActivities, overlappingActivityFragment),
  }
}

type KnownDiary = SiteDiaryInput & { id: number }

/** Hands in a new diary. `utcOffset`: in which its times are meant. */
export const addSiteDiary = (input: SiteDiaryInput, utcOffset: number): Promise<SentDiary> =>
  send('create', input, utcOffset)
/** The same for one that has a record at the server already. */
export const submitSiteDiary = (input: KnownDiary, utcOffset: number): Promise<SentDiary> =>
  send('submit', input, utcOffset)
/** Changes one that was handed in before, and signs it anew. */
export const updateSiteDiary = (input: KnownDiary, utcOffset: number): Promise<SentDiary> =>
  send('update', input, utcOffset)
