import { IonButtons, IonContent, IonFooter, IonHeader, IonTitle, IonToolbar } from '@ionic/react'
import type { ReactNode } from 'react'
import { PageElementProvider, useDocumentTitle } from '#/foundation/hooks'
import type { LeaveQuestion } from '#/state/navigation/RouteStore'
import { useLeaveGuard, useLeaveQuestion } from '#/state/navigation/useLeaveGuard'
import { BackButton } from './BackButton'
import { LoadingScreen } from './LoadingScreen'
import { NothingToShow } from './NothingToShow'
import { PullToRefresh } from './PullToRefresh'
import { useScrollMemory } from './useScrollMemory'
import './Page.css'

export interface PageProps {
  /** Already translated, like all texts here. */
  title?: string
  /** Buttons at the end of the header. */
  actions?: ReactNode
  /** Stays under the header while the page scrolls: tabs, a search field. */
  toolbar?: ReactNode
  /** The page's own way back, which the header's, the phone's and the browser's back all take. */
  onBack?: () => void
  /** Asks before the page is left, whichever way, as long as it has something to lose. */
  onLeave?: LeaveQuestion | false
  /** Turns on the pull to refresh. */
  onRefresh?: () => Promise<unknown>
  /** True for the usual grey rows, or what stands in for the content until it is here. */
  loading?: ReactNode
  /** Why there is nothing to show: not found, not to be had without a connection. */
  missing?: string | false | null
  /** Buttons that stay in sight under the content, side by side; a text has a line of its own. */
  footer?: ReactNode
  /** For the scrolling content, such as "ion-padding". */
  className?: string
  children?: ReactNode
}

/** The frame of the newer screens. Sheets opened from inside find the page with `usePageElement`. */
export function Page(props: PageProps) {
  const {
    title,
    actions,
    toolbar,
    onBack,
    onLeave,
    onRefresh,
    loading,
    missing,
    footer,
    className,
    children,
  } = props
  const hasContent = !loading && !missing
  const content = useScrollMemory(hasContent)
  useDocumentTitle(title)
  useLeaveGuard(onBack)
  useLeaveQuestion(onLeave)
  return (
    <PageElementProvider>
      <IonHeader className="ion-no-border page-header">
        <IonToolbar>
          <BackButton />
          {title && (
            <IonTitle role="heading" aria-level={1}>
              <span className="two-row-word-wrap">{title}</span>
            </IonTitle>
          )}
          {actions && <IonButtons slot="end">{actions}</IonButtons>}
        </IonToolbar>
        {toolbar}
      </IonHeader>
      <IonContent ref={content} className={className}>
        {onRefresh && <PullToRefresh onRefresh={onRefresh} />}
        {hasContent && children}
        {loading === true ? <LoadingScreen /> : loading}
        {!loading && missing && <NothingToShow reason={missing} onRetry={onRefresh} />}
      </IonContent>
      {hasContent && footer && <IonFooter className="ion-no-border page-footer">{footer}</IonFooter>}
    </PageElementProvider>
  )
}
