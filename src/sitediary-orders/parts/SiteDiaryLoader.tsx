import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { onBackground } from '#/device/lifecycle'
import { t } from '#/foundation/texts/translator'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { keepDraft } from '../loading/drafts'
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
    const keep = () =>
      void keepDraft().catch((error: unknown) => console.error('[gt]: The site diary was not kept:', error))
    const stop = onBackground(keep)
    return () => {
      stop()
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

/** What was half loaded is read anew the next time. */
function stopWaiting() {
  SiteDiaryEditState.giveUp()
  SiteDiaryStore.setSummary({ id: null })
  backToList()
}

function WaitingPage({ hasFailed }: { hasFailed: boolean }) {
  useLeaveGuard(stopWaiting)
  return (
    <div className="site-diary-page">
      <AppBar title={hasFailed ? t('siteDiary.header') : t('Loading')} onBack={stopWaiting} />
      {hasFailed ? (
        <EmptyStateNotice icon="warning" primaryText={t('siteDiary.loadFailed')} />
      ) : (
        <SiteDiaryLoadingSkeleton />
      )}
    </div>
  )
}
