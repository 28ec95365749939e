import { ThemeContext } from '@emotion/react'
import type { ReactNode } from 'react'
import '../styles/global'
import { appTheme } from './appTheme'
import { olderKitSlot } from './olderKitSlot'
import './setupKit'
import { AppThemeContext } from './ThemeContext'

/** The outermost wrapper of all that is seen: the theme and the global styles for everything beneath. */
export function ThemeRoot({ children }: { children?: ReactNode }) {
  return (
    <AppThemeContext value={appTheme}>
      <ThemeContext value={olderKitSlot}>
        <div className="theme-root">{children}</div>
      </ThemeContext>
    </AppThemeContext>
  )
}
