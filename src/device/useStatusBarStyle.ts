import { setStatusBar } from './statusBar'
import { useUpdateEffect } from '#/util/useUpdateEffect'

/** A dark status bar each time `active` turns true, the light one again when it ends or the screen closes. */
export function useStatusBarStyle(active: boolean, colour = '#000000'): void {
  useUpdateEffect(() => {
    if (!active) return
    void setStatusBar(colour, 'dark')
    return () => void setStatusBar('#ffffff', 'light')
  }, [active])
}
