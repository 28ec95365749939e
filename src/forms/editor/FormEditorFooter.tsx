/*
 * Draws the two buttons under a form and passes each press to `onAction`; it begins nothing
 * itself. The first button is preview or review, the second submits. The parent tells through
 * `running` which one shows a spinner, and `isBusy` blocks both.
 */
import { t } from '#/foundation/texts/translator'
import { Button, CircularProgress } from '#/foundation/theme/olderKit'
import './FormEditorFooter.css'

export type FormAction = 'preview' | 'review' | 'submit'

interface FormEditorFooterProps {
  /** The server can make a document of it. */
  canPreview: boolean
  /**
   * Counts only while `canPreview` is false: a preview button isn't held back by it.
   */
  canReview: boolean
  /** Nothing can be begun now. */
  isBusy: boolean
  running?: FormAction
  /** Why one has to wait. */
  hint?: string
  onAction: (action: FormAction) => void
}

export function FormEditorFooter({
  canPreview,
  canReview,
  isBusy,
  running,
  hint,
  onAction,
}: FormEditorFooterProps) {
  // Preview takes the place of review, so the two are not offered together.
  const look = canPreview ? 'preview' : 'review'
  const spinner = (action: FormAction) => running === action && <CircularProgress size={24} color="inherit" />
  return (
    <footer className="form-editor-footer">
      {hint && (
        <p role="status" className="form-editor-hint">
          {hint}
        </p>
      )}
      <Button
        variant="contained"
        color="inherit"
        fullWidth
        disabled={isBusy || (look === 'review' && !canReview)}
        startIcon={spinner(look)}
        onClick={() => onAction(look)}
      >
        {t(canPreview ? 'Preview' : 'Review')}
      </Button>
      <Button
        variant="contained"
        fullWidth
        disabled={isBusy}
        startIcon={spinner('submit')}
        onClick={() => onAction('submit')}
      >
        {t('Submit')}
      </Button>
    </footer>
  )
}
