import { createContext, useContext } from 'react'
import { appTheme, type AppTheme } from './appTheme'

export const AppThemeContext = createContext<AppTheme>(appTheme)
export const useAppTheme = (): AppTheme => useContext(AppThemeContext)
