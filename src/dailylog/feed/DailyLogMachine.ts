import { DateTime } from 'luxon'
import { assign, fromPromise, setup } from 'xstate'
import {
  dailyLogFetchDays,
  type DateRange,
  getDailyLogFetchRange,
  lastFetchedDailyLogRange,
  selectedDailyLogDate,
} from '#/data/dashboard/dailyLogRange'
import { loadDailyLogRange } from '../loadDays'

interface ShownDays extends DateRange {
  /** The days that are being asked for, or were last. */
  asked: DateRange
}

type DailyLogEvent =
  /** The worker comes near an end of the list. */
  | { type: 'LOAD_MORE_PAST_LOGS' }
  | { type: 'LOAD_MORE_FUTURE_LOGS' }
  /** "YYYY-MM-DD" */
  | { type: 'CHANGE_DATE'; date: string }
  /** Days that could not be loaded are asked for again. */
  | { type: 'RETRY' }

const shift = (date: string, days: number) => DateTime.fromISO(date).plus({ days }).toISODate()!
const step = dailyLogFetchDays + 1

function firstDays(): ShownDays {
  const range = getDailyLogFetchRange(selectedDailyLogDate(), lastFetchedDailyLogRange())
  lastFetchedDailyLogRange(range)
  return { ...range, asked: range }
}

/** Which days the daily log shows. Those that the device lacks are asked for, one stretch at a time. */
export const DailyLogMachine = setup({
  types: { context: {} as ShownDays, events: {} as DailyLogEvent },
  actors: {
    loadDays: fromPromise<void, DateRange>(({ input }) => loadDailyLogRange(input)),
  },
}).createMachine({
  context: firstDays,
  initial: 'loading',
  on: {
    CHANGE_DATE: {
      guard: ({ context: { startAt, endAt }, event: { date } }) => date < startAt || date > endAt,
      target: '.loading',
      reenter: true,
      actions: assign(({ event: { date } }) => {
        const range = getDailyLogFetchRange(date)
        return { ...range, asked: range }
      }),
    },
  },
  states: {
    loading: {
      invoke: { src: 'loadDays', input: ({ context }) => context.asked, onDone: 'ready' },
    },
    ready: {
      on: {
        LOAD_MORE_PAST_LOGS: {
          target: 'loading',
          actions: assign(({ context }) => {
            const startAt = shift(context.startAt, -step)
            return { startAt, asked: { startAt, endAt: shift(context.startAt, -1) } }
          }),
        },
        LOAD_MORE_FUTURE_LOGS: {
          target: 'loading',
          actions: assign(({ context }) => {
            const endAt = shift(context.endAt, step)
            return { endAt, asked: { startAt: shift(context.endAt, 1), endAt } }
          }),
        },
        RETRY: {
          target: 'loading',
          actions: assign(({ context: { startAt, endAt } }) => ({ asked: { startAt, endAt } })),
        },
      },
    },
  },
})
