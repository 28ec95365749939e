import { repeatable } from '../clients/ApiClient'
import { mutationClient } from '../clients/GraphQLBatchClient'
import type { SignedAddress } from '../files/uploadFile'

interface Signer {
  /** The operation's name. */
  operation: string
  /** Where the query API has it. */
  module: string
  field: string
}

const signers = {
  'docket-capture': { operation: 'createDocketSignedUrl', module: 'Dockets', field: 'createSignedUrl' },
  'competency-capture': {
    operation: 'createAttachmentUrl',
    module: 'DocumentUploads',
    field: 'createSignedAttachmentUrl',
  },
  'note-image': { operation: 'createNoteSignedUrl', module: 'SiteDiary', field: 'createNoteSignedUrl' },
  'journal-image': {
    operation: 'createJournalSignedUrl',
    module: 'JournalEntries',
    field: 'createJournalSignedUrl',
  },
  'profile-image': { operation: 'createProfileImageSignedUrl', module: 'Users', field: 'createSignedUrl' },
  'digital-docket': {
    operation: 'createDigitalDocketSignedUrl',
    module: 'DigitalDockets',
    field: 'createSignedUrl',
  },
} satisfies Record<string, Signer>

export type UploadKind = keyof typeof signers

/** An address to which a file of that name may be sent; null when the server gives none, which is reported. */
export function createSignedUploadUrl(
  filename: string,
  kind: UploadKind,
  showDialog = true,
): Promise<SignedAddress | null> {
  return sign(signers[kind], '$filename: String!', 'filename: $filename', { filename }, showDialog)
}

export const createDocketSignedUrl = (filename: string) => createSignedUploadUrl(filename, 'docket-capture')

/** For the files of answers. Whoever sends these tells the user what became of them, once for all. */
export const createDigitalDocketSignedUrl = (filename: string) =>
  createSignedUploadUrl(filename, 'digital-docket', false)

export function createSignedFormFileUrl(formId: number, filename: string): Promise<SignedAddress | null> {
  return sign(
    { operation: 'createSignedFormFileUrl', module: 'FormResults', field: 'createSignedUrl' },
    '$formId: Int!, $filename: String!',
    'form_id: $formId, filename: $filename',
    { formId, filename },
    false,
  )
}

async function sign(
  { operation, module, field }: Signer,
  declared: string,
  given: string,
  variables: Record<string, unknown>,
  showDialog: boolean,
): Promise<SignedAddress | null> {
  const query = `mutation ${operation}(${declared}) { ${module} { ${field}(${given}) { url path } } }`
  type Answer = Record<string, Record<string, SignedAddress | null> | null>
  const answer = await mutationClient.mutation<Answer>({ query, variables }, showDialog, repeatable)
  return (answer.success && answer.body[module]?.[field]) || null
}
