import { emailDocumentAttachment } from '#/data/queryapi/writes/documents'
import { EmailDocument } from '#/forms/email/EmailDocument'
import type { RouteProps } from '#/state/navigation/matchRoute'

export const EmailDocumentAttachment = ({ match }: RouteProps<'/myitems/documents/:id/email'>) => (
  <EmailDocument
    path={match.url}
    onSendEmail={(email, draft) => emailDocumentAttachment(match.params.id, email, draft)}
  />
)
