import { IonSkeletonText } from '@ionic/react'

/** Stands in for the results while any kind of record is still searched. */
export const SearchLoadingSkeleton = () => (
  <div className="search-loading" data-testid="global-search-loading" aria-busy="true">
    <IonSkeletonText animated className="search-loading-title" />
    <IonSkeletonText animated className="search-loading-title" />
    {Array.from({ length: 10 }, (_, row) => (
      <div key={row} className="search-loading-row">
        <IonSkeletonText animated className="search-loading-picture" />
        <div className="search-loading-texts">
          <IonSkeletonText animated />
          <IonSkeletonText animated style={{ width: `${80 + 5 * (row % 3)}%` }} />
        </div>
      </div>
    ))}
  </div>
)
