/*
 * Takes in a comment, a picture or both and hands them over as one draft. Formik holds the values,
 * while a separate flag tells whether the text field and the send button are shown or just a
 * one-line button. A tap on that line or a chosen picture expands it; sending, or leaving it
 * empty, folds it up again.
 */
import { IonButton, IonIcon, IonTextarea } from '@ionic/react'
import { Formik } from 'formik'
import { arrowUp } from 'ionicons/icons'
import { useEffect, useRef, useState } from 'react'
import { noImages, QuantityImageField, type ImageValues } from '#/components/kit/QuantityImageField'
import { useBoundField } from '#/components/kit/useBoundField'
import { useOneAtATime } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
import { nextFrame } from '#/util/nextFrame'
import type { Draft } from './useOrderMessages'

/**
 * Given to the field as its maxlength, so typing stops at 1000 characters.
 */
export const maxOrderMessageLength = 1000

interface ComposerValues extends ImageValues {
  comment: string
}

/**
 * The form starts from this and returns to it on each reset.
 */
const nothing: ComposerValues = { comment: '', ...noImages }

interface OrderMessageComposerProps {
  /** It is in the conversation from then on: sent from the composer it would go out twice. */
  onSend: (draft: Draft) => void
  onOpenImage: (url: string) => void
}

/** One line until it is tapped. */
export function OrderMessageComposer({ onSend, onOpenImage }: OrderMessageComposerProps) {
  const [isExpanded, setExpanded] = useState(false)
  // Keeps the send button disabled for as long as it is true, even when there is already text.
  const isWaiting = usePicturesComing()
  const oneAtATime = useOneAtATime()
  return (
    <Formik
      initialValues={nothing}
      onSubmit={({ comment, addImages }, { resetForm }) =>
        oneAtATime(async () => {
          // Without a picture, addImages is empty and image becomes undefined. The draft is handed
          // over before the form is reset, and its outcome is not awaited here.
          onSend({ comment, image: addImages[0] })
          resetForm()
          setExpanded(false)
          // Until it is drawn empty, a second tap would send the same.
          await nextFrame()
        })
      }
    >
      {({ values, setFieldValue, isSubmitting, submitForm }) => {
        // A picture alone is enough to send, and so is text alone.
        const isEmpty = !values.comment && values.addImages.length === 0
        return (
          <div
            className={`order-message-composer ${isExpanded ? 'expanded' : ''}`}
            onBlur={({ currentTarget, relatedTarget }) => {
              // Focus that moves within the composer, say from the text to the send button, leaves
              // it open. When focus goes nowhere, relatedTarget is null, which counts as outside.
              if (isEmpty && !currentTarget.contains(relatedTarget)) setExpanded(false)
            }}
          >
            {isExpanded ? (
              <CommentField />
            ) : (
              <button type="button" className="order-message-idle" onClick={() => setExpanded(true)}>
                {t('orderMessages.placeholder')}
              </button>
            )}
            <div className="order-message-tools">
              <div className="order-message-images">
                <QuantityImageField
                  savedImages={[]}
                  onImageSelect={(index) => onOpenImage(values.addImages[index]!.localUrl)}
                  onChange={(image) => {
                    // One message has one picture.
                    void setFieldValue('addImages', [image])
                    // The send button exists only while expanded, so a picture chosen from the
                    // folded line has to open it.
                    setExpanded(true)
                  }}
                />
              </div>
              {isExpanded && (
                <IonButton
                  shape="round"
                  className="order-message-send"
                  aria-label={t('Send')}
                  color={isEmpty ? 'dark' : 'primary'}
                  disabled={isEmpty || isSubmitting || isWaiting}
                  onClick={() => void submitForm()}
                >
                  <IonIcon slot="icon-only" icon={arrowUp} />
                </IonButton>
              )}
            </div>
          </div>
        )
      }}
    </Formik>
  )
}

/**
 * Mounted only while the composer is expanded, so the effect below gives it focus at every
 * opening. The text itself lives in the form, not here.
 */
function CommentField() {
  const [comment, change] = useBoundField<string>('comment')
  const field = useRef<HTMLIonTextareaElement>(null)
  useEffect(() => {
    // The kit makes the field a moment after its element.
    void field.current?.getInputElement().then((input) => input.focus())
  }, [])
  return (
    <IonTextarea
      ref={field}
      aria-label={t('orderMessages.placeholder')}
      placeholder={t('orderMessages.placeholder')}
      autoGrow
      rows={1}
      maxlength={maxOrderMessageLength}
      value={comment}
      onIonInput={({ detail }) => change(detail.value ?? '')}
    />
  )
}
