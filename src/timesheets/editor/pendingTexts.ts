import { useEffect, useRef, useState } from 'react'
import { useSteady } from '#/foundation/hooks'
import { onSessionEnd } from '#/util/sessionEnd'

/** A text that is being typed reaches the record when the typing rests this long, or the field is left. */
const REST_MS = 500

const pending = new Set<() => void>()

/** Before a save, or any way out: what was typed last may not have reached the record yet. */
export const writePendingTexts = (): void => [...pending].forEach((write) => write())
onSessionEnd(writePendingTexts)

/** A text field that writes into the timesheet. Each keystroke there would draw the whole form anew. */
export function usePendingText(value: string | null, write: (text: string) => void) {
  const stored = value ?? ''
  const [typed, setTyped] = useState<string>()
  // What comes from elsewhere shows as soon as nothing is being typed.
  if (typed === stored) setTyped(undefined)
  const writeNewest = useSteady(write)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const writeNow = useRef<() => void>(undefined)

  const forget = () => {
    clearTimeout(timer.current)
    if (writeNow.current) pending.delete(writeNow.current)
    writeNow.current = undefined
  }
  // A form can go while its page stays, as when the connection does.
  useEffect(() => () => writeNow.current?.(), [])

  return {
    text: typed ?? stored,
    onInput(typed: string) {
      setTyped(typed)
      forget()
      writeNow.current = () => {
        forget()
        writeNewest(typed)
      }
      pending.add(writeNow.current)
      timer.current = setTimeout(writeNow.current, REST_MS)
    },
    onBlur: () => writeNow.current?.(),
  }
}
