/*
 * Binds the profile picture input to a form field, with the upload hook supplying the image, its
 * error and the handlers.
 */
import { Typography } from '#/components/classic/Typography'
import { useUploadedImage, type UploadFieldProps } from '#/components/classic/fields/useUploadedImage'
import { t } from '#/foundation/texts/translator'
import { ProfilePictureInput } from './ProfilePictureInput'

export interface ProfilePictureFieldProps extends UploadFieldProps {
  /** A translation key. */
  label: string
}

/** The worker's picture in a form. */
export function ProfilePictureField({ label, ...field }: ProfilePictureFieldProps) {
  // An image without a `url` counts as loading, while no image at all gives the empty state. The
  // `label` is kept out of what the hook receives.
  const { image, errorMessage, onUpload, onClear } = useUploadedImage(field)
  return (
    <div id={field.name} role="group" aria-label={t(label)} className="my-details-picture">
      <ProfilePictureInput
        image={image}
        isLoading={!!image && !image.url}
        hasError={!!errorMessage}
        {...{ onUpload, onClear }}
      />
      {errorMessage && <Typography color="error">{errorMessage}</Typography>}
    </div>
  )
}
