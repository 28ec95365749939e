import type { ReactNode } from 'react'
import { AppBar, type AppBarAction, type AppBarProps } from './AppBar'
import { FooterButtonBar, type FooterButton } from './FooterButtonBar'
import { useDocumentTitle } from '#/foundation/hooks'
import './FormPage.css'

interface FormPageProps {
  /** Already translated. */
  title: string
  /** With a back button; `onClose` shows a cross in its place. */
  onBack?: () => void
  onClose?: () => void
  action?: AppBarAction
  status?: AppBarProps['status']
  buttons?: readonly FooterButton[]
  children?: ReactNode
}

/** An older form over the whole page: its buttons stay in sight under it. */
export function FormPage({ title, onBack, onClose, action, status, buttons, children }: FormPageProps) {
  useDocumentTitle(title)
  return (
    <div className="form-page">
      <AppBar title={title} onBack={onBack} onClose={onClose} secondaryAction={action} status={status} />
      <main>{children}</main>
      {buttons && <FooterButtonBar buttons={buttons} />}
    </div>
  )
}
