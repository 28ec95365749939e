import type { ReactNode } from 'react'
import { AppBar, type AppBarAction, type AppBarProps } from './AppBar'
import { FooterButtonBar, type FooterButton } from './FooterButtonBar'
import { useDocumentTitle } from '#/foundation/hooks'
import { usePicturesComing } from '#/state/media'
import './FormPage.css'

interface FormPageProps {
  /** Already translated. */
  title: string
  /** With a back button; `onClose` shows a cross in its place. */
  onBack?: () => void
  onClose?: () => void
  action?: AppBarAction
  status?: AppBarProps['status']
  /** Those that send, which are all but the ghosts, wait for pictures that are on their way to the form. */
  buttons?: readonly FooterButton[]
  /** What stands here is being sent: nothing can be added that would not go along. */
  waiting?: boolean
  children?: ReactNode
}

/** An older form over the whole page: its buttons stay in sight under it. */
export function FormPage(props: FormPageProps) {
  const { title, onBack, onClose, action, status, buttons, waiting, children } = props
  useDocumentTitle(title)
  const isWaiting = usePicturesComing()
  const shown = buttons?.map((button) =>
    isWaiting && button.variant !== 'ghost' ? { ...button, isDisabled: true } : button,
  )
  return (
    <div className="form-page">
      <AppBar title={title} onBack={onBack} onClose={onClose} secondaryAction={action} status={status} />
      <main inert={waiting}>{children}</main>
      {shown && <FooterButtonBar buttons={shown} />}
    </div>
  )
}
