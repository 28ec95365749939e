import { useEffect, useEffectEvent, useState } from 'react'
import { DialogStatus } from './DialogStatus'

const minimumLoading = 1500
const successShown = 800

/**
 * What a dialog shows of its operation's status: a result that comes at once waits until the dialog has been
 * on screen long enough to be understood, and a success hands back by itself.
 */
export function useHeldStatus(status: DialogStatus, onSuccess?: () => void) {
  const [presented, setPresented] = useState(false)
  const [shownLongEnough, setShownLongEnough] = useState(false)

  useEffect(() => {
    if (!presented) return
    const timer = setTimeout(() => setShownLongEnough(true), minimumLoading)
    return () => {
      clearTimeout(timer)
      setShownLongEnough(false)
    }
  }, [presented])

  const shown =
    shownLongEnough || status === DialogStatus.confirm || status === DialogStatus.idle
      ? status
      : DialogStatus.loading

  const succeed = useEffectEvent(() => onSuccess?.())
  useEffect(() => {
    if (shown !== DialogStatus.success) return
    const timer = setTimeout(() => succeed(), successShown)
    return () => clearTimeout(timer)
  }, [shown])

  return {
    shown,
    onPresented: () => setPresented(true),
    onDismissed: () => setPresented(false),
  }
}
