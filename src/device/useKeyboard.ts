import { useEffect, useState } from 'react'
import { onKeyboard } from './keyboard'

/** Whether the phone's keyboard covers the lower part of the screen. */
export function useKeyboardVisible(): [visible: boolean] {
  const [visible, setVisible] = useState(false)
  useEffect(() => {
    const stopShow = onKeyboard('willShow', () => setVisible(true))
    const stopHide = onKeyboard('willHide', () => setVisible(false))
    return () => {
      stopShow()
      stopHide()
    }
  }, [])
  return [visible]
}

/** Takes back the scrolling of the whole page with which a web view makes room for the keyboard. */
export function useScrollTopOnKeyboard(): void {
  useEffect(() => onKeyboard('didShow', () => window.scrollTo(0, 0)), [])
}
