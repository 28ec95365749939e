import { Icon } from '#/components/classic/Icon'
import type { Document } from '#/data/queryapi/records'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { openDocument } from '#/state/media'

export const DocumentResults = ({ documents }: { documents: readonly Document[] }) => (
  <div className="search-card">
    {documents.map(({ id, name, attachment }) => (
      <button
        key={id}
        type="button"
        className="search-row"
        onClick={() => {
          LegacyAnalytics.track('Search', 'Results', 'Open Document')
          if (attachment) void openDocument(attachment)
        }}
      >
        <span className="search-row-text two-lines">{name}</span>
        <Icon name="eye" color="hint" />
      </button>
    ))}
  </div>
)
