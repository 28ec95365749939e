/*
 * Draws a single banner with its icon, text and close button. It runs no timer and does not remove
 * itself: it reports through `onClose`, and the parent sets `isLeaving` and takes it away.
 */
import { IonSpinner } from '@ionic/react'
import type { ReactElement } from 'react'
import type { BannerMessage, MessageVariant } from '#/util/MessageService'
import { Icon } from './Icon'
import { IconButton } from './IconButton'
import { Typography } from './Typography'
import { classNames } from '../kit/classNames'
import './MessageBanner.css'

/**
 * A variant without an entry, such as `action`, gets the spinner instead.
 */
const icons: Partial<Record<MessageVariant, ReactElement>> = {
  warning: <Icon name="warning" color="warning" dataTestId="message-warning-icon" />,
  success: <Icon name="complete" color="success" dataTestId="message-success-icon" />,
  info: <Icon name="info" color="selected" dataTestId="message-info-icon" />,
  error: <Icon name="failed" color="error" dataTestId="message-error-icon" />,
}

export interface MessageBannerProps {
  message: BannerMessage
  /**
   * Only adds the class `leaving`; the banner is still rendered meanwhile.
   */
  isLeaving: boolean
  onClose: () => void
}

export function MessageBanner({ message, isLeaving, onClose }: MessageBannerProps) {
  // An `action` banner has no close button, so without an `onClick` the user has no means here to
  // dismiss it.
  const { variant, text, onClick } = message
  return (
    <div
      className={classNames('message-banner', isLeaving && 'leaving', onClick && 'tappable')}
      role={variant === 'error' ? 'alert' : 'status'}
      data-testid="global-message-component"
      onClick={
        onClick &&
        (() => {
          // The action runs before the closing, so if it throws the banner stays. Without an
          // action the banner gets no click handler at all.
          onClick()
          onClose()
        })
      }
    >
      {icons[variant] ?? <IonSpinner name="crescent" className="message-banner-spinner" />}
      <Typography
        color="white"
        noPadding
        className="message-banner-text"
        dataTestId="global-component-description"
      >
        {text}
      </Typography>
      {variant !== 'action' && (
        <IconButton
          name="close"
          color="white"
          className="message-banner-close"
          onClick={(event) => {
            // Closing is no tap on the banner.
            event.stopPropagation()
            onClose()
          }}
        />
      )}
    </div>
  )
}
