import type { ApolloClient, DocumentNode } from '@apollo/client'
import { untilAnswered } from '#/offline/nextChance'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { whileSessionLasts } from '#/state/session'
import {
  datesAroundToday,
  getDailyLogFetchRange,
  lastFetchedDailyLogRange,
  selectedDailyLogDate,
} from './dailyLogRange'
import { getDailyLog, getWorkerDayByDate } from './documents'
import { withOutcome } from './graphErrors'
import { cachedListQueries } from './lists/cachedLists'

interface Question {
  query: DocumentNode
  variables?: Record<string, unknown>
  fetchPolicy?: 'no-cache'
}

/** A part that can't be had now is asked for at the next chance; the app goes on with what there is. */
async function fetchAll(client: ApolloClient, questions: Question[]): Promise<void> {
  const ask = (question: Question) => withOutcome(client.query(question))
  await Promise.all(
    questions.map((question) => untilAnswered(() => whileSessionLasts((here) => here(ask(question))))()),
  )
}

/** The six reference lists. The lists themselves go into the cache, the answers to these questions don't. */
export const prefetchEntityData = (client: ApolloClient): Promise<void> =>
  fetchAll(
    client,
    cachedListQueries.map(({ rules }) => ({ query: rules.query, fetchPolicy: 'no-cache' })),
  )

/** The days around today. */
export function prefetchTransactionalData(client: ApolloClient): Promise<void> {
  const range = getDailyLogFetchRange(selectedDailyLogDate(), lastFetchedDailyLogRange())
  const days = datesAroundToday().map((date) => ({ query: getWorkerDayByDate, variables: { date } }))
  const isByDay = FeatureFlags.today_is_special.isEnabled()
  return fetchAll(client, isByDay ? days : [{ query: getDailyLog, variables: { ...range } }])
}
