/*
 * Holds the state that a form and its buttons share while answers are filled in. An action goes
 * through two steps: begin marks it as pending and turns validation on, then FullForm reports back
 * through onValidate, which runs the pending action if the answers are valid. Changes of the
 * answers go to the editing host, and the preview is dropped on the way. The caller renders
 * through show, which also places the preview's viewer and an opened picture.
 */
import { useRef, useState, type ReactNode } from 'react'
import { FullForm, type FormValueMap, type FullFormProps, type PreparedFormResult } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
import type { AttachmentUploads } from '../attachments/AttachmentUploads'
import { useFormServices } from '../useFormServices'
import { usePreview, type PreviewOptions } from './usePreview'

type Answers = PreparedFormResult

interface FilledFormOptions<Action extends string> {
  editing: { uploads: AttachmentUploads; change: (value: FormValueMap) => void }
  preview: PreviewOptions
  /** What can be done with answers that are complete. */
  actions: Record<Action, (answers: Answers, showPreview: () => Promise<void>) => unknown>
}

/** What a form and a docket have in common while somebody fills them in. */
export function useFilledForm<Action extends string>(options: FilledFormOptions<Action>) {
  const { editing, actions } = options
  const { services, openedPicture } = useFormServices()
  const [pending, setPending] = useState<Action>()
  const [isValidating, setIsValidating] = useState(false)
  const preview = usePreview(options.preview)
  const isUploading = usePicturesComing() || editing.uploads.areRunning

  // The action is awaited, so pending keeps isBusy true until it has ended. Invalid answers, or an
  // action that throws, clear pending too, and the buttons come back.
  const onValidate = async (isValid: boolean, answers: Answers) => {
    setIsValidating(false)
    try {
      if (isValid && pending) await actions[pending](answers, preview.show)
    } finally {
      setPending(undefined)
    }
  }
  // A ref changes at once, without a render, so a second tap in the same moment already finds it
  // true. It is not set back.
  const hasGone = useRef(false)

  return {
    pending,
    isValidating,
    forgetPreview: preview.forget,
    /** The answers are checked first: who changes them must see what is missing. */
    begin(action: Action) {
      setPending(action)
      setIsValidating(true)
    },
    /** One way leads on, whatever else was tapped meanwhile. */
    async go(way: () => unknown) {
      if (hasGone.current) return
      hasGone.current = true
      await way()
    },
    isBusy: !!pending || isUploading,
    hint: isUploading ? t('form.button.tooltip.uploading') : undefined,
    show: (form: FullFormProps): ReactNode => (
      <>
        <FullForm
          {...services}
          validate={isValidating}
          onValidate={(isValid, answers) => void onValidate(isValid, answers)}
          onChangeMap={(value) => {
            // A preview made of the former answers would otherwise be shown again for up to a
            // minute.
            preview.forget()
            editing.change(value)
          }}
          onUpload={editing.uploads.add}
          showClear={false}
          {...form}
        />
        {preview.viewer}
        {openedPicture}
      </>
    ),
  }
}
