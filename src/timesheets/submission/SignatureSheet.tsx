import { IonButton, IonButtons, IonContent, IonHeader, IonModal, IonTitle, IonToolbar } from '@ionic/react'
import { useState } from 'react'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { ClientSignatureInput } from '#/components/signature/ClientSignatureInput'
import { SignaturePad } from '#/components/signature/SignaturePad'
import { t } from '#/foundation/texts/translator'
import type { SignatureDetails } from '../sending/inputs'
import './SignatureSheet.css'

interface SignatureFormProps {
  title?: string
  signButtonText: string
  /** What the worker declares by signing. */
  attestationText?: string | null
  /** Whether the client may sign as well. */
  isClientAsked: boolean
  /** The caller adds the worker's name. */
  onSign: (details: SignatureDetails) => void
  onClose: () => void
}

interface SignatureSheetProps extends Omit<SignatureFormProps, 'isClientAsked'> {
  isOpen: boolean
  presentingElement?: HTMLElement
  /** May be called twice for one closing. */
  onClose: () => void
}

/** Collects the worker's signature, and the client's where the tenant wants it. */
export function SignatureSheet({ isOpen, presentingElement, onClose, onSign, ...form }: SignatureSheetProps) {
  const sign = (details: SignatureDetails) => {
    onSign(details)
    onClose()
  }
  return (
    <IonModal isOpen={isOpen} presentingElement={presentingElement} onDidDismiss={onClose}>
      {/* Gone with each closing, so that every opening starts blank. */}
      <SignatureForm {...form} isClientAsked={isClientAsked()} onSign={sign} onClose={onClose} />
    </IonModal>
  )
}

const blank: SignatureDetails = {
  signature: null,
  signatureName: null,
  clientSignature: null,
  clientSignatureName: null,
}

const isClientAsked = () =>
  FeatureFlags.enable_client_signature_on_timesheets.isEnabled() &&
  AppStore.settingIsTrue(PlatformSettingKey.enableClientSignatureOnTimesheets)

/** The inside of a sheet to sign in. */
export function SignatureForm(props: SignatureFormProps) {
  const {
    title = t('timesheet.sign&Submit'),
    signButtonText,
    attestationText,
    isClientAsked,
    onSign,
    onClose,
  } = props
  const [details, setDetails] = useState(blank)
  const change = (changes: SignatureDetails) => setDetails((former) => ({ ...former, ...changes }))
  const { signature, clientSignature, clientSignatureName } = details
  // The client signs with a name, or not at all.
  const isComplete = !!signature && !!clientSignature === !!clientSignatureName

  return (
    <>
      <IonHeader>
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton fill="clear" color="primary" onClick={onClose}>
              {t('Cancel')}
            </IonButton>
          </IonButtons>
          <IonTitle>{title}</IonTitle>
          <IonButtons slot="end">
            <IonButton fill="solid" color="primary" disabled={!isComplete} onClick={() => onSign(details)}>
              {signButtonText}
            </IonButton>
          </IonButtons>
        </IonToolbar>
      </IonHeader>
      <IonContent className="ion-padding">
        {attestationText && <Attestation text={attestationText} />}
        <SignaturePad
          signatureDataURL={signature}
          onSignatureChange={(drawn) => change({ signature: drawn })}
        />
        {isClientAsked && (
          <ClientSignatureInput
            name={clientSignatureName ?? null}
            signature={clientSignature ?? null}
            onNameChange={(name) => change({ clientSignatureName: name || null })}
            onSignatureChange={(drawn) => change({ clientSignature: drawn })}
          />
        )}
      </IonContent>
    </>
  )
}

/** What is longer doesn't fit into the three lines that show at first. */
const FOLDED_LENGTH = 195

function Attestation({ text }: { text: string }) {
  const [isFolded, setFolded] = useState(true)
  return (
    <div className={isFolded ? 'attestation folded' : 'attestation'} onClick={() => setFolded(false)}>
      <p>{text}</p>
      {isFolded && text.length > FOLDED_LENGTH && (
        <button type="button">{t('timesheet.attestation.showMore')}</button>
      )}
    </div>
  )
}
