/*
 * Collects a name and a drawn signature in a full-screen dialog. The outer component keeps the
 * opening and closing for the dialog and passes the rest to the form inside, which holds the
 * entries in its own state. The parent learns of them only when Submit is pressed.
 */
import { useState } from 'react'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import { Typography } from '#/components/classic/Typography'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { isSigned, unsigned, type DocketSignature } from '../records/EditedDocket'
import { SignatureInput } from '../editor/SignatureInput'
import './ClientApprovalSheet.css'

interface ClientApprovalSheetProps {
  isOpen: boolean
  /** Of an earlier try with the same docket. */
  signed?: DocketSignature
  onClose: () => void
  onEdit: () => void
  onSubmit: (signature: DocketSignature) => unknown
}

/** Handed to the client, who signs what they have just read. */
export const ClientApprovalSheet = ({ isOpen, onClose, ...content }: ClientApprovalSheetProps) => (
  <FullScreenDialog isOpen={isOpen} onClose={onClose} isLow>
    <Approval {...content} />
  </FullScreenDialog>
)

/** Begins anew with each opening. */
function Approval({
  signed = unsigned,
  onEdit,
  onSubmit,
}: Omit<ClientApprovalSheetProps, 'isOpen' | 'onClose'>) {
  // The prop is only the starting value; changing it later doesn't alter a form that is already
  // mounted. Name and picture are set through updater functions, so changing one keeps the latest
  // state of the other.
  const [signature, setSignature] = useState(signed)
  // The buttons go while the keyboard is up, but the entries stay, as they are held here and not
  // in the footer.
  const [isKeyboardVisible] = useKeyboardVisible()
  return (
    <>
      <div className="client-approval">
        <Typography color="hint">{t('dockets.clientApproval')}</Typography>
        <hr />
        <SignatureInput
          name={signature.name}
          signature={signature.image}
          onNameChange={(name) => setSignature((before) => ({ ...before, name }))}
          onSignatureChange={(image) => setSignature((before) => ({ ...before, image }))}
        />
      </div>
      {!isKeyboardVisible && (
        <FooterButtonBar
          buttons={[
            {
              buttonText: t('docket.editDocket.button'),
              variant: 'ghost',
              color: 'secondary',
              onClick: onEdit,
            },
            {
              buttonText: t('Submit'),
              isDisabled: !isSigned(signature),
              // Reached only with a picture and a name that isn't blank: "  " keeps the button
              // disabled. The name is handed over untrimmed.
              onClick: () => onSubmit(signature),
            },
          ]}
        />
      )}
    </>
  )
}
