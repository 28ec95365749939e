import { IonIcon, IonSpinner } from '@ionic/react'
import { alertCircleOutline, chevronForward, closeOutline, informationCircleOutline } from 'ionicons/icons'
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { classNames } from './classNames'
import './Banner.css'

export interface BannerProps {
  /** "globalBanner" stays at the top of the screen, "inline" has round corners. */
  displayType?: 'globalBanner' | 'inline' | 'localBanner'
  messageType: 'info' | 'alert' | 'loading'
  primaryText: string
  secondaryText?: string
  secondaryElement?: ReactNode
  onClick?: () => void
  onClose?: () => void
}

export function Banner({
  displayType = 'localBanner',
  messageType,
  primaryText,
  secondaryText,
  secondaryElement,
  onClick,
  onClose,
}: BannerProps) {
  const banner = (
    <div
      className={classNames('banner', messageType === 'alert' && 'alert', displayType, onClick && 'tappable')}
      role={messageType === 'alert' ? 'alert' : 'status'}
      onClick={onClick}
    >
      {messageType === 'loading' ? (
        <IonSpinner name="crescent" color="primary" className="banner-spinner" />
      ) : (
        <IonIcon
          icon={messageType === 'alert' ? alertCircleOutline : informationCircleOutline}
          color={messageType === 'alert' ? 'danger' : 'primary'}
          className="banner-icon"
        />
      )}
      <div className="banner-texts">
        <div className="body-3">{primaryText}</div>
        {secondaryText && <div className="body-3 banner-secondary">{secondaryText}</div>}
        {secondaryElement}
      </div>
      {onClose ? (
        <button
          type="button"
          className="banner-close"
          aria-label="close"
          onClick={(event) => {
            event.stopPropagation()
            onClose()
          }}
        >
          <IonIcon icon={closeOutline} className="banner-icon" />
        </button>
      ) : (
        onClick && <IonIcon icon={chevronForward} className="banner-icon" />
      )}
    </div>
  )
  return displayType === 'globalBanner' ? <WithSpacer>{banner}</WithSpacer> : banner
}

/** Leaves the page as much room as the banner takes, so that nothing lies hidden under it. */
function WithSpacer({ children }: { children: ReactNode }) {
  const holder = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState(0)

  useLayoutEffect(() => {
    const banner = holder.current?.firstElementChild
    if (!banner) return
    const measure = () => setHeight(banner.getBoundingClientRect().height)
    measure()
    if (typeof ResizeObserver === 'undefined') return
    const observer = new ResizeObserver(measure)
    observer.observe(banner)
    return () => observer.disconnect()
  }, [])

  return (
    <>
      <div ref={holder} className="banner-holder">
        {children}
      </div>
      <div style={{ height: `calc(${height}px - var(--ion-safe-area-top, 0px))` }} />
    </>
  )
}
