import { IonItemDivider, IonLabel, IonList, IonListHeader } from '@ionic/react'
import { PagedRows } from '#/components/kit/PagedRows'
import { usePagedList } from '#/components/kit/usePagedList'
import { getSites, type SiteEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { SiteRow } from './SiteRow'

interface SiteListProps {
  search: string
  onSelect: (site: SiteEntityFragment) => void
}

const track = (label: string) => LegacyAnalytics.track('Timesheet', 'Site', label)

/** The sites come in the order of their clients. */
export function groupByClient(sites: readonly SiteEntityFragment[]): SiteEntityFragment[][] {
  const groups: SiteEntityFragment[][] = []
  for (const site of sites) {
    const last = groups.at(-1)
    if (last && last[0]!.client?.clientId === site.client?.clientId) last.push(site)
    else groups.push([site])
  }
  return groups
}

/** All sites, each client with its projects. */
export function SiteList({ search, onSelect }: SiteListProps) {
  const list = usePagedList(getSites, { input: { search } }, (data) => data.sites)
  const loadMore = () => {
    track('Load More On Scroll')
    return list.loadMore()
  }
  return (
    <PagedRows
      list={{ ...list, loadMore }}
      errorMessage={t('timesheet.site.error')}
      emptyMessage={t('timesheet.site.notFound')}
    >
      <IonList>
        <IonListHeader>
          <IonLabel>{t('timesheet.site.all.title')}</IonLabel>
        </IonListHeader>
        {groupByClient(list.nodes).map((sites) => (
          <ClientSites key={sites[0]!.id} sites={sites} onSelect={onSelect} />
        ))}
      </IonList>
    </PagedRows>
  )
}

/** A client without projects is a site itself. */
function ClientSites({ sites, onSelect }: Pick<SiteListProps, 'onSelect'> & { sites: SiteEntityFragment[] }) {
  const [first] = sites
  const name = first!.client?.name ?? ''
  const projects = sites.filter(({ project }) => project)
  const choose = (site: SiteEntityFragment, label: string) => () => {
    track(label)
    onSelect(site)
  }
  return (
    <>
      <IonItemDivider>
        <IonLabel>{name}</IonLabel>
      </IonItemDivider>
      {projects.map((site) => (
        <SiteRow
          key={site.id}
          name={site.project?.name}
          detail={site.location}
          hasLine={site !== projects.at(-1)}
          onClick={choose(site, 'Project Selected')}
        />
      ))}
      {projects.length === 0 && (
        <SiteRow
          name={t('timesheet.site.defaultProject.title', name)}
          detail={first!.location}
          onClick={choose(first!, 'Client Selected')}
        />
      )}
    </>
  )
}
