import { isNative } from './platform'

/** "dark" is for dark backgrounds (light texts), "light" for light ones. */
export type StatusBarStyle = 'dark' | 'light'

/** Does nothing in a browser, and never fails: no screen depends on the colour behind the clock. */
export async function setStatusBar(background: string, style: StatusBarStyle): Promise<void> {
  if (!isNative()) return
  try {
    const { StatusBar, Style } = await import('@capacitor/status-bar')
    await StatusBar.setBackgroundColor({ color: background })
    await StatusBar.setStyle({ style: style === 'dark' ? Style.Dark : Style.Light })
  } catch (error) {
    console.warn('[gt]: Unable to colour the status bar:', error)
  }
}
