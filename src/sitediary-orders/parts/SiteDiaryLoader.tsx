import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { whyMissing } from '#/data/reading/whyMissing'
import { t } from '#/foundation/texts/translator'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { useOpenDiary } from '../loading/useOpenDiary'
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
  const hasFailed = useOpenDiary(siteDiaryId)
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
        <EmptyStateNotice icon="warning" primaryText={whyMissing('siteDiary.loadFailed')} />
      ) : (
        <SiteDiaryLoadingSkeleton />
      )}
    </div>
  )
}
