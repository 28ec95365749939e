import type { ApolloClient, DocumentNode } from '@apollo/client'
import { FeatureFlags } from '#/state/flags/featureFlags'
import {
  datesAroundToday,
  getDailyLogFetchRange,
  lastFetchedDailyLogRange,
  selectedDailyLogDate,
} from './dailyLogRange'
import { getDailyLog, getWorkerDayByDate } from './documents'
import { cachedListQueries } from './lists/cachedLists'

interface Question {
  query: DocumentNode
  variables?: Record<string, unknown>
  fetchPolicy?: 'no-cache'
}

/** A part that can't be had is reported; the app goes on with what there is. */
async function fetchAll(client: ApolloClient, what: string, questions: Question[]): Promise<void> {
  const results = await Promise.allSettled(questions.map((question) => client.query(question)))
  for (const result of results)
    if (result.status === 'rejected') console.error(`Unable to prefetch ${what} offline data:`, result.reason)
}

/** The six reference lists. The lists themselves go into the cache, the answers to these questions don't. */
export const prefetchEntityData = (client: ApolloClient): Promise<void> =>
  fetchAll(
    client,
    'entity',
    cachedListQueries.map(({ rules }) => ({ query: rules.query, fetchPolicy: 'no-cache' })),
  )

/** The days around today. */
export function prefetchTransactionalData(client: ApolloClient): Promise<void> {
  const range = getDailyLogFetchRange(selectedDailyLogDate(), lastFetchedDailyLogRange())
  const days = datesAroundToday().map((date) => ({ query: getWorkerDayByDate, variables: { date } }))
  const isByDay = FeatureFlags.today_is_special.isEnabled()
  return fetchAll(client, 'transactional', isByDay ? days : [{ query: getDailyLog, variables: { ...range } }])
}
