import type { ReactNode } from 'react'
import { appTheme } from './appTheme'
import { AppThemeContext } from './ThemeContext'

/** The outermost wrapper of all that is seen: the theme for everything beneath, and the page's own rules. */
export function ThemeRoot({ children }: { children?: ReactNode }) {
  return (
    <AppThemeContext.Provider value={appTheme}>
      <div style={{ fontSize: '2rem' }}>{children}</div>
    </AppThemeContext.Provider>
  )
}
