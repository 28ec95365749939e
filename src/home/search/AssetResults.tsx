import type { Asset } from '#/data/queryapi/records'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'

export function AssetResults({ assets, term }: { assets: readonly Asset[]; term: string }) {
  const open = (id: number) => {
    LegacyAnalytics.track('Search', 'Results', 'Open Asset')
    RouteStore.push('/myitems/asset/:id/:tab/:search?', { id, tab: 'details', search: term })
  }
  return (
    <div className="search-card">
      {assets.map(({ id, name, thumbnail }) => (
        <button key={id} type="button" className="search-row" onClick={() => open(id)}>
          <span className="search-asset-picture">
            {thumbnail ? <img src={thumbnail} alt="Asset" /> : name.charAt(0)}
          </span>
          <span className="search-row-text">{name}</span>
        </button>
      ))}
    </div>
  )
}
