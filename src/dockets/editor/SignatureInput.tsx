/*
 * Draws a name field next to a signature and keeps no state of its own: changes go out through the
 * two callbacks, and the new values must come back as props to be shown.
 */
import { TextInput } from '#/components/classic/inputs/TextInput'
import { SignatureImage, SignaturePad } from '#/components/signature/SignaturePad'
import { t } from '#/foundation/texts/translator'

export interface SignatureInputProps {
  /** Shows who has signed. */
  disabled?: boolean
  /**
   * Only an absent name becomes the empty string by default; null goes on to the text field as it
   * is.
   */
  name?: string | null
  /** The address of a picture. */
  signature?: string | null
  onNameChange?: (name: string) => void
  /**
   * Has to accept null as well as a picture, the same two states that the signature prop can have.
   */
  onSignatureChange?: (signature: string | null) => void
}

/** A name and the signature to it. */
export function SignatureInput({
  disabled = false,
  name = '',
  signature = null,
  onNameChange,
  onSignatureChange,
}: SignatureInputProps) {
  return (
    <div className="signature-input">
      <TextInput label="dockets.signedBy" value={name} isReadOnly={disabled} onChange={onNameChange} />
      {disabled ? (
        <SignatureImage label={t('Signature')} signature={signature} />
      ) : (
        <SignaturePad
          signatureDataURL={signature}
          onSignatureChange={(drawn) => onSignatureChange?.(drawn)}
        />
      )}
    </div>
  )
}
