import { IonButton } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { classNames } from '../kit/classNames'
import { InlineNotice } from '../kit/InlineNotice'
import { DrawingSurface } from './DrawingSurface'
import { SectionHeader } from '../kit/SectionHeader'
import './SignaturePad.css'

export interface SignaturePadProps {
  label?: string
  /** A data address, or null when the pad is empty. */
  signatureDataURL?: string | null
  onSignatureChange: (signature: string | null) => void
  /** The signature is missing. */
  hasError?: boolean
}

/** A field to sign in. */
export function SignaturePad({
  label = t('dailylog.signLabel'),
  signatureDataURL,
  onSignatureChange,
  hasError = false,
}: SignaturePadProps) {
  return (
    <div className="signature-pad">
      <SignatureHeader label={label} />
      <DrawingSurface
        className={classNames('signature-box', hasError && 'has-error')}
        picture={signatureDataURL}
        onChange={onSignatureChange}
      />
      <div className="signature-pad-foot">
        <div>{hasError && <InlineNotice severity="alert" message={t('timesheet.signatureRequired')} />}</div>
        <IonButton fill="outline" shape="round" onClick={() => onSignatureChange(null)}>
          {t('Clear')}
        </IonButton>
      </div>
    </div>
  )
}

/** A stored signature. */
export const SignatureImage = ({ label = '', signature }: { label?: string; signature?: string | null }) => (
  <div className="signature-pad">
    {label && <SignatureHeader label={label} />}
    <div className="signature-box">{signature && <img src={signature} alt="signature" />}</div>
  </div>
)

const SignatureHeader = ({ label }: { label: string }) => <SectionHeader text={label} />
