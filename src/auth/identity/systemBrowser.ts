import { closeInApp, onInAppClosed, openInApp } from '#/device/browser'
import { onAddressOpened } from '#/device/lifecycle'
import { OidcError, type AuthWindow } from '../OidcClient'

export const SIGN_IN_REDIRECT = 'quorvane-auth://login'

/** The redirect closes the page too: its address may arrive a moment later. */
const ANSWER_LIMIT = 1000

export function openSystemBrowser(): AuthWindow {
  return {
    go: (url, state) =>
      new Promise((resolve, reject) => {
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
    close: () => void closeInApp(),
  }
}
