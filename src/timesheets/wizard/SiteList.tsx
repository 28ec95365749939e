import { IonItemDivider, IonLabel, IonList } from '@ionic/react'
import { ListHeader } from '#/components/kit/SectionHeader'
import { Fragment } from 'react'
import { PagedRows } from '#/components/kit/PagedRows'
import { usePagedList } from '#/components/kit/usePagedList'
import { getSites, type SiteEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { SiteRow } from './SiteRow'
import { sitesByClient } from './sitesByClient'

interface SiteListProps {
  search: string
  onSelect: (site: SiteEntityFragment) => void
}

const track = (label: string) => LegacyAnalytics.track('Timesheet', 'Site', label)

/** All sites, each client with its projects. */
export function SiteList({ search, onSelect }: SiteListProps) {
  const list = usePagedList(getSites, { input: { search } }, (data) => data.sites)
  const loadMore = () => {
    track('Load More On Scroll')
    return list.loadMore()
  }
  const choose = (site: SiteEntityFragment) => {
    track(site.project ? 'Project Selected' : 'Client Selected')
    onSelect(site)
  }
  return (
    <PagedRows
      list={{ ...list, loadMore }}
      errorMessage={t('timesheet.site.error')}
      emptyMessage={t('timesheet.site.notFound')}
    >
      <IonList>
        <ListHeader text={t('timesheet.site.all.title')} />
        {sitesByClient(list.nodes).map(({ client, sites }) => (
          <Fragment key={sites[0]!.id}>
            <IonItemDivider>
              <IonLabel>{client?.name}</IonLabel>
            </IonItemDivider>
            {sites.map((site) => (
              <SiteRow
                key={site.id}
                name={site.project?.name ?? t('timesheet.site.defaultProject.title', client?.name ?? '')}
                detail={site.location}
                hasLine={site !== sites.at(-1)}
                onClick={() => choose(site)}
              />
            ))}
          </Fragment>
        ))}
      </IonList>
    </PagedRows>
  )
}
