import { IonPage } from '@ionic/react'
import { createContext, useContext, useState, type ReactNode } from 'react'

/** The page or sheet over which the next one shows as a card. */
export const PageElementContext = createContext<HTMLElement | undefined>(undefined)

/** A page of the kit that offers its element to the modals opened from it, which then show as a card over it. */
export function PageElementProvider({ children }: { children?: ReactNode }) {
  const [element, setElement] = useState<HTMLElement | null>(null)
  return (
    <IonPage ref={setElement}>
      <PageElementContext.Provider value={element ?? undefined}>{children}</PageElementContext.Provider>
    </IonPage>
  )
}

export const usePageElement = (): HTMLElement | undefined => useContext(PageElementContext)
