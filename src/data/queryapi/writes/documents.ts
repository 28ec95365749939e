/*
 * Sends proofs of competencies and inductions, and has stored documents e-mailed as attachments. A
 * proof passes through `sendOnce`, whose `send` step first settles on one stored picture and then
 * runs the mutation with its path. The exported uploads throw when the request fails, whereas the
 * e-mail functions return what `sendEmail` answers.
 */
import type { EntityId } from '../stores/entityTypes'
import { mergeImagesVertically } from '#/state/media'
import { getEmailRecipient } from '#/util/getEmailRecipient'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { nobodyCanTell, sendOnce, type Write } from '#/data/writing/sendOnce'
import { fetchFileBlob, uploadFile } from '#/data/files/uploadFile'
import { graphqlString } from '../fragment'
import { createSignedUploadUrl } from '../signedUploads'
import { sendEmail } from './email'

/** A picture that its input has uploaded already. */
interface UploadedPicture {
  name?: string
  size?: string
  /** Where the device has it. */
  url: string
  s3Path: string
}

/** A worker's proof of a competency or induction. */
export interface ComplianceRequest {
  compliance: { primary: string; value: unknown }
  issueDate?: string | null
  expiryDate?: string | null
  comments?: string
  email?: string
  attachment: UploadedPicture
  /** The back of a card. */
  secondaryAttachment?: UploadedPicture | null
}

/**
 * JSON drops undefined fields, so an induction without dates leaves them out, while a competency
 * sends them as null.
 */
const kinds = {
  competency: { operation: 'uploadCompetency', filename: 'comptency_upload.jpg', withoutDate: null },
  induction: { operation: 'uploadInduction', filename: 'induction_upload.png', withoutDate: undefined },
} as const

/** Front and back travel as one picture. Fails unless it was stored. */
async function attachmentOf(
  { attachment, secondaryAttachment }: ComplianceRequest,
  filename: string,
): Promise<string> {
  // A lone front is stored already, so its path is used without another upload.
  if (!secondaryAttachment) return attachment.s3Path
  const merged = await mergeImagesVertically(attachment, secondaryAttachment)
  return uploadFile((file) => createSignedUploadUrl(file.filename, 'competency-capture'), {
    filename,
    blob: await fetchFileBlob(merged),
  })
}

const proof: Write<ComplianceRequest & { kind: keyof typeof kinds }, QueryResult<unknown>, object> = {
  name: 'proof',
  find: nobodyCanTell,
  // Pictures count by their stored paths, and where the device has them makes no difference.
  // `kind` stays in, which keeps a competency apart from an induction with the same details.
  essence: ({ attachment, secondaryAttachment, ...said }) => ({
    ...said,
    photos: [attachment.s3Path, secondaryAttachment?.s3Path],
  }),
  // The joining and the upload are part of the try: if either rejects, the mutation is not
  // reached, and each run with a back picture uploads the joined one again.
  async send({ kind, ...request }, options) {
    const { operation, filename, withoutDate } = kinds[kind]
    const documentUpload = {
      document_name: request.compliance.primary,
      object: Number(request.compliance.value),
      expiry_date: request.expiryDate ?? withoutDate,
      issue_date: request.issueDate ?? withoutDate,
      comments: request.comments,
      email_to: request.email,
      attachment: await attachmentOf(request, filename),
    }
    // GraphQL variables can't stand for field names, so the operation is written into the text; it
    // comes from `kinds`, not from the request.
    const query = graphqlString`mutation ${operation}($documentUpload: DocumentUploadsCreate) {
      DocumentUploads { ${operation}(documentUpload: $documentUpload) { id } }
    }`
    return mutationClient.mutation({ query, variables: { documentUpload } }, true, options)
  },
}

const upload = (kind: keyof typeof kinds) => async (request: ComplianceRequest, draft: string) => {
  const answer = await sendOnce(proof, { ...request, kind }, { draft })
  // Callers get nothing back on success, so a failure has to reach them as an exception.
  if (!answer.success) throw answer.error
}

/** Both fail with the server's error when the request was not taken. */
export const uploadCompetency = upload('competency')
export const uploadInduction = upload('induction')

export interface EmailRequest {
  from?: string
  /** Addresses with commas between them. */
  recipient?: unknown
  subject?: string
  body?: string
}

/**
 * A recipient that is not a string gives an empty list.
 */
export const toEmailSummary = ({ from, recipient, subject, body }: EmailRequest) => ({
  from,
  recipients: typeof recipient === 'string' ? getEmailRecipient(recipient) : [],
  subject,
  body,
})

const emailAttachment =
  <Records extends 'Documents' | 'AssetDocuments'>(operation: string, records: Records) =>
  (id: EntityId, request: EmailRequest, draft: string) => {
    const query = graphqlString`mutation ${operation}($id: Int!, $email: EmailSummary!) {
      ${records} { emailAttachment(id: $id, email: $email) { emailSent } }
    }`
    // The mutation declares `Int!`, and an id may come as text: `'12'` becomes 12.
    const variables = { id: Number.parseInt(String(id), 10), email: toEmailSummary(request) }
    type Sent = Record<Records, { emailAttachment: { emailSent: boolean } }>
    // The operation is part of the letter, so the same mail about document 12 and asset document
    // 12 counts as two.
    return sendEmail({ operation, ...variables }, draft, (options) =>
      mutationClient.mutation<Sent>({ query, variables }, true, options),
    )
  }

export const emailDocumentAttachment = emailAttachment('emailDocumentAttachment', 'Documents')
export const emailAssetDocumentAttachment = emailAttachment('emailAssetDocumentAttachment', 'AssetDocuments')
