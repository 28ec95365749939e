/*
 * Lays out the form's buttons in two rows and shows which actions run. An action without a handler
 * gets no button; the others are disabled by an upload or, except for save, by their own run.
 */
import { t } from '#/foundation/texts/translator'
import { Button, type ButtonProps, CircularProgress } from '#/foundation/theme/olderKit'
import type { FormAction } from './useRunning'

interface SubmitButtonsProps {
  /** Each has its button. */
  actions: Record<FormAction, (() => unknown) | false | undefined>
  /**
   * Drives the spinner and the disabling. An action stands here once for each of its runs, so save
   * may occur twice.
   */
  running: readonly FormAction[]
  /**
   * Disables all the buttons, whichever action they belong to.
   */
  isUploading: boolean
  /**
   * Concerns save alone; a save that runs doesn't disable its button.
   */
  disableSaveButton: boolean
}

/**
 * The first action of a row is also its React key, so no two rows may begin with the same one.
 */
const rows: readonly (readonly FormAction[])[] = [['clear'], ['save', 'preview', 'submit']]
const looks: Record<FormAction, ButtonProps> = {
  clear: {},
  save: { variant: 'contained', color: 'secondary' },
  preview: {},
  submit: { variant: 'contained', color: 'primary' },
}

export function SubmitButtons({ actions, running, isUploading, disableSaveButton }: SubmitButtonsProps) {
  // What is saved once more holds what was answered meanwhile.
  const isDisabled = (action: FormAction) =>
    isUploading || (action === 'save' ? disableSaveButton : running.includes(action))
  const whyDisabled = isUploading ? t('form.button.tooltip.uploading') : undefined
  return (
    <>
      {whyDisabled && (
        // A finger can't hover over a button.
        <p className="submit-form-wait" role="status">
          {whyDisabled}
        </p>
      )}
      {rows.map((row) => (
        <div key={row[0]} className="submit-form-buttons">
          {row
            .filter((action) => actions[action])
            .map((action) => (
              <span key={action} title={whyDisabled}>
                <Button
                  {...looks[action]}
                  fullWidth
                  disabled={isDisabled(action)}
                  startIcon={running.includes(action) && <CircularProgress size={24} color="inherit" />}
                  onClick={() => void (actions[action] as () => unknown)()}
                >
                  {t(`form.${action}Button`)}
                </Button>
              </span>
            ))}
        </div>
      ))}
    </>
  )
}
