/*
 * Shows the email form for an asset's document and sends it by the document id in the route; the
 * form's path is the page's own address.
 */
import { emailAssetDocumentAttachment } from '#/data/queryapi/writes/documents'
import { EmailDocument } from '#/forms/email/EmailDocument'
import type { RouteProps } from '#/state/navigation/matchRoute'

type EmailRoute = RouteProps<'/myitems/asset/:id/document/:documentId/email'>

export const EmailAssetDocumentAttachment = ({ match }: EmailRoute) => (
  <EmailDocument
    path={match.url}
    onSendEmail={(email, draft) => emailAssetDocumentAttachment(match.params.documentId, email, draft)}
  />
)
