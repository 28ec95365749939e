import type { ReactNode } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { FooterButtonBar, type FooterButton } from '#/components/classic/FooterButtonBar'
import { useDocumentTitle } from '#/foundation/hooks'
import './FormPage.css'

interface FormPageProps {
  /** Already translated. */
  title: string
  onBack: () => void
  buttons?: readonly FooterButton[]
  children?: ReactNode
}

/** An older form over the whole page: its buttons stay in sight under it. */
export function FormPage({ title, onBack, buttons, children }: FormPageProps) {
  useDocumentTitle(title)
  return (
    <div className="form-page">
      <AppBar title={title} onBack={onBack} />
      <main>{children}</main>
      {buttons && <FooterButtonBar buttons={buttons} />}
    </div>
  )
}
