import type { DocumentNode } from '@apollo/client'
import { getFetchPolicy } from '#/data/dashboard/cachePersistence'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import {
  type DateRange,
  datesOf,
  getDailyLogFetchRange,
  selectedDailyLogDate,
} from '#/data/dashboard/dailyLogRange'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, getDailyLog, getDailyLogFeeds } from '#/data/dashboard/documents'
import { withOutcome } from '#/data/dashboard/graphErrors'
import { untilAnswered } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { nextTurn } from '#/util/turns'

const isKnown = (date: string) => !!rawRecord(dashboardCache(), cacheId('DailyLog', date))

const records: Record<'Timesheet' | 'TrackingAllocation', { fragment: DocumentNode; fragmentName: string }> =
  {
    Timesheet: { fragment: fragments.timesheet, fragmentName: 'timesheet' },
    TrackingAllocation: { fragment: fragments.trackingAllocation, fragmentName: 'trackingAllocation' },
  }

/** Milliseconds of a frame that may go into the cache: more would hold up a finger that scrolls. */
const SHARE_MS = 4

const fetchDays = (range: DateRange) =>
  whileSessionLasts(async (here) => {
    await here(nextTurn())
    const answer = { extensions: { fromServer: performance.now() } }
    const { data } = await here(
      withOutcome(
        AppStore.graphClient!.query({
          query: getDailyLog,
          variables: { ...range },
          fetchPolicy: 'no-cache',
        }),
      ),
    )
    const cache = dashboardCache()
    let begunAt = -Infinity
    const inTime = async () => {
      if (performance.now() - begunAt < SHARE_MS) return
      await here(nextTurn())
      begunAt = performance.now()
    }
    const selected = Date.parse(selectedDailyLogDate())
    const distance = (date: string) => Math.abs(Date.parse(date) - selected)
    // What is looked at comes first.
    for (const date of datesOf(range).sort((a, b) => distance(a) - distance(b))) {
      const days = data!.dailyLogs?.filter((day) => day.date === date) ?? []
      // A day that is on screen changes in one step.
      const isNew = !isKnown(date)
      for (const record of isNew ? days.flatMap(({ feed }) => feed ?? []) : []) {
        const { __typename: type, id } = record
        await here(inTime())
        cache.writeFragment({ id: cacheId(type, id), ...records[type], data: record, ...answer })
      }
      // Whoever shows days is told, and draws: that fills a frame.
      await here(nextTurn())
      cache.writeQuery<unknown>({
        query: isNew ? getDailyLogFeeds : getDailyLog,
        variables: { startAt: date, endAt: date },
        data: { __typename: 'Query', dailyLogs: days },
        ...answer,
      })
    }
  })

/** By day: the question that brings it. */
const asking = new Map<string, Promise<unknown>>()

const isOutdated = (date: string) => getFetchPolicy(getDailyLog, date) === 'network-only'

/**
 * Brings days to the device that it lacks, or of which it has had no news for long. It never fails: what the device
 * still doesn't know then could not be had yet, and is asked for at the next chance.
 */
export async function loadDailyLogRange(range: DateRange, isAnyway = false): Promise<void> {
  if (OfflineStore.isOffline) return
  const dates = datesOf(range)
  const missing = dates.filter(
    (date) => !asking.has(date) && (isAnyway || !isKnown(date) || isOutdated(date)),
  )
  if (missing.length > 0) {
    const range = { startAt: missing[0]!, endAt: missing.at(-1)! }
    const ask = untilAnswered(() => fetchDays(range))
    const answer = ask()
      .catch((error: unknown) => console.error('[gt]: Unable to load days of the daily log:', error))
      .finally(() => missing.forEach((date) => asking.delete(date)))
    for (const date of missing) asking.set(date, answer)
  }
  await Promise.all(dates.map((date) => asking.get(date)))
}

/** Asks for a day and those around it, whatever the device has of them. */
export const refreshDaysAround = (date: string): Promise<void> =>
  loadDailyLogRange(getDailyLogFetchRange(date), true)
