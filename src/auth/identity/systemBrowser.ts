import { closeInApp, onInAppClosed, openInApp } from '#/device/browser'
import { onAddressOpened } from '#/device/lifecycle'
import { OidcError, type AuthWindow } from '../OidcClient'

export const SIGN_IN_REDIRECT = 'quorvane-auth://login'

/** The redirect closes the page too: its address may arrive a moment later. */
const ANSWER_LIMIT = 1000

export function openSystemBrowser(): AuthWindow {
  let isOpen = false
  return {
    go: (url, state) =>
      new Promise((resolve, reject) => {
        isOpen = true
        const end = () => stops.forEach((stop) => stop())
        const stops = [
          onAddressOpened((address) => {
            if (!address.startsWith(SIGN_IN_REDIRECT)) return
            const back = new URL(address)
            if (back.searchParams.get('state') !== state) return
            end()
            resolve(back)
          }),
          onInAppClosed(() => {
            isOpen = false
            setTimeout(() => {
              end()
              reject(new OidcError('closed'))
            }, ANSWER_LIMIT)
          }),
        ]
        openInApp(url.href).catch((error: unknown) => {
          end()
          reject(error)
        })
      }),
    // The user may have closed it, and opened another one since.
    close: () => isOpen && void closeInApp(),
  }
}
