import { isNative, getDevicePlatform } from './platform'
import { subscribeNative, type Unsubscribe } from './subscription'

export type KeyboardEventName = 'willShow' | 'didShow' | 'willHide' | 'didHide'

const events = {
  willShow: 'keyboardWillShow',
  didShow: 'keyboardDidShow',
  willHide: 'keyboardWillHide',
  didHide: 'keyboardDidHide',
} as const

/** The phone's on-screen keyboard; a browser tells nothing of its own. */
export function onKeyboard(event: KeyboardEventName, listener: () => void): Unsubscribe {
  if (!isNative()) return () => undefined
  return subscribeNative(listener, async (heard) => {
    const { Keyboard } = await import('@capacitor/keyboard')
    // The plug-in's overloads take one name each.
    return Keyboard.addListener(events[event] as 'keyboardDidHide', () => heard(undefined))
  })
}

/** Whoever types sees it: the input may lie under the keyboard, or under the buttons that it has pushed up. */
export const keepTypingInView = (): Unsubscribe =>
  onKeyboard('didShow', () => document.activeElement?.scrollIntoView({ block: 'nearest' }))

/** Some inputs hand over their text only when they are left; a way out of the page, or a tap on iOS, leaves none. */
export function leaveInput(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

export async function hideKeyboard(): Promise<void> {
  if (!isNative()) return
  const { Keyboard } = await import('@capacitor/keyboard')
  await Keyboard.hide()
}

/** The bar with "Done" above the keyboard, which only iOS has. */
export async function showKeyboardAccessoryBar(): Promise<void> {
  if (getDevicePlatform() !== 'iOS') return
  const { Keyboard } = await import('@capacitor/keyboard')
  await Keyboard.setAccessoryBarVisible({ isVisible: true })
}
