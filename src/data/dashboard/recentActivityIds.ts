import { sessionVar } from '#/util/sessionVar'

const recentActivityIds = sessionVar<readonly string[]>([])

/** The activities of the worker's last timesheet, which the next one most likely needs again. */
export const getRecentActivityIds = (): readonly string[] => recentActivityIds()
export const setRecentActivityIds = (ids: readonly string[]): void => void recentActivityIds(ids)
