import { files } from '#/device/files'
import { host } from './host'

/** One answer of a form result or docket, as far as its files are concerned. */
export interface AnswerWithFiles {
  /** One local address for each file. */
  attachments?: string[]
  filenames?: string[]
  /** Where each file lies in object storage; empty while it is not uploaded. */
  filepaths?: (string | null | undefined)[]
  [field: string]: unknown
}

/** Where the files of drafts lie on the device, in a folder for each draft. */
export type AttachmentRoot = 'Forms' | 'Dockets'

export const attachmentFolder = (root: AttachmentRoot, savedId: string | number) => `${root}/${savedId}`

/** Whatever kind of question it answers; older drafts, and the server where it has none, may leave out the paths. */
export const hasFiles = (answer: object): answer is AnswerWithFiles =>
  'filepaths' in answer || '$type:file' in answer || '$type:imagecapture' in answer

/** A file's name made safe for a path: its last part, of plain characters only. */
export function attachmentName(name: string): string {
  const plain = (name.split(/[/\\]/).at(-1) ?? '').replace(/[^\w.-]/g, '_')
  return /[^.]/.test(plain) ? plain : 'file'
}

/** Removes a draft's folder when its answers had files; never fails. */
export async function deleteResultAttachments(folder: string, resultData: readonly object[]): Promise<void> {
  if (!resultData.some(hasFiles)) return
  try {
    await files().removeDirectory(folder)
  } catch (error) {
    host.logError(new Error('Failed to delete resultData attachment from filesystem'), {
      directory: folder,
      error,
    })
  }
}
