import { useState } from 'react'
import { repeatable } from '#/data/clients/ApiClient'
import { editLeaveRequest } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { uploadLeaveRequestAttachment } from '#/data/files/pictureUploads'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { PickedImage } from '#/state/media'

const text = (name: string) => t(`myprofiles.detailedLeaveRequest.attachment.${name}`)

/** The photo of a request that is on the server already. */
export function useLeaveAttachmentActions(id: string) {
  const toast = useToast()
  const [isUploading, setUploading] = useState(false)

  const change = async (attachmentPath: string) =>
    (
      await runMutation(editLeaveRequest, {
        variables: { id, input: { attachmentPath } },
        sending: repeatable,
      })
    ).success

  const upload = async (image: PickedImage) => {
    setUploading(true)
    try {
      const isStored = await change(await uploadLeaveRequestAttachment(image))
      if (isStored) toast.success(text('success'))
      else toast.error(text('error'))
    } catch (error) {
      console.error('[gt]: Unable to store the photo of a leave request:', error)
      toast.error(text('error'))
    } finally {
      setUploading(false)
    }
  }
  const remove = async () => {
    if (await change('')) toast.success(text('remove.success'))
    else toast.error(text('remove.error'))
  }
  return { isUploading, upload, remove }
}
