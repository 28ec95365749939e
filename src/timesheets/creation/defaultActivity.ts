import { AppStore } from '#/state/stores/AppStore'
import { isSystemBreakActivity, pickDefaultActivity } from '#/data/dashboard/cache/pickActivity'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type ActivityEntityFragment as Activity,
  fragments,
  getActivities,
  getDefaultActivity as defaultActivityQuery,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import { onBackground } from '#/device/lifecycle'
import { storageService } from '#/offline/storageService'
import { getRecentActivityIds, setRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { isLabour } from '../record/entries'

const KEY = 'recentlyUsedActivityIdsByTenantId'

type Worked = Pick<TimesheetFragment, 'activities'>

const labourActivityIds = ({ activities }: Worked) =>
  (activities ?? []).filter(isLabour).flatMap(({ activity }) => activity?.id ?? [])

export const recordRecentActivities = (timesheet: Worked): void =>
  setRecentActivityIds(labourActivityIds(timesheet))

export const collectLabourActivityIds = (timesheets: readonly Worked[]): string[] => [
  ...new Set(timesheets.flatMap(labourActivityIds)),
]

let currentTenant = ''
let stopSaving: (() => void) | undefined

/** Called when a tenant session starts; keeps the ids of this tenant from now on. */
export async function loadRecentActivityIds(tenantId: string): Promise<void> {
  currentTenant = tenantId
  setRecentActivityIds([])
  stopSaving ??= onBackground(() => void saveRecentActivityIds(currentTenant).catch(console.error))
  const stored = await storageService.getItem(KEY, {})
  if (currentTenant === tenantId && stored[tenantId]) setRecentActivityIds(stored[tenantId])
}

export async function saveRecentActivityIds(tenantId: string): Promise<void> {
  const ids = getRecentActivityIds()
  if (ids.length === 0 || !tenantId) return
  const stored = await storageService.getItem(KEY, {})
  await storageService.setItem(KEY, { ...stored, [tenantId]: ids })
}

interface Context {
  recentActivityId?: string
  projectId?: string | null
  orderId?: number | null
}

/** What the worker is most likely to do: the same as last time, else what the order or the project asks for. */
export function getDefaultActivity({ recentActivityId, projectId, orderId }: Context = {}):
  Activity | undefined {
  const cache = dashboardCache()
  const recent =
    recentActivityId &&
    cache.readFragment({
      id: cacheId('Activity', recentActivityId),
      fragment: fragments.activityEntity,
      fragmentName: 'activityEntity',
    })
  const variables = { projectId, orderId }
  return recent || cache.readQuery({ query: defaultActivityQuery, variables })?.defaultActivity || undefined
}

/** The tenant's activities; asked for when the device has none yet. */
async function fetchActivities(): Promise<Activity[]> {
  const { data } = await AppStore.graphClient!.query({ query: getActivities, fetchPolicy: 'network-only' })
  return data?.activities?.edges.map(({ node }) => node) ?? []
}

export async function fetchDefaultActivity(context?: Context): Promise<Activity> {
  const known = getDefaultActivity(context)
  const all = known ? [] : await fetchActivities()
  const activity = known ?? getDefaultActivity(context) ?? pickDefaultActivity(all)
  if (!activity) throw new Error('No activity found')
  return activity
}

export async function fetchSystemBreakActivity(): Promise<Activity> {
  const activity = (await fetchActivities()).find(isSystemBreakActivity)
  if (!activity) throw new Error('No break activity found')
  return activity
}
