import { t } from '#/foundation/texts/translator'
import { Divider } from '../kit/Divider'
import { SignatureImage } from './SignaturePad'

export interface SignOffSignaturesProps {
  userName?: string | null
  /** Addresses of pictures. */
  userSignature?: string | null
  clientName?: string | null
  clientSignature?: string | null
}

/** Who has signed, once somebody has. */
export function SignOffSignatures(props: SignOffSignaturesProps) {
  const { userName, userSignature, clientName, clientSignature } = props
  if (!userSignature) return null
  return (
    <>
      <Divider />
      <SignatureImage
        label={t('siteDiary.signoff.supervisor.title', userName ?? '')}
        signature={userSignature}
      />
      {clientSignature && (
        <SignatureImage
          label={t('siteDiary.signoff.client.title', clientName ?? '')}
          signature={clientSignature}
        />
      )}
    </>
  )
}
