/*
 * Draws an icon and a line of text in one of two wrappers: a button when there is an `onClick`,
 * else a `div` with the role `status`, which tells screen readers about a changed text.
 */
import type { ReactNode } from 'react'
import { Icon } from '#/components/classic/Icon'
import type { IconName } from '#/components/classic/iconPictures'
import { classNames } from '#/components/kit/classNames'
import './FormBanner.css'

interface FormBannerProps {
  icon: IconName
  /** Something runs. */
  isTurning?: boolean
  /**
   * Goes into the class name as it stands.
   */
  look?: 'locked' | 'failed'
  onClick?: () => void
  children: ReactNode
}

/** One line under the title that says how it stands with the form. */
export function FormBanner({ icon, isTurning = false, look, onClick, children }: FormBannerProps) {
  const className = classNames('form-banner', look, isTurning && 'turning')
  const content = (
    <>
      <Icon name={icon} size="medium" />
      <span>{children}</span>
    </>
  )
  return onClick ? (
    <button type="button" className={className} onClick={onClick}>
      {content}
    </button>
  ) : (
    <div className={className} role="status">
      {content}
    </div>
  )
}
