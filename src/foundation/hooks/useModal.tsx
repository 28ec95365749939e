import { IonPage, useIonModal } from '@ionic/react'
import {
  createContext,
  Fragment,
  useContext,
  useEffect,
  useMemo,
  useState,
  type ComponentType,
  type ReactNode,
} from 'react'

interface ModalPresenter {
  presentingElement?: HTMLElement
  /** Stands around what every modal shows. */
  Around: ComponentType<{ children?: ReactNode }>
}

const ModalPresenterContext = createContext<ModalPresenter>({ Around: Fragment })

/**
 * The page that modals are presented over. The kit renders a modal outside the tree of the screen that opens it:
 * `modalRoot` gives it the providers that it would miss there.
 */
export function ModalPresenterProvider(props: {
  children?: ReactNode
  modalRoot?: ComponentType<{ children?: ReactNode }>
}) {
  const [element, setElement] = useState<HTMLElement | null>(null)
  const Around = props.modalRoot ?? Fragment
  const presenter = useMemo(() => ({ presentingElement: element ?? undefined, Around }), [element, Around])
  return (
    <IonPage ref={setElement}>
      <ModalPresenterContext.Provider value={presenter}>{props.children}</ModalPresenterContext.Provider>
    </IonPage>
  )
}

type ModalOptions = NonNullable<Parameters<ReturnType<typeof useIonModal>[0]>[0]>

/** Shows a component as a card over the page; the modal goes with the element that uses the hook. */
export function useModal<Props extends object>(
  Content: ComponentType<Props>,
  props: Props,
  options?: ModalOptions,
): { open: () => void; close: () => void } {
  const presenter = useContext(ModalPresenterContext)
  const { presentingElement, Around } = presenter
  const [present, dismiss] = useIonModal(
    // A modal may open another one.
    <ModalPresenterContext.Provider value={presenter}>
      <Around>
        <Content {...props} />
      </Around>
    </ModalPresenterContext.Provider>,
  )
  useEffect(() => () => dismiss(), [dismiss])
  return { open: () => present({ presentingElement, ...options }), close: () => dismiss() }
}
