import { IonContent, IonSearchbar, IonToolbar } from '@ionic/react'
import type { ReactNode } from 'react'
import { Page } from './Page'
import { SheetHeader } from './Sheet'

export type ViewContext = 'page' | 'modal'

interface PickerFrameProps {
  viewContext: ViewContext
  title: string
  onBack?: () => void
  /** In a modal, in place of the arrow. */
  backText?: string
  actions?: ReactNode
  searchPlaceholder: string
  /** Each text at which the typing came to rest. */
  onSearch: (text: string) => void
  children: ReactNode
}

/** What all searchable pickers have in common: a page of its own, or the inside of a sheet. */
export function PickerFrame(props: PickerFrameProps) {
  const { viewContext, title, onBack, backText, actions, searchPlaceholder, onSearch, children } = props
  const search = (
    <IonToolbar>
      <IonSearchbar
        debounce={500}
        placeholder={searchPlaceholder}
        onIonInput={({ detail }) => onSearch(detail.value ?? '')}
      />
    </IonToolbar>
  )
  if (viewContext === 'page')
    return (
      <Page title={title} onBack={onBack} actions={actions} toolbar={search}>
        {children}
      </Page>
    )
  return (
    <>
      <SheetHeader title={title} onBack={onBack} backText={backText} actions={actions}>
        {search}
      </SheetHeader>
      <IonContent>{children}</IonContent>
    </>
  )
}
