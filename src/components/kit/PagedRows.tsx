import { IonInfiniteScroll, IonInfiniteScrollContent } from '@ionic/react'
import type { ReactNode } from 'react'
import { infiniteScrollThreshold, type PagedList } from '#/util/listPaging'
import { EmptyListMessage } from './EmptyListMessage'
import { LoadingScreen } from './LoadingScreen'

interface PagedRowsProps<Node> {
  list: PagedList<Node>
  /** Already translated. */
  errorMessage: string
  emptyMessage: string
  /** The rows, inside their list. */
  children: ReactNode
  isEmpty?: boolean
  /** Stands under the rows, and under the empty message too. */
  footer?: ReactNode
  /** Stands there until the first page is. */
  placeholder?: ReactNode
}

/** The frame of a paged list: its placeholder, its error, its rows, and the next page when the end comes near. */
export function PagedRows<Node>({
  list,
  errorMessage,
  emptyMessage,
  children,
  isEmpty = list.nodes.length === 0,
  footer,
  placeholder = <LoadingScreen />,
}: PagedRowsProps<Node>) {
  if (list.isLoading) return placeholder
  if (list.hasFailed) return <div className="no-results-text">{errorMessage}</div>
  return (
    <>
      {isEmpty ? <EmptyListMessage message={emptyMessage} /> : children}
      {footer}
      <IonInfiniteScroll
        threshold={infiniteScrollThreshold}
        disabled={!list.hasMore}
        onIonInfinite={({ target }) =>
          void list
            .loadMore()
            // The next scroll tries again.
            .catch((error: unknown) => console.error('[gt]: Unable to load the next page:', error))
            .finally(() => target.complete())
        }
      >
        <IonInfiniteScrollContent />
      </IonInfiniteScroll>
    </>
  )
}
