import { useEffect, useState } from 'react'
import type { AssetEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { openStep } from '../creation/openStep'
import { TimesheetNotFound } from '../pages/TimesheetNotFound'
import { AssetPicker } from '../pickers/AssetPicker'
import { setAssetTimesFromAssets, setTimesheetAsset } from '../record/edits'
import { useInProgressTimesheet } from '../useInProgressTimesheet'

const track = (label: string) => LegacyAnalytics.track('Timesheet', 'Asset', label)

/** The plant that the worker of a new timesheet used. */
export function NewTimesheetAsset({ match }: RouteProps<'/timesheet/new/asset/:id'>) {
  const { id } = match.params
  const { data: timesheet } = useInProgressTimesheet(id)
  const [chosen, setChosen] = useState<AssetEntityFragment[]>([])
  useEffect(() => track('Opened'), [])
  if (!timesheet) return <TimesheetNotFound />

  const isDailyLog = FeatureFlags.appEnableDailyLog.isEnabled()
  const goOn = () => openStep('/timesheet/new/:id', id)
  const tap = (asset: AssetEntityFragment) => {
    track('Selected')
    if (isDailyLog) {
      const others = chosen.filter((other) => other.id !== asset.id)
      return setChosen(others.length < chosen.length ? others : [...chosen, asset])
    }
    setTimesheetAsset(id, asset)
    goOn()
  }
  return (
    <AssetPicker
      selectedAssetCacheIds={chosen.map((asset) => asset.id)}
      onAssetSelect={(asset) => asset && tap(asset)}
      onBackClick={() => {
        track('Back')
        RouteStore.pop()
      }}
      doneText={chosen.length > 0 ? `${t('Done')} (${chosen.length})` : t('Skip')}
      onDone={
        isDailyLog
          ? () => {
              if (chosen.length > 0) setAssetTimesFromAssets(id, chosen)
              goOn()
            }
          : undefined
      }
      workerRoleDbId={timesheet.workerRole?.workerRoleId}
      onSearch={() => track('Searched')}
      onLoadMore={() => track('Load More On Scroll')}
    />
  )
}
