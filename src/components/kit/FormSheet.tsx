import { createContext, useContext, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { useIsHere } from '#/foundation/hooks'
import { arePicturesComing } from '#/state/media'
import { useLeaveQuestion } from '#/state/navigation/useLeaveGuard'
import { ConfirmCancelDialog } from './ConfirmCancelDialog'
import { Sheet } from './Sheet'

interface FormSheetActions {
  /** Asks first when there is something to lose. */
  cancel: () => void
  /** Closes it without a question. */
  done: () => void
  setChanged: (isChanged: boolean) => void
}

const nothing = () => undefined
const FormSheetContext = createContext<FormSheetActions>({
  cancel: nothing,
  done: nothing,
  setChanged: nothing,
})

interface FormSheetProps {
  isOpen: boolean
  onClose: () => void
  children: ReactNode
}

/**
 * A sheet with a form in it. However it is closed, also together with its page, what was typed is given up only when the
 * worker says so.
 */
export function FormSheet({ isOpen, onClose, children }: FormSheetProps) {
  const hasChanges = useRef(false)
  /** What the worker is asked about: it follows when they give up what they have typed. */
  const [wish, setWish] = useState<() => void>()
  const stay = () => setWish(undefined)

  const setChanged = (isChanged: boolean) => {
    hasChanges.current = isChanged
  }
  const may = (close: () => void) => {
    const isChanged = hasChanges.current || arePicturesComing()
    setWish(isChanged ? () => close : undefined)
    return !isChanged
  }
  const done = () => {
    setChanged(false)
    stay()
    onClose()
  }
  const cancel = () => {
    if (may(done)) done()
  }
  useLeaveQuestion(
    isOpen &&
      ((go) => {
        const leave = () => {
          done()
          go()
        }
        if (may(leave)) leave()
      }),
  )
  return (
    <>
      <Sheet isOpen={isOpen} onClose={done} canDismiss={async () => may(done)}>
        <FormSheetContext value={{ cancel, done, setChanged }}>{children}</FormSheetContext>
      </Sheet>
      <ConfirmCancelDialog isOpen={!!wish} onConfirm={() => wish?.()} onCancel={stay} onDidDismiss={stay} />
    </>
  )
}

/**
 * For what stands in a `FormSheet`: the ways to close it. `done` may come after a long wait: the worker may have closed the
 * sheet by then, and have opened it for something else.
 */
export function useFormSheet(): Pick<FormSheetActions, 'cancel' | 'done'> {
  const { cancel, done } = useContext(FormSheetContext)
  const isHere = useIsHere()
  return {
    cancel,
    done: () => {
      if (isHere()) done()
    },
  }
}

/** Stands in the form and tells the sheet whether there is something to lose. */
export function UnsavedChanges({ exist }: { exist: boolean }) {
  const { setChanged } = useContext(FormSheetContext)
  const tell = useEffectEvent(setChanged)
  useEffect(() => tell(exist), [exist])
  return null
}
