import { useState } from 'react'
import { leaveInput } from '#/device/keyboard'

export type FormAction = 'clear' | 'save' | 'preview' | 'submit'

/** Which of the host's handlers run. One that fails is over, too: the answers are still there to try again. */
export function useRunning() {
  const [running, setRunning] = useState<readonly FormAction[]>([])
  const run = async (action: FormAction, handler: () => unknown) => {
    leaveInput()
    setRunning((others) => [...others, action])
    try {
      await handler()
    } catch (error) {
      console.error(`[gt]: The ${action} of a form failed:`, error)
    } finally {
      setRunning((others) => others.toSpliced(others.indexOf(action), 1))
    }
  }
  return { running, run }
}
