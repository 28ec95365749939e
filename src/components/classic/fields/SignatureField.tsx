/*
 * Shows a signature pad, or just the picture when disabled, and passes each new signature on to
 * the form.
 */
import { useState } from 'react'
import { SignatureImage, SignaturePad } from '#/components/signature/SignaturePad'
import { useFormField, type FormFieldProps } from './useFormField'

export interface SignatureFieldProps extends FormFieldProps<string | null> {
  /** A data address: shown until the user signs or clears. */
  initialValue?: string | null
  isDisabled?: boolean
}

export function SignatureField(props: SignatureFieldProps) {
  const { initialValue = null, isDisabled = false, ...field } = props
  const { change } = useFormField(field)
  // Read on the first render only: a later initialValue changes nothing here.
  const [signature, setSignature] = useState(initialValue)
  // Sets both, since the pad draws from this state and not from the form's value.
  const sign = (drawn: string | null) => {
    setSignature(drawn)
    change(drawn)
  }
  return (
    <div id={field.name} data-testid="signature-field">
      {isDisabled ? (
        <SignatureImage signature={signature} />
      ) : (
        <SignaturePad signatureDataURL={signature} onSignatureChange={sign} />
      )}
    </div>
  )
}
