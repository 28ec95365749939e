/*
 * Shows a signature in one of three states: a button that opens it, a surface to draw on, or, when
 * read-only, the stored picture or a text in its place. Every stroke of control ends in
 * `onChange`, with a picture or an empty text. Clearing can start from the button below the
 * surface or from a dialog that the surface calls for.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { Icon } from '#/components/classic/Icon'
import { DrawingSurface } from '#/components/signature/DrawingSurface'
import { t } from '#/foundation/texts/translator'
import { Button, DialogActions, DialogContent, DialogTitle } from '#/foundation/theme/olderKit'
import type { FieldProps } from '../FieldProps'
import { LiftedDialog } from '../LiftedDialog'
import { ClearButton } from './ClearButton'
import { FieldMessages } from './FieldMessages'
import './Signature.css'

/** A drawn signature; the answer is its picture as a data address, or empty. */
export function Signature({ metadata, value, onChange, invalidMsgs, viewMode }: FieldProps<string>) {
  const [isOpened, setIsOpened] = useState(false)
  // Set when the surface reports `onLocked`; the button below the surface clears without this
  // question.
  const [confirmClear, setConfirmClear] = useState(false)
  const isReadOnly = viewMode === 'readonly'
  // Only an explicit false skips the tap: with `tap_to_show` left out, the button comes first.
  // Once opened, the field stays open, also after clearing.
  const open = isOpened || isReadOnly || metadata.tap_to_show === false
  const field = useRef<HTMLDivElement>(null)
  // Runs when the surface already stands in the page, so its full height is scrolled into view. It
  // depends on the tap alone: a field that is open from the start doesn't move the page.
  useLayoutEffect(() => {
    if (isOpened) field.current?.scrollIntoView({ block: 'nearest' })
  }, [isOpened])
  // Serves both the button and the dialog's OK; closing a dialog that isn't open changes nothing.
  const clear = () => {
    setConfirmClear(false)
    onChange('')
  }
  return (
    <div ref={field} aria-invalid={invalidMsgs.size > 0}>
      {!open && (
        <Button variant="contained" startIcon={<Icon name="signature" />} onClick={() => setIsOpened(true)}>
          {t('signature.open')}
        </Button>
      )}
      {open &&
        isReadOnly &&
        (value ? <img className="signature-field" src={value} alt="signature" /> : t('signature.noValue'))}
      {open && !isReadOnly && (
        <>
          <div className="signature-field-caption">{t('signature.helper')}</div>
          <DrawingSurface
            className="signature-field"
            picture={value || null}
            onChange={(picture) => onChange(picture ?? '')}
            onLocked={() => setConfirmClear(true)}
          />
          <ClearButton onClick={clear} />
        </>
      )}
      <FieldMessages messages={invalidMsgs} />
      <LiftedDialog open={confirmClear} maxWidth="xs">
        <DialogTitle>{t('signature.confirmClear.title')}</DialogTitle>
        <DialogContent>{t('signature.confirmClear.message')}</DialogContent>
        <DialogActions>
          <Button onClick={() => setConfirmClear(false)}>{t('common.Cancel')}</Button>
          <Button onClick={clear}>{t('common.ok')}</Button>
        </DialogActions>
      </LiftedDialog>
    </div>
  )
}
