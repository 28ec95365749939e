/*
 * Joins the upload state of a form field to an image input.
 */
import { ImageUploadInput, type ImageUploadInputProps } from '../inputs/ImageUploadInput'
import { useUploadedImage, type UploadFieldProps } from './useUploadedImage'

export type { UploadedImage } from './useUploadedImage'

export interface ImageUploadFieldProps
  extends
    UploadFieldProps,
    Omit<ImageUploadInputProps, 'name' | 'image' | 'onUpload' | 'onClear' | 'errorMessage'> {}

/**
 * The upload's props replace those of the caller, save that isDisabled holds when either side asks
 * for it.
 */
export function ImageUploadField({ type, setFieldValue, setSubmitting, ...input }: ImageUploadFieldProps) {
  const upload = useUploadedImage({ name: input.name, type, setFieldValue, setSubmitting })
  return <ImageUploadInput {...input} {...upload} isDisabled={input.isDisabled || upload.isDisabled} />
}
