import { useIonToast } from '@ionic/react'
import { close } from 'ionicons/icons'
import { useMemo } from 'react'
import { t } from '../texts/translator'

type ToastOptions = Exclude<Parameters<ReturnType<typeof useIonToast>[0]>[0], string>
type Toast = (message: string, options?: ToastOptions) => void

/** The header of the page or modal that reaches the top of the screen. */
const topHeader = () =>
  [...document.querySelectorAll<HTMLElement>('ion-header, .screen-app-bar')].findLast((header) => {
    const { top, height } = header.getBoundingClientRect()
    return height > 0 && top >= 0 && top < 100
  })

/** Nothing lies over the place where somebody has just begun to sign. */
const isSigning = () => !!document.querySelector('ion-modal:not(.overlay-hidden) .signature-pad')

const defaults = (): ToastOptions => ({
  // The header's buttons can be tapped meanwhile.
  ...(isSigning() ? { position: 'bottom' } : { position: 'top', positionAnchor: topHeader() }),
  duration: 800,
  buttons: [{ side: 'end', icon: close, role: 'cancel', htmlAttributes: { 'aria-label': t('Close') } }],
})

/** Short messages at the top of the screen. A new one takes the place of the one before. */
export function useToast(): Record<'info' | 'success' | 'error', Toast> {
  const [present, dismiss] = useIonToast()
  return useMemo(() => {
    const toast =
      (cssClass?: string): Toast =>
      async (message, options) => {
        // The kit drops a message while another one of the same hook is on screen.
        await dismiss()
        await present({ ...defaults(), cssClass, message, ...options })
      }
    return { info: toast(), success: toast('toast-success'), error: toast('toast-error') }
  }, [present, dismiss])
}
