import { useState } from 'react'
import { SignatureImage, SignaturePad } from '#/components/signature/SignaturePad'
import { useFormField, type FormFieldProps } from './useFormField'

export interface SignatureFieldProps extends FormFieldProps<string | null> {
  /** A data address: shown until the user signs or clears. */
  initialValue?: string | null
  isDisabled?: boolean
  /** Already translated. */
  label?: string
  dataTestId?: string
}

export function SignatureField(props: SignatureFieldProps) {
  const { initialValue = null, isDisabled = false, label, dataTestId = 'signature-field', ...field } = props
  const { change } = useFormField(field)
  const [signature, setSignature] = useState(initialValue)
  const sign = (drawn: string | null) => {
    setSignature(drawn)
    change(drawn)
  }
  return (
    <div id={field.name} data-testid={dataTestId}>
      {isDisabled ? (
        <SignatureImage label={label} signature={signature} />
      ) : (
        <SignaturePad label={label} signatureDataURL={signature} onSignatureChange={sign} />
      )}
    </div>
  )
}
