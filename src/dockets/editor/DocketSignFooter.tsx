import { useEffect, useRef } from 'react'
import { t } from '#/foundation/texts/translator'
import { Button, CircularProgress } from '#/foundation/theme/olderKit'
import { isSigned, type DocketSignature } from '../records/EditedDocket'
import { SignatureInput } from './SignatureInput'
import './DocketSignFooter.css'

interface DocketSignFooterProps {
  isSigning: boolean
  signature: DocketSignature
  onSignatureChange: (signature: DocketSignature) => void
  /** The server can't make a document now: the worker looks at the app's own. */
  canReview: boolean
  isLoadingPreview: boolean
  /** Something runs that has to end first. */
  isBusy: boolean
  /** Why one has to wait. */
  hint?: string
  onPreview: () => void
  onGetItSigned: () => void
  onCancel: () => void
  onSubmit: () => void
}

/** What becomes of a docket that is filled in: it is looked at, signed in place and submitted. */
export function DocketSignFooter(props: DocketSignFooterProps) {
  const { isSigning, signature, onSignatureChange, canReview, isLoadingPreview, isBusy, hint } = props
  const footer = useRef<HTMLElement>(null)
  useEffect(() => {
    if (isSigning) footer.current?.scrollIntoView({ block: 'start' })
  }, [isSigning])

  return (
    <footer ref={footer} className="docket-sign-footer">
      {isSigning && (
        <SignatureInput
          name={signature.name}
          signature={signature.image}
          onNameChange={(name) => onSignatureChange({ ...signature, name })}
          onSignatureChange={(image) => onSignatureChange({ ...signature, image })}
        />
      )}
      {hint && <p role="status">{hint}</p>}
      <Button
        variant="contained"
        color="inherit"
        fullWidth
        disabled={isBusy}
        startIcon={isLoadingPreview && <CircularProgress size={24} color="inherit" />}
        onClick={props.onPreview}
      >
        {t(canReview ? 'Review' : 'Preview')}
      </Button>
      {isSigning ? (
        <>
          <Button variant="outlined" fullWidth disabled={isBusy} onClick={props.onCancel}>
            {t('dockets.cancel.button')}
          </Button>
          <Button
            variant="contained"
            fullWidth
            disabled={isBusy || !isSigned(signature)}
            onClick={props.onSubmit}
          >
            {t('Submit')}
          </Button>
        </>
      ) : (
        <Button variant="contained" fullWidth disabled={isBusy} onClick={props.onGetItSigned}>
          {t('dockets.getItSigned.button')}
        </Button>
      )}
    </footer>
  )
}
