import { Formik, useFormikContext } from 'formik'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, type ReactNode } from 'react'
import type { AppBarAction } from '#/components/classic/AppBar'
import { DateField } from '#/components/classic/fields/DateField'
import { ImageUploadField } from '#/components/classic/fields/ImageUploadField'
import { NumberField } from '#/components/classic/fields/NumberField'
import { PagedSelectField } from '#/components/classic/fields/PagedSelectField'
import { TextField } from '#/components/classic/fields/TextField'
import { FormPage } from '#/components/classic/FormPage'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { findAssets, findMaterials, findSuppliers, findWorkItems } from './legacyChoices'
import {
  newLegacyItem,
  validateLegacyItem,
  type LegacyChargeableItemValues,
} from './legacyChargeableItemValues'
import { useItemQuestions } from './useItemQuestions'

interface LegacyChargeableItemFormProps {
  /** Already translated. */
  title: string
  /** At the end of the title bar, in place of the cross that closes the page. */
  action?: AppBarAction
  /** Absent for a new one. */
  item?: LegacyChargeableItemValues
  /** What was filled in before the page was loaded anew. */
  typed?: LegacyChargeableItemValues
  /** Of a new one. */
  docketDate?: string
  /** Shows the codes of its work items. */
  projectId?: EntityId
  onSubmit: (values: LegacyChargeableItemValues) => Promise<unknown>
  onClose: () => void
  /** Stands in the form, unseen. */
  children?: ReactNode
}

/** The older form of a chargeable item, over the whole page. */
export function LegacyChargeableItemForm(props: LegacyChargeableItemFormProps) {
  const { title, action, item, typed, docketDate, projectId, onSubmit, onClose, children } = props
  useScrollTopOnKeyboard()
  const [isSending, whileBusy] = useBusy()
  const isNew = !item
  const asked = useItemQuestions(isNew)
  const questions = asked?.fields ? asked : null
  const initialValues =
    typed ?? item ?? (asked === undefined ? undefined : { ...newLegacyItem(questions), docketDate })
  if (!initialValues)
    return (
      <FormPage title={title} onClose={onClose}>
        <SkeletonText />
        <SkeletonText />
      </FormPage>
    )
  return (
    <Formik
      initialValues={initialValues}
      validate={validateLegacyItem}
      onSubmit={(values) => whileBusy(onSubmit(values))}
    >
      {({ values, isValid, isSubmitting, submitForm }) => (
        <FormPage
          title={title}
          waiting={isSending}
          {...(action ? { onBack: onClose, action } : { onClose })}
          buttons={[
            { buttonText: t('Close'), variant: 'ghost', color: 'secondary', onClick: onClose },
            {
              buttonText: t(isNew ? 'Add' : 'Save'),
              isDisabled: !isValid || !values.material || !Number(values.quantity) || isSubmitting,
              onClick: submitForm,
            },
          ]}
        >
          {children}
          <LateQuestions questions={questions} />
          <Fields projectId={projectId} />
        </FormPage>
      )}
    </Formik>
  )
}

/** Takes up questions that could not be read when the form was opened. */
function LateQuestions({
  questions,
}: Record<'questions', LegacyChargeableItemValues['additionalQuestions']>) {
  const { values, setFieldValue } = useFormikContext<LegacyChargeableItemValues>()
  const takeUp = useEffectEvent(() => {
    if (!values.additionalQuestions) void setFieldValue('additionalQuestions', questions)
  })
  useEffect(() => {
    if (questions) takeUp()
  }, [questions])
  return null
}

const Fields = observer(function Fields({ projectId }: { projectId?: EntityId }) {
  const { values, errors, setValues } = useFormikContext<LegacyChargeableItemValues>()
  const hasRate = AppStore.settingIsTrue(PlatformSettingKey.showChargeableItemRate)

  /** A material brings its rate along. */
  const chooseMaterial = (_: string, material: SelectableItem | null) => {
    const known = material && DataStore.materials.get(material.value)
    return setValues((before) => ({ ...before, material, ...(known && { rate: known.rate ?? 0 }) }))
  }
  return (
    <>
      <PagedSelectField
        name="material"
        label="forms.requiredChargeableItem"
        onFetch={findMaterials}
        setFieldValue={chooseMaterial}
      />
      <NumberField
        name="quantity"
        label="forms.requiredQuantity"
        showToggle
        minValue={0}
        errorMessage={errors.quantity}
      />
      {hasRate && (
        <NumberField name="rate" label="forms.requiredRate" leadIcon="dollar" errorMessage={errors.rate} />
      )}
      <ImageUploadField name="docketImage" label="Docket" type="docket-capture" />
      {values.docketImage && (
        <>
          <TextField name="docketNumber" label="DocketNumber" />
          <DateField name="docketDate" label="DocketDate" />
        </>
      )}
      <PagedSelectField name="asset" label="Asset" onFetch={findAssets} />
      <PagedSelectField name="supplier" label="Supplier" onFetch={findSuppliers} />
      {projectId && (
        <PagedSelectField
          name="workItemCode"
          label="Workitem"
          onFetch={(search) => findWorkItems(search, projectId)}
        />
      )}
      <TextField name="comments" label="Comments" rows={2} />
      <AdditionalAnswersField error={errors.additionalAnswers} />
    </>
  )
})

function AdditionalAnswersField({ error }: { error?: string }) {
  const { values, setFieldValue } = useFormikContext<LegacyChargeableItemValues>()
  const questions = values.additionalQuestions?.fields
  if (!questions) return null
  return (
    <>
      <h2>{t('chargeableitems.additionalInformation')}</h2>
      {error && <InlineNotice severity="alert" message={error} />}
      <AdditionalQuestionsForm
        questions={questions}
        answers={values.additionalAnswers}
        onChange={(answers) => void setFieldValue('additionalAnswers', answers)}
      />
    </>
  )
}
