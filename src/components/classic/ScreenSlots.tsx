import { IonSpinner } from '@ionic/react'
import type { ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'
import { classNames } from '../kit/classNames'

interface CheckboxProps {
  /** A translation key. */
  label: string
  isChecked: boolean
  onToggle: (isChecked: boolean) => void
}

function Checkbox({ label, isChecked, onToggle }: CheckboxProps) {
  return (
    <label className="screen-checkbox">
      <Typography color="hint" noWrap>
        {t(label)}
      </Typography>
      <input type="checkbox" checked={isChecked} onChange={(event) => onToggle(event.target.checked)} />
    </label>
  )
}

/** At the right end of the app bar. */
export function AppBarButtons({ children }: { children?: ReactNode }) {
  return <div className="screen-app-bar-buttons">{children}</div>
}
AppBarButtons.displayName = 'Screen.AppBarButtons'
AppBarButtons.Checkbox = Checkbox

/** Between the app bar and whatever else stands over the content. */
export function Header({ children }: { children?: ReactNode }) {
  return children
}

/** Under the app bar: tabs, a search field, banners. */
export function SubToolbar({ children }: { children?: ReactNode }) {
  return <div className="screen-sub-toolbar">{children}</div>
}

export interface ContentProps {
  isLoading?: boolean
  className?: string
  children?: ReactNode
}

/** The page's body. */
export function Content({ isLoading = false, className, children }: ContentProps) {
  return (
    <div className={classNames('screen-body', className)} aria-busy={isLoading}>
      {isLoading && <IonSpinner name="crescent" color="primary" className="screen-body-spinner" />}
      {children}
    </div>
  )
}

export interface ToolbarButtonsProps {
  /** The buttons share the width. */
  grow?: boolean
  /** A hint beside the buttons; `text` is a translation key. */
  helper?: { text: string; icon?: IconName } | null
  children?: ReactNode
}

/** The page's action buttons, under the content. */
export function ToolbarButtons({ grow = false, helper, children }: ToolbarButtonsProps) {
  return (
    <div className={classNames('screen-toolbar', grow && 'grow')}>
      {helper && (
        <div className="screen-toolbar-helper">
          {helper.icon && <Icon name={helper.icon} size="medium" />}
          <Typography size="medium" noPadding>
            {t(helper.text)}
          </Typography>
        </div>
      )}
      <div className="screen-toolbar-buttons">{children}</div>
    </div>
  )
}
