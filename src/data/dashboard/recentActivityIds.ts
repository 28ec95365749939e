import { onSessionEnd } from '#/util/sessionEnd'

let recentActivityIds: readonly string[] = []

/** The activities of the worker's last timesheet, which the next one most likely needs again. */
export const getRecentActivityIds = (): readonly string[] => recentActivityIds

export function setRecentActivityIds(ids: readonly string[]): void {
  recentActivityIds = ids
}

onSessionEnd(() => setRecentActivityIds([]))
