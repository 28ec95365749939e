import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { t } from '#/foundation/texts/translator'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { loadSiteDiary } from '../loading/loadSiteDiary'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { backToList } from './backToList'
import { SiteDiaryLoadingSkeleton } from './SiteDiaryLoadingSkeleton'
import './parts.css'

/** Shows a page of a diary as soon as the stores hold that very diary. */
export const SiteDiaryLoader = observer(function SiteDiaryLoader(props: {
  siteDiaryId: string
  children: ReactNode
}) {
  const { siteDiaryId, children } = props
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => {
    loadSiteDiary(siteDiaryId).catch((error: unknown) => {
      console.error('[gt]: The site diary could not be opened:', error)
      setFailed(true)
    })
  }, [siteDiaryId])
  const isOpen =
    SiteDiaryStore.siteDiarySummary.id === siteDiaryId && !SiteDiaryEditState.isSiteDiaryInitialising
  return isOpen ? children : <WaitingPage hasFailed={hasFailed} />
})

function WaitingPage({ hasFailed }: { hasFailed: boolean }) {
  useLeaveGuard(backToList)
  return (
    <div className="site-diary-page">
      <AppBar title={hasFailed ? t('siteDiary.header') : t('Loading')} onBack={backToList} />
      {hasFailed ? (
        <EmptyStateNotice icon="warning" primaryText={t('siteDiary.loadFailed')} />
      ) : (
        <SiteDiaryLoadingSkeleton />
      )}
    </div>
  )
}
