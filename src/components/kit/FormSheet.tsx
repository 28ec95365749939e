import { createContext, useContext, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { useIsHere } from '#/foundation/hooks'
import { arePicturesComing } from '#/state/media'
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

/** A sheet with a form in it. However it is closed, what was typed is given up only when the worker says so. */
export function FormSheet({ isOpen, onClose, children }: FormSheetProps) {
  const hasChanges = useRef(false)
  const [isAsking, setAsking] = useState(false)

  const setChanged = (isChanged: boolean) => {
    hasChanges.current = isChanged
  }
  const mayClose = () => {
    const isChanged = hasChanges.current || arePicturesComing()
    setAsking(isChanged)
    return !isChanged
  }
  const done = () => {
    setChanged(false)
    setAsking(false)
    onClose()
  }
  const cancel = () => {
    if (mayClose()) done()
  }
  return (
    <>
      <Sheet isOpen={isOpen} onClose={done} canDismiss={async () => mayClose()}>
        <FormSheetContext value={{ cancel, done, setChanged }}>{children}</FormSheetContext>
      </Sheet>
      <ConfirmCancelDialog
        isOpen={isAsking}
        onConfirm={done}
        onCancel={() => setAsking(false)}
        onDidDismiss={() => setAsking(false)}
      />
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
