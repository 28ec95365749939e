import { t } from '#/foundation/texts/translator'
import { Divider } from '../kit/Divider'
import { SignatureImage } from './SignaturePad'

/** The signatures are addresses of pictures. */
interface Signed {
  signature: string | null
  signatureName: string | null
  clientSignature: string | null
  clientSignatureName: string | null
}

/** Who has signed, once somebody has. */
export function SignOffSignatures({ signed }: { signed: Signed }) {
  const { signature, signatureName, clientSignature, clientSignatureName } = signed
  if (!signature) return null
  return (
    <>
      <Divider />
      <SignatureImage
        label={t('siteDiary.signoff.supervisor.title', signatureName ?? '')}
        signature={signature}
      />
      {clientSignature && (
        <SignatureImage
          label={t('siteDiary.signoff.client.title', clientSignatureName ?? '')}
          signature={clientSignature}
        />
      )}
    </>
  )
}
