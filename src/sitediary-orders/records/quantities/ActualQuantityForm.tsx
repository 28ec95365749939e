import { Formik } from 'formik'
import { useState, type ReactNode } from 'react'
import { TextField } from '#/components/classic/fields/TextField'
import { FormPage } from '#/components/classic/FormPage'
import { Typography } from '#/components/classic/Typography'
import {
  noImages,
  QuantityImageField,
  type ImageValues,
  type SavedImage,
} from '#/components/kit/QuantityImageField'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { useOneAtATime } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { percentOfExpected } from '#/sitediary/parts/percent'
import { QuantityInput, type QuantityMode } from '#/sitediary/parts/QuantityInput'
import { saveActualQuantity } from './saveActualQuantity'

export interface SavedQuantity {
  amount?: number | null
  comment?: string | null
  images?: readonly SavedImage[] | null
}

export interface ActualQuantityFormValues extends ImageValues {
  amount: number | null
  comment: string
}

const isPositiveWhole = (value: number | null) => value !== null && Number.isInteger(value) && value > 0

/** What was typed is the amount or its part of the budget. Without a budget nothing can be reported. */
function validateActualQuantity(
  amount: number | null,
  typed: number | null,
  mode: QuantityMode,
  budget: number,
) {
  const isWhole = isPositiveWhole(amount) && isPositiveWhole(typed)
  if (isWhole && budget > 0) return undefined
  return `${mode === 'unit' && !isWhole ? 'Amount' : 'Percentage'} has to be positive integer.`
}

interface ActualQuantityFormProps {
  /** Already translated. */
  title: string
  onClose: () => void
  saved?: SavedQuantity | null
  budget: number
  unit: string
  /** Over the form. */
  children: ReactNode
}

export function ActualQuantityForm(props: ActualQuantityFormProps) {
  const { title, onClose, saved, budget, unit, children } = props
  const [mode, setMode] = useState<QuantityMode>('unit')
  const [isTyping] = useKeyboardVisible()
  const [draft] = useState(() => crypto.randomUUID())
  const oneAtATime = useOneAtATime()
  const [begun] = useState<SavedQuantity>(saved ?? {})
  const initialValues: ActualQuantityFormValues = {
    ...noImages,
    amount: begun.amount ?? null,
    comment: begun.comment ?? '',
  }
  const [typed, setTyped] = useState<number>()
  const [name, placeholder] =
    mode === 'unit'
      ? ['amountCompletedToday', 'inputAmountPlaceholder']
      : ['percentageCompletedToday', 'inputPercentagePlaceholder']
  return (
    <Formik
      initialValues={initialValues}
      onSubmit={(values) => oneAtATime(() => saveActualQuantity(values, begun, draft))}
    >
      {({ values, isSubmitting, setFieldValue, submitForm }) => {
        const problem = validateActualQuantity(values.amount, typed ?? values.amount, mode, budget)
        return (
          <FormPage
            title={title}
            onClose={onClose}
            waiting={isSubmitting}
            buttons={
              isTyping
                ? undefined
                : [
                    { buttonText: t('Close'), variant: 'ghost', color: 'secondary', onClick: onClose },
                    {
                      buttonText: t('Save'),
                      isDisabled: isSubmitting || !!problem,
                      onClick: () => void submitForm(),
                    },
                  ]
            }
          >
            {children}
            <Typography>{t(`siteDiary.quantities.${name}`)}</Typography>
            <QuantityInput
              mode={mode}
              onModeChange={(next) => {
                setMode(next)
                setTyped(undefined)
              }}
              placeholder={t(`siteDiary.quantities.${placeholder}`)}
              unit={unit}
              budget={budget}
              toPercent={percentOfExpected}
              value={values.amount}
              onChange={(amount, next) => {
                setTyped(next)
                void setFieldValue('amount', amount)
              }}
            />
            {problem && (typed !== undefined || !budget) && <Typography color="error">{problem}</Typography>}
            <TextField name="comment" label="siteDiary.quantities.comment" rows={3} />
            <QuantityImageField
              savedImages={saved?.images ?? []}
              onChange={(image) =>
                void setFieldValue('addImages', (before: ImageValues['addImages']) => [image, ...before])
              }
            />
          </FormPage>
        )
      }}
    </Formik>
  )
}
