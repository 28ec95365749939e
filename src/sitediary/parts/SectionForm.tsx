import { IonButton, IonContent, IonSpinner } from '@ionic/react'
import { Formik, type FormikProps, type FormikValues } from 'formik'
import type { ReactNode } from 'react'
import { UnsavedChanges, useFormSheet } from '#/components/kit/FormSheet'
import { SheetHeader } from '#/components/kit/Sheet'
import { useOneAtATime } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'

interface SectionFormProps<Values> {
  title: string
  initialValues: Values
  isValid: (values: Values) => boolean
  /** Anything but true keeps the form open, with all that was typed. */
  onSave: (values: Values) => Promise<boolean>
  /** In place of closing the sheet. */
  onSaved?: () => void
  /** Stays in sight under the fields. */
  footer?: ReactNode
  children: (form: FormikProps<Values>) => ReactNode
}

/** The inside of a `FormSheet` that changes one section of a diary. */
export function SectionForm<Values extends FormikValues>(props: SectionFormProps<Values>) {
  const { title, initialValues, isValid, onSave, onSaved, footer, children } = props
  const { cancel, done } = useFormSheet()
  const oneAtATime = useOneAtATime()
  return (
    <Formik
      initialValues={initialValues}
      onSubmit={(values) =>
        oneAtATime(async () => {
          if (!(await onSave(values))) return
          if (onSaved) onSaved()
          else done()
        })
      }
    >
      {(form) => (
        <>
          <SheetHeader
            title={title}
            backText={t('siteDiary.cancel')}
            onBack={form.isSubmitting ? undefined : cancel}
            actions={
              <IonButton
                fill="solid"
                color="primary"
                // The server may have a try that failed: who takes it back has something to save.
                disabled={!(form.dirty || form.submitCount) || !isValid(form.values) || form.isSubmitting}
                onClick={() => void form.submitForm()}
              >
                {form.isSubmitting ? <IonSpinner name="lines-small" /> : t('siteDiary.save')}
              </IonButton>
            }
          />
          {/* What is typed while the form is being saved would go with it. */}
          <IonContent className="ion-padding" inert={form.isSubmitting}>
            {children(form)}
          </IonContent>
          {footer}
          <UnsavedChanges exist={form.dirty} />
        </>
      )}
    </Formik>
  )
}
