import { IonList } from '@ionic/react'
import { useState } from 'react'
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import { ItemField } from '#/components/kit/ItemField'
import { keptImages, noImages, type ImageValues } from '#/components/kit/QuantityImageField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'
import { describeBy } from '#/state/edits'
import { makeLocalOnlyId } from '#/util/localIds'
import { useImageChanges } from '../parts/imageChanges'
import { percentOfExpected } from '../parts/percent'
import { QuantityInput, type QuantityMode } from '../parts/QuantityInput'
import { SectionForm } from '../parts/SectionForm'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import type { OrderOutput } from './QuantitiesSection'
import { QuantityImageList } from './QuantityImageList'

interface QuantityValues extends ImageValues {
  /** Nothing while the input is empty. */
  unitValue: number | null
  comment: string
}

interface QuantityFields {
  amount: number | null
  comment: string
  addImages?: string[]
  removeImages?: string[]
}
const toFields = (
  quantity: { amount: number | null; comment: string | null } | null | undefined,
): QuantityFields => ({ amount: quantity?.amount ?? 0, comment: quantity?.comment ?? '' })

/** The day's part of the order's output. */
export function QuantitiesForm(props: SectionProps & { output: OrderOutput }) {
  const { siteDiaryIdentifier, siteDiary, output } = props
  const { saveSiteDiary } = useSaveSiteDiary(siteDiaryIdentifier)
  const toImageChanges = useImageChanges()
  const [mode, setMode] = useState<QuantityMode>('unit')
  const [before] = useState(siteDiary.outputActual)
  const savedImages = before?.images ?? []
  const expected = output.expectedAmount ?? 0
  const initialValues = { ...noImages, unitValue: before?.amount ?? 0, comment: before?.comment ?? '' }

  const save = async (values: QuantityValues): Promise<boolean> => {
    const images = await toImageChanges(values)
    if (!images) return false
    const { unitValue: amount, comment } = values
    return saveSiteDiary(
      {
        before: toFields(before),
        own: { amount, comment, ...images },
        find: ({ outputActual }) => toFields(outputActual),
        describe: describeBy({ amount: 'Quantity', comment: 'Comments' }),
        toChange: (changes, fields) => ({
          input: { quantity: changes },
          show: () => ({
            outputActual: {
              __typename: 'OutputActual',
              id: before?.id ?? makeLocalOnlyId(),
              amount: fields.amount,
              percentage: expected ? Math.round(((fields.amount ?? 0) / expected) * 100) : 0,
              comment: fields.comment,
              images: [
                ...keptImages(savedImages, values),
                ...values.addImages.map(({ localUrl }, place) => ({
                  __typename: 'StoredImage' as const,
                  id: `${makeLocalOnlyId()}${place}`,
                  url: localUrl,
                })),
              ],
            },
          }),
        }),
      },
      {
        successText: t('siteDiary.quantities.save.success'),
        errorText: t('siteDiary.quantities.save.error'),
      },
    )
  }

  return (
    <SectionForm<QuantityValues>
      title={t('siteDiary.quantities.editProgress')}
      initialValues={initialValues}
      isValid={({ unitValue }) => unitValue !== null && unitValue >= 0}
      onSave={save}
    >
      {({ values, setFieldValue }) => (
        <>
          <SectionHeader text={t('siteDiary.quantities.details')} />
          <IonList className="card-list">
            <ItemField readonly noLine label={t('Description')} value={output.description?.name} />
          </IonList>
          <SectionHeader text={t('siteDiary.quantities.quantityCompletedToday')} />
          <QuantityInput
            mode={mode}
            onModeChange={setMode}
            unit={output.unit?.code ?? ''}
            budget={expected}
            toPercent={percentOfExpected}
            value={values.unitValue}
            onChange={(amount) => void setFieldValue('unitValue', amount)}
          />
          <QuantityImageList savedImages={savedImages} />
          <CountedTextArea name="comment" label={t('Comments')} />
        </>
      )}
    </SectionForm>
  )
}
