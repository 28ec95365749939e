/*
 * Shows an e-mail form on a layer of its own and wraps the host's sending. After a success it
 * waits for a dialog and then closes the layer, while a failure leaves the form open for another
 * try.
 */
import { ActionBarScreen } from '#/components/classic/ActionBarScreen'
import { CancelButton } from '#/components/classic/CancelButton'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import type { Email } from './emailFields'
import { EmailForm } from './EmailForm'

interface EmailDocumentProps {
  /** The route's path. */
  path: string
  onSendEmail: (email: Email, draft: string) => Promise<{ success: boolean }>
}

/** A layer of its own, to send a document by e-mail. */
export function EmailDocument({ path, onSendEmail }: EmailDocumentProps) {
  const send = async (email: Email, draft: string) => {
    // Taken before the first wait, to compare with later: popModal after the user has moved on
    // would close some other layer.
    const { actionId } = RouteStore
    const outcome = await onSendEmail(email, draft)
    if (outcome.success) {
      await DialogStore.open({ title: 'Success', body: 'EmailSent' })
      // The user may have gone meanwhile.
      if (RouteStore.actionId === actionId) RouteStore.popModal()
    }
    // EmailForm reads success from it, to mark the e-mail as sent or to offer sending again.
    return outcome
  }
  return (
    <ActionBarScreen title="myitems.documents.emailDocument" location={path}>
      <ActionBarScreen.Content>
        <EmailForm title={null} onSendEmail={send} />
      </ActionBarScreen.Content>
      <ActionBarScreen.ActionBarButtons grow>
        <CancelButton onClick={RouteStore.popModal} />
      </ActionBarScreen.ActionBarButtons>
    </ActionBarScreen>
  )
}
