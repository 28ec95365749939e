import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { onBackground } from '#/device/lifecycle'
import { subscribePage } from '#/device/subscription'
import { t } from '#/foundation/texts/translator'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { followDraft, keepDraft } from '../loading/drafts'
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
  useEffect(() => {
    const keep = () => void keepDraft()
    const stops = [onBackground(keep), subscribePage(window, 'blur', keep), followDraft()]
    return () => {
      stops.forEach((stop) => stop())
      keep()
    }
  }, [])
  const isOpen =
    SiteDiaryStore.siteDiarySummary.id === siteDiaryId && !SiteDiaryEditState.isSiteDiaryInitialising
  // A page that slides out stays as it was, though its diary is closed.
  const [wasOpen, setWasOpen] = useState(false)
  if (isOpen && !wasOpen) setWasOpen(true)
  return isOpen || wasOpen ? children : <WaitingPage hasFailed={hasFailed} />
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
