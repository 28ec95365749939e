import { t } from '#/foundation/texts/translator'
import { Divider } from '../kit/Divider'
import { ItemField } from '../kit/ItemField'
import { SignaturePad } from './SignaturePad'
import './ClientSignatureInput.css'

export interface ClientSignatureInputProps {
  name: string | null
  /** A data address. */
  signature: string | null
  onNameChange: (name: string) => void
  onSignatureChange: (signature: string | null) => void
}

/** Lets the client sign beside the worker or the supervisor. */
export function ClientSignatureInput({
  name,
  signature,
  onNameChange,
  onSignatureChange,
}: ClientSignatureInputProps) {
  return (
    <div className="client-signature">
      <Divider />
      <div className="client-signature-title">{t('siteDiary.signOffModal.clientSignature.title')}</div>
      <ItemField
        singleItem
        type="text"
        label={t('siteDiary.signOffModal.clientSignature.nameInputLabel')}
        placeholder={t('siteDiary.signOffModal.clientSignature.nameInputPlaceholder')}
        value={name}
        onChange={({ detail }) => onNameChange(detail.value ?? '')}
      />
      <SignaturePad signatureDataURL={signature} onSignatureChange={onSignatureChange} />
    </div>
  )
}
