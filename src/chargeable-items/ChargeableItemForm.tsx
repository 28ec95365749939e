import { IonButton, IonContent, IonList, IonSkeletonText, IonSpinner } from '@ionic/react'
import { Formik, useFormikContext } from 'formik'
import { useState, type ReactNode } from 'react'
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import { UnsavedChanges, useFormSheet } from '#/components/kit/FormSheet'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { LabelledNumberField } from '#/components/kit/LabelledNumberField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SheetHeader } from '#/components/kit/Sheet'
import { SkeletonItem } from '#/components/kit/SkeletonItem'
import type { FieldMetadata } from '#/forms-engine'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import { AdditionalQuestionsField } from './AdditionalQuestionsField'
import {
  currencySign,
  defaultChargeableItemValues,
  type ChargeableItemFormValues,
} from './chargeableItemValues'
import { ChargeableItemPickers, type Picker } from './ChargeableItemPickers'
import { DocketSection } from './DocketSection'
import { MaterialPicker } from './RecordPicker'
import { useItemQuestions } from './useItemQuestions'
import './ChargeableItemForm.css'

export interface ChargeableItemFormProps {
  /** Absent for a new one. */
  item?: ChargeableItemFormValues
  /** Of a docket whose photo is added. */
  defaultDate?: string | null
  /** Its activities come first. */
  projectId?: string | null
  hideAdditionalQuestions?: boolean
  /** The item is about to go: nothing else can be done with it. */
  isDeleting?: boolean
  /** The form waits for it. */
  onSubmit: (values: ChargeableItemFormValues) => Promise<unknown>
  /** Stays in sight under the fields. */
  children?: ReactNode
}

/** The inside of a `FormSheet` that adds or changes a chargeable item. It writes nothing itself. */
export function ChargeableItemForm({ item, onSubmit, ...props }: ChargeableItemFormProps) {
  const [newItem] = useState(defaultChargeableItemValues)
  const known = item?.form?.questions
  const asked = useItemQuestions(!props.hideAdditionalQuestions && !known)
  const questions = known ?? asked?.fields

  return (
    <Formik
      initialValues={item ?? newItem}
      enableReinitialize
      onSubmit={(values) =>
        onSubmit({ ...values, form: questions ? { answers: [], ...values.form, questions } : values.form })
      }
    >
      <Steps {...props} isNew={!item} questions={questions} />
    </Formik>
  )
}

interface StepsProps extends Omit<ChargeableItemFormProps, 'item' | 'onSubmit'> {
  isNew: boolean
  questions: readonly FieldMetadata[] | undefined
}

/** First the material, then the rest. */
function Steps(props: StepsProps) {
  const { isNew, questions, isDeleting = false } = props
  const { cancel } = useFormSheet()
  const { values, setValues, dirty, submitCount, isSubmitting, submitForm } =
    useFormikContext<ChargeableItemFormValues>()
  const [picker, setPicker] = useState<Picker>()
  const [isPicking, setPicking] = useState(false)
  const { material, quantity, activity, asset, supplier } = values

  if (!material.id)
    return (
      <MaterialPicker
        onBack={cancel}
        onSelect={(chosen) =>
          void setValues((before) => ({ ...before, material: chosen, rate: chosen.rate }))
        }
      />
    )

  const isComplete =
    Number(quantity) > 0 && !hasUnansweredRequiredFields({ fields: questions }, values.form?.answers)
  const isBusy = isSubmitting || isDeleting
  const open = (next: Picker) => {
    setPicker(next)
    setPicking(true)
  }
  const link = (name: Picker, label: string, linked: { name: string | null } | null | undefined) => (
    <ItemSelectField
      label={t(label)}
      value={linked?.name ?? t('None')}
      noLine={name === 'supplier'}
      onClick={() => open(name)}
    />
  )
  return (
    <>
      <SheetHeader
        title={t(isNew ? 'AddChargeableItem' : 'EditChargeableItem')}
        backText={t('Cancel')}
        onBack={isSubmitting ? undefined : cancel}
        actions={
          <IonButton
            fill="solid"
            color="primary"
            // The server may have a try that failed: who takes it back has something to save.
            disabled={!(dirty || submitCount) || !isComplete || isBusy}
            onClick={() => void submitForm()}
          >
            {isBusy ? <IonSpinner name="lines-small" /> : t('Save')}
          </IonButton>
        }
      />
      <IonContent className="ion-padding" inert={isBusy}>
        <SectionHeader text={t('Item')} />
        <IonList className="card-list">
          <ItemSelectField label={t('Name')} value={material.name} onClick={() => open('material')} />
          <LabelledNumberField
            name="quantity"
            label={t('Quantity')}
            placeholder={t('EnterQuantity')}
            required
            min={0}
            inputmode="decimal"
          />
          {typeof material.rate === 'number' && (
            <LabelledNumberField
              name="rate"
              label={`${t('Rate')} (${currencySign()})`}
              placeholder={t('Required')}
              required
              inputmode="decimal"
            />
          )}
        </IonList>
        <SectionHeader text={t('siteDiary.linkItemTo')} />
        <IonList className="card-list">
          {link('activity', 'Activity', activity)}
          {link('asset', 'Asset', asset)}
          {link('supplier', 'Supplier', supplier)}
        </IonList>
        <DocketSection defaultDate={props.defaultDate} />
        <CountedTextArea name="comments" label={t('Comments')} />
        {!props.hideAdditionalQuestions && questions && questions.length > 0 && (
          <AdditionalQuestionsField questions={questions} />
        )}
      </IonContent>
      {props.children}
      <ChargeableItemPickers
        isOpen={isPicking}
        picker={picker}
        projectId={props.projectId}
        onClose={() => setPicking(false)}
      />
      <UnsavedChanges exist={dirty} />
    </>
  )
}

/** Stands there while the item is read. */
export const ChargeableItemFormSkeleton = () => (
  <>
    <SheetHeader title={t('Loading')} backText={t('Cancel')} onBack={useFormSheet().cancel} />
    <IonContent className="ion-padding">
      {[2, 1].map((rows) => (
        <div key={rows}>
          <IonSkeletonText animated style={{ width: '20%', height: 14, margin: '24px 8px 12px' }} />
          <IonList className="card-list">
            {Array.from({ length: rows }, (_, row) => (
              <SkeletonItem key={row} noLine={row === rows - 1} />
            ))}
          </IonList>
        </div>
      ))}
    </IonContent>
  </>
)
