import { DateTime } from 'luxon'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import {
  getDailyWorkerHours,
  getMyDay,
  getWorkerDayByDate,
  supervisorShifts,
} from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { splitWorkerDay, type SplitDay } from './splitWorkerDay'
import { draftsOfDay, type SupervisorShift, toSupervisorShift } from './supervisorShifts'

/** The orders that the user supervises on a date, "YYYY-MM-DD"; absent until they are known. */
export function useSupervisorShifts(date: string) {
  const { data, loading, refetch } = useCachedQuery(supervisorShifts, { date })
  const userId = AppStore.user?.user_id
  const drafts = draftsOfDay(date, SiteDiaryProgressStore.findAll())
  const shifts = data?.supervisorOrders?.edges.map(({ node }) =>
    toSupervisorShift(node, { date, userId, drafts }),
  )
  return { data: shifts, loading, refetch }
}

export function useWorkerDay(date: string) {
  const { data, loading, refetch } = useCachedQuery(getWorkerDayByDate, { date }, getMyDay)
  return { data: data?.workerDay, loading, refetch }
}

/** The day on which the tenant's week begins, on or before a date. */
export function startOfWeek(date: string): string {
  const firstWeekday = Number(AppStore.platformSettings[PlatformSettingKey.startDayOfWeek]) || 1
  const day = DateTime.fromISO(date)
  return day.minus({ days: (day.weekday - firstWeekday + 7) % 7 }).toISODate()!
}

/** The hours of each day of a date's week. */
export function useWeeklyWorkerHours(date: string) {
  const { data, loading, refetch } = useCachedQuery(getDailyWorkerHours, { startAt: startOfWeek(date) })
  return { data: data?.dailyWorkerHours, loading, refetch }
}

export interface MyDayData extends Omit<SplitDay, 'workerDay'> {
  /** Null while the day isn't known. */
  workerDay: SplitDay['workerDay'] | null
  /** The supervised orders may still come. */
  isExpectingOrders: boolean
  /** The server is being asked. */
  loading: boolean
  refetch: () => Promise<unknown>
}

const unknownDay = {
  shifts: [],
  workerDay: null,
  unscheduledShiftsWithoutSiteDiary: [] satisfies SupervisorShift[],
}

/** Everything that My Day shows of a date, "YYYY-MM-DD". */
export function useMyDayData(date: string, userId: number | undefined): MyDayData {
  const supervisor = useSupervisorShifts(date)
  const worker = useWorkerDay(date)
  const hours = useWeeklyWorkerHours(date)
  const queries = [supervisor, worker, hours]
  return {
    ...(worker.data ? splitWorkerDay(worker.data, supervisor.data, userId) : unknownDay),
    isExpectingOrders: !supervisor.data && supervisor.loading && !!AppStore.user?.is_project_supervisor,
    loading: queries.some(({ loading }) => loading),
    refetch: () => Promise.allSettled(queries.map(({ refetch }) => refetch())),
  }
}
