import type { LeaveRequestDetailFragment } from '#/data/dashboard/documents'
import { uploadLeaveRequestAttachment } from '#/data/files/pictureUploads'
import { useBusy, useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { PickedImage } from '#/state/media'
import { whileSessionLasts } from '#/state/session'
import { changePhoto } from './changePhoto'

const text = (name: string) => t(`myprofiles.detailedLeaveRequest.attachment.${name}`)

/** The photo of a request that is on the server already. */
export function useLeaveAttachmentActions(shown: LeaveRequestDetailFragment) {
  const toast = useToast()
  const [isUploading, whileUploading] = useBusy()

  const change = (path: Promise<string>, success: string, failure: string) =>
    whileSessionLasts(async (here) => {
      try {
        const result = await here(changePhoto(shown, await here(path)))
        if (result.success) toast.success(text(success))
        else toast.error('isChanged' in result ? result.error! : text(failure))
      } catch (error) {
        here()
        console.error('[gt]: Unable to store the photo of a leave request:', error)
        toast.error(text(failure))
      }
    })
  return {
    isUploading,
    upload: (image: PickedImage) =>
      whileUploading(change(uploadLeaveRequestAttachment(image), 'success', 'error')),
    remove: () => change(Promise.resolve(''), 'remove.success', 'remove.error'),
  }
}
