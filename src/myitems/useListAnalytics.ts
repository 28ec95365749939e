import { useEffect } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'

/** Tells that a list was opened; gives what tells of a finished search. */
export function useListAnalytics(category: string): () => void {
  useEffect(() => LegacyAnalytics.track(category, 'List', 'Opened'), [category])
  return () => LegacyAnalytics.track(category, 'List', 'Searched')
}
