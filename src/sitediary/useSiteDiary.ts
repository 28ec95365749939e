import { useEffect, useEffectEvent } from 'react'
import { getSupervisorSiteDiary } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { linkNewTimesheets } from './linkNewTimesheets'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** A diary with its timesheets and the crew that was scheduled. New timesheets join it by themselves. */
export function useSiteDiary(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const { data, loading, isFresh, refetch } = useCachedQuery(
    getSupervisorSiteDiary,
    getSiteDiaryQueryVariables(siteDiaryIdentifier),
  )
  const siteDiary = data?.supervisorSiteDiary ?? null
  const timesheets = data?.supervisorTimesheets?.timesheets ?? []
  const allocations = data?.supervisorTrackingAllocations?.trackingAllocations ?? []

  const toast = useToast()
  const link = useEffectEvent(async () => {
    if (await linkNewTimesheets(siteDiaryIdentifier)) toast.success(t('siteDiary.newTimesheetsAdded'))
  })
  const ids = timesheets.map(({ id }) => id).join()
  // What the device remembers may be older than a signature that a change would void.
  useEffect(() => {
    if (isFresh && ids) void link()
  }, [isFresh, ids])

  return {
    siteDiary,
    loading,
    refetch,
    linkedTimesheets: timesheets.filter(({ siteDiaryId }) => siteDiaryId),
    unlinkedTimesheets: timesheets.filter(({ siteDiaryId }) => !siteDiaryId),
    /** Of workers; machines have some of their own. */
    trackingAllocations: allocations.filter(({ worker }) => worker),
  }
}

export type SiteDiaryData = ReturnType<typeof useSiteDiary>
