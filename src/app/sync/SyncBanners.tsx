import { useEffect, useRef, type ReactNode } from 'react'
import { Transition } from 'react-transition-group'
import { Banner } from '#/components/kit/Banner'
import { onceLoaded } from '#/components/onceLoaded'
import { useModal } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useSyncBanner } from '#/data/useSyncBanner'
import './SyncBanners.css'

const FailedSyncModal = onceLoaded(async () => (await import('./FailedSyncModal')).FailedSyncModal)

const SLIDE_MS = 350

interface SlidingProps {
  isShown: boolean
  onShown?: () => void
  onGone?: () => void
  children: ReactNode
}

/** Comes down from above the screen and leaves the same way. */
function Sliding({ isShown, onShown, onGone, children }: SlidingProps) {
  const node = useRef<HTMLDivElement>(null)
  return (
    <Transition
      in={isShown}
      nodeRef={node}
      timeout={SLIDE_MS}
      mountOnEnter
      unmountOnExit
      onEntered={onShown}
      onExited={onGone}
    >
      {(state) => (
        <div ref={node} className={`sync-banner ${state}`}>
          {children}
        </div>
      )}
    </Transition>
  )
}

/** Tells the worker that changes made without a connection are being sent, and which could not be. */
export function SyncBanners() {
  const sync = useSyncBanner()
  const { failedOperationsCount: count, setSyncingExitTransitionDone } = sync
  const modal: ReturnType<typeof useModal> = useModal(FailedSyncModal, {
    services: sync.failedOperations,
    graphServices: sync.failedGraphOperations,
    onClose: () => modal.close(),
  })
  const { close } = modal
  const closeModal = useRef(close)
  useEffect(() => {
    closeModal.current = close
  })
  useEffect(() => {
    if (count === 0) closeModal.current()
  }, [count])

  return (
    <>
      <Sliding
        isShown={sync.showSyncingBanner}
        onShown={() => setSyncingExitTransitionDone(false)}
        onGone={() => setSyncingExitTransitionDone(true)}
      >
        <Banner
          displayType="globalBanner"
          messageType="loading"
          primaryText={t('offline.banner.primary.syncing')}
          secondaryText={t('offline.banner.secondary.syncing')}
        />
      </Sliding>
      <Sliding isShown={sync.showErrorBanner}>
        <Banner
          displayType="globalBanner"
          messageType="alert"
          primaryText={t(`offline.banner.primary.syncFailed${count > 1 ? '.multi' : ''}`, count)}
          secondaryText={t('offline.banner.secondary.syncFailed')}
          onClick={modal.open}
        />
      </Sliding>
    </>
  )
}
