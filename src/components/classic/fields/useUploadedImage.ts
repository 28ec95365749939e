import { useState } from 'react'
import { createSignedUploadUrl, type UploadKind } from '#/data/queryapi/signedUploads'
import { uploadFile } from '#/data/files/uploadFile'
import type { PickedImage } from '#/state/media'
import { errorText } from '#/util/errorText'
import { useFormField, type FormFieldProps } from './useFormField'

/** What a form has of a picture; without an address the picture is on its way. */
export interface UploadedImage {
  name: string
  /** Such as "1.25 MB". */
  size?: string
  /** Where it can be seen now. */
  url?: string
  /** Where it is stored. */
  s3Path?: string
}

export interface UploadFieldProps extends FormFieldProps<UploadedImage | null> {
  type: UploadKind
  /** For a screen whose buttons stand outside the form: told when an upload starts and when it has ended. */
  setSubmitting?: (isSubmitting: boolean) => void
}

/** A picture of a form that is stored as soon as it is chosen. The form can't be submitted meanwhile. */
export function useUploadedImage({ name, type, setFieldValue, setSubmitting }: UploadFieldProps) {
  const { form, value, error, change } = useFormField({ name, setFieldValue })
  // The form forgets messages that its own check doesn't give.
  const [uploadError, setUploadError] = useState<string>()

  const tellSubmitting = (isSubmitting: boolean) => {
    form.setSubmitting(isSubmitting)
    setSubmitting?.(isSubmitting)
  }

  const upload = async ({ filename, size, blob, localUrl }: PickedImage) => {
    tellSubmitting(true)
    setUploadError(undefined)
    change({ name: filename, size }, false)
    try {
      const s3Path = await uploadFile((file) => createSignedUploadUrl(file.filename, type), {
        filename,
        blob,
      })
      change({ name: filename, size, url: localUrl, s3Path })
    } catch (failure) {
      setUploadError(errorText(failure))
      // The picture before is still the stored one.
      change(value ?? null, false)
    } finally {
      tellSubmitting(false)
    }
  }

  return {
    image: value,
    errorMessage: uploadError ?? error,
    // The end of one upload would free the form while another still runs.
    isDisabled: form.isSubmitting,
    onUpload: (image: PickedImage) => void upload(image),
    onClear: () => {
      setUploadError(undefined)
      change(null)
    },
  }
}
