import type { MouseEvent } from 'react'
import type { RouteValues } from '#/state/navigation/resolveRoute'
import type { RoutePattern } from '#/state/navigation/routes'
import type { AccessRole } from '#/state/settings/accessRoles'
import type { PlatformSettingKey, PlatformSettings } from '#/state/settings/platformSettings'
import type { IconName } from './iconPictures'

interface SettingMatch {
  setting: PlatformSettingKey
  value: number
}

/** One row of a menu. */
export interface MenuEntry {
  /** The first line without it. */
  key?: string
  icon: IconName
  /** Already translated. */
  primaryText: string
  secondaryText?: string
  /** Only for users who hold this role. */
  permission?: AccessRole
  /** Any match of a list hides the entry; any of `and` does, and so do all of `or` together. */
  hideSettings?: readonly SettingMatch[] | { and?: readonly SettingMatch[]; or?: readonly SettingMatch[] }
  displayWhenOffline?: boolean
  disable?: boolean
  location?: RoutePattern | { path: RoutePattern; params?: RouteValues }
  /** Without a `location`. */
  onClick?: (event: MouseEvent) => void
  analyticsFn?: () => void
}

export function isEntryShown(
  { permission, hideSettings = [] }: Pick<MenuEntry, 'permission' | 'hideSettings'>,
  accessRoles: ReadonlySet<string>,
  settings: PlatformSettings,
): boolean {
  if (permission && !accessRoles.has(permission)) return false
  // A setting that is missing or no number matches nothing.
  const matches = ({ setting, value }: SettingMatch) => parseInt(String(settings[setting]), 10) === value
  if ('some' in hideSettings) return !hideSettings.some(matches)
  const { and = [], or = [] } = hideSettings
  return !and.some(matches) && !(or.length > 0 && or.every(matches))
}
