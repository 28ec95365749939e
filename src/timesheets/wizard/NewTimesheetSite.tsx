import { useEffect, useState } from 'react'
import { PickerFrame } from '#/components/kit/PickerFrame'
import type { SiteEntityFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { openStep } from '../creation/openStep'
import { setTimesheetSite } from '../record/edits'
import { evictInProgressTimesheet } from '../record/timesheet'
import { NearbySites } from './NearbySites'
import { SiteList } from './SiteList'

const track = (label: string) => LegacyAnalytics.track('Timesheet', 'Site', label)

/** Where the work of a new timesheet was. */
export function NewTimesheetSite({ match }: RouteProps<'/timesheet/new/site/:id'>) {
  const { id } = match.params
  const { offline } = useOffline()
  const [search, setSearch] = useState('')
  useEffect(() => track('Opened'), [])

  const choose = (site: SiteEntityFragment) => {
    setTimesheetSite(id, site)
    openStep('/timesheet/new/role/:id', id)
  }
  const giveUp = () => {
    track('Back')
    evictInProgressTimesheet(id)
    RouteStore.pop()
  }
  return (
    <PickerFrame
      viewContext="page"
      title={t('timesheet.selectClientProject')}
      onBack={giveUp}
      searchPlaceholder={t('timesheet.site.searchPlaceholder')}
      onSearch={(text) => {
        setSearch(text)
        if (text) track('Searched')
      }}
    >
      {!offline && !search && <NearbySites onSelect={choose} />}
      <SiteList search={search} onSelect={choose} />
    </PickerFrame>
  )
}
