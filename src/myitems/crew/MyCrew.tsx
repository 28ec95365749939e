/*
 * Lists the crew on a searchable page, one card per worker with name and picture.
 * SearchableListPage reads through getTeamList, and a card leads on to the worker's record.
 */
import { SearchableListPage } from '#/components/classic/lists/SearchableListPage'
import { getTeamList } from '#/data/queryapi/reads/people'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useListAnalytics } from '../useListAnalytics'

export function MyCrew({ match }: RouteProps<'/myitems/workers/:search?'>) {
  const trackSearch = useListAnalytics('Workers')
  return (
    <SearchableListPage
      title="myitems.menu.mycrew"
      store="users"
      icon="user"
      searchRoute="/myitems/workers/:search?"
      match={match}
      action={getTeamList}
      onSearchFinish={trackSearch}
      layoutGenerator={({ id, full_name: text, user_pic: imageUrl }) => ({
        rows: [{ text, thumbnail: { imageUrl, text } }],
        // 'details' must stay the name of a tab in CrewDetail; the worker opens without a search.
        onClick: () => RouteStore.push('/myitems/worker/:id/:tab/:search?', { id, tab: 'details' }),
      })}
    />
  )
}
