import { isNative } from '#/device/platform'
import {
  attachmentFolder,
  attachmentName,
  deleteResultAttachments,
  hasFiles,
  type AnswerWithFiles,
} from '#/offline/attachmentFolders'
import { sessionVar } from '#/util/sessionVar'
import { fingerprint } from '../queryapi/writes/findArrived'
import { createDigitalDocketSignedUrl, createSignedFormFileUrl } from '../queryapi/signedUploads'
import { fetchFileBlob, uploadFile, type Sign } from './uploadFile'

interface Group {
  results: object[]
}

/** A repeating group holds rows, a field group holds answers. */
const isGroup = (answer: object): answer is Group =>
  ('$type:array' in answer || '$type:fieldgroup' in answer) &&
  Array.isArray((answer as Partial<Group>).results)

/** When one fails the others still come to their end: what they have stored need not be sent again. */
async function all<Result>(work: Promise<Result>[]): Promise<Result[]> {
  await Promise.allSettled(work)
  return Promise.all(work)
}

/** The stored path of a file by its address on the device. */
export type StoredPaths = Map<string, string>

const nameOf = (formId: number, content: string) => `${formId} ${fingerprint(content)}`
const storing = sessionVar(() => new Map<string, Promise<string>>())
const places = sessionVar<StoredPaths>(() => new Map())

/** The page and the queue may both be at one file of a form: it is stored once, and known by that one place. */
export function storeOnce(
  formId: number,
  { filename, content }: { filename: string; content: string },
  store: () => Promise<string>,
): Promise<string> {
  const [running, known] = [storing(), places()]
  const name = nameOf(formId, content)
  const key = `${name} ${attachmentName(filename)}`
  const begun = running.get(key)
  if (begun) return begun
  const path = store()
  running.set(key, path)
  path.then(
    (place) => known.set(name, place),
    () => running.delete(key),
  )
  return path
}

/** The answers with the places that their files have by now, whoever has stored them. */
export const withKnownPlaces = (formId: number, answers: readonly object[]): object[] =>
  withStoredPaths(answers, { get: (content) => places().get(nameOf(formId, content)) }, (content) => content)

/**
 * Uploads the files of a form result's answers, or of a docket's when there is no form id, and puts the stored
 * paths in place of the local files. When anything fails, the answers come back as they were:
 * `hasUnsentAttachments` tells, and such a result must not be sent. `stored` takes what was uploaded all the same.
 */
export async function uploadResultDataAttachments<Answer extends object>(
  resultData: Answer[],
  formId?: number,
  stored: StoredPaths = new Map(),
): Promise<Answer[]> {
  const sign: Sign = ({ filename }) =>
    formId === undefined ? createDigitalDocketSignedUrl(filename) : createSignedFormFileUrl(formId, filename)

  const upload = async (attachment: string, filename: string | undefined) => {
    if (!filename) throw new Error('An attached file has no name')
    const store = async () => uploadFile(sign, { filename, blob: await fetchFileBlob(attachment) })
    const path = await (formId === undefined
      ? store()
      : storeOnce(formId, { filename, content: attachment }, store))
    stored.set(attachment, path)
    return path
  }
  const uploadFiles = async (answer: AnswerWithFiles) => {
    const { attachments = [], filenames = [], filepaths = [], ...rest } = answer
    if (attachments.length === 0) return answer
    const paths = attachments.map(
      async (attachment, place) => filepaths[place] || upload(attachment, filenames[place]),
    )
    const uploaded = { ...rest, filenames, filepaths: await all(paths) }
    return formId === undefined ? { ...uploaded, attachments: [] } : uploaded
  }

  const convert = async (answer: object): Promise<object> => {
    if (hasFiles(answer)) return uploadFiles(answer)
    return isGroup(answer) ? { ...answer, results: await all(answer.results.map(convert)) } : answer
  }

  try {
    return (await all(resultData.map(convert))) as Answer[]
  } catch (error) {
    console.error('Failed to upload the attached files:', error)
    return resultData
  }
}

/**
 * The answers with the paths of the files that are stored by now, in place of their contents: these weigh megabytes.
 * `toSmall` gives what of a content stays with them.
 */
export const withStoredPaths = <Answer extends object>(
  resultData: readonly Answer[],
  stored: Pick<StoredPaths, 'get'>,
  toSmall = (_content: string) => '',
): Answer[] =>
  resultData.map((answer) => {
    if (isGroup(answer)) return { ...answer, results: withStoredPaths(answer.results, stored, toSmall) }
    if (!hasFiles(answer) || !answer.attachments?.length) return answer
    const { attachments } = answer
    const filepaths = attachments.map(
      (attachment, place) => answer.filepaths?.[place] || stored.get(attachment) || '',
    )
    const isNeeded = (attachment: string, place: number) =>
      !filepaths[place] || !attachment.startsWith('data:')
    return {
      ...answer,
      attachments: attachments.map((attachment, place) =>
        isNeeded(attachment, place) ? attachment : toSmall(attachment),
      ),
      filepaths,
    }
  })

/** Whether a file of these answers is still on the device only. */
export const hasUnsentAttachments = (resultData: readonly object[]): boolean =>
  resultData.some((answer) =>
    hasFiles(answer)
      ? (answer.attachments ?? []).some((_, place) => !answer.filepaths?.[place])
      : isGroup(answer) && hasUnsentAttachments(answer.results),
  )

/** Removes the device's copies of the files of a form result that the server has. */
export async function deleteSyncedFormAttachments({
  formResult,
}: {
  formResult: { id?: number | string | null; result_data?: object[] }
}): Promise<void> {
  const { id, result_data: answers = [] } = formResult
  if (id && isNative()) await deleteResultAttachments(attachmentFolder('Forms', id), answers)
}
