import { createDigitalDocketSignedUrl, createSignedFormFileUrl } from '#/data/queryapi/signedUploads'
import { storeOnce } from '#/data/files/resultAttachments'
import { fetchFileBlob, uploadFile, type Sign } from '#/data/files/uploadFile'
import { files } from '#/device/files'
import type { UploadedFile } from '#/forms-engine'
import { attachmentFolder, attachmentName } from '#/offline/attachmentFolders'
import { OfflineStore } from '#/offline/OfflineStore'
import { oneByOne } from '#/util/oneByOne'

interface Attachment {
  filename: string
  /** The content as a data address. */
  dataUrl: string
}

/** Two files of one record must not make its folder at the same time. */
const inTurn = oneByOne()
const makeFolder = (folder: string): Promise<void> => inTurn(() => files().makeDirectory(folder))

/**
 * Online a file goes straight to the storage, and the answer keeps its `path` there. Without a connection the path stays
 * empty: the file goes when the record is sent, and until then lies in its folder too. Fails when it could not be kept.
 */
async function storeAttachment(
  { filename, dataUrl }: Attachment,
  folder: string,
  sign: (filename: string) => ReturnType<Sign>,
  formId?: number,
): Promise<UploadedFile> {
  const name = attachmentName(filename)
  if (OfflineStore.isOffline) {
    await makeFolder(folder)
    await files().writeText(`${folder}/${name}`, dataUrl)
    return { data: dataUrl, path: '' }
  }
  const store = async () =>
    uploadFile((file) => sign(file.filename), { filename: name, blob: await fetchFileBlob(dataUrl) })
  return {
    data: dataUrl,
    path: await (formId === undefined ? store() : storeOnce(formId, { filename, content: dataUrl }, store)),
  }
}

export const uploadFormAttachment = ({
  formId,
  formSavedId,
  ...attachment
}: Attachment & { formId: number; formSavedId: string }): Promise<UploadedFile> =>
  storeAttachment(
    attachment,
    attachmentFolder('Forms', formSavedId),
    (name) => createSignedFormFileUrl(formId, name),
    formId,
  )

export const uploadDocketAttachment = ({
  docketSavedId,
  ...attachment
}: Attachment & { docketSavedId: string }): Promise<UploadedFile> =>
  storeAttachment(attachment, attachmentFolder('Dockets', docketSavedId), createDigitalDocketSignedUrl)
