import { useState, type ReactNode } from 'react'
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import {
  keptImages,
  noImages,
  QuantityImageField,
  type ImageValues,
} from '#/components/kit/QuantityImageField'
import { t } from '#/foundation/texts/translator'
import { percentOfBudget } from '../parts/percent'
import { PicturesSheet } from '../parts/PicturesSheet'
import { QuantityInput, type QuantityMode } from '../parts/QuantityInput'
import { SectionForm } from '../parts/SectionForm'
import { exact, type ActivityProgress, type ProgressEntry } from './orderProgress'

export interface ProgressValues extends ImageValues {
  unitValue: number
  comment: string
}

interface ProgressEntryFormProps {
  title: string
  activity: Pick<NonNullable<ProgressEntry['activity']>, 'name' | 'unitOfMeasureLabel'> | null
  /** Among several that come one after the other, in words. */
  place?: string
  /** Of the activity, with what the entry says already. */
  progress: ActivityProgress
  /** Absent for a new one. */
  entry?: ProgressEntry
  mode: QuantityMode
  onModeChange: (mode: QuantityMode) => void
  onSave: (values: ProgressValues) => Promise<boolean>
  onSaved?: () => void
  footer?: ReactNode
}

/** What was done of one activity: an amount, a comment and pictures. */
export function ProgressEntryForm(props: ProgressEntryFormProps) {
  const { activity, place, progress, entry, mode, onModeChange, ...frame } = props
  const unit = activity?.unitOfMeasureLabel ?? ''
  const amount = entry?.amount ?? 0
  const savedImages = entry?.images ?? []
  const [picture, setPicture] = useState<number | null>(null)
  return (
    <SectionForm<ProgressValues>
      {...frame}
      initialValues={{ ...noImages, unitValue: amount, comment: entry?.comment ?? '' }}
      isValid={({ unitValue }) => unitValue >= 0}
    >
      {({ values, setFieldValue }) => {
        const saved = keptImages(savedImages, values)
        const addTo = (add: (before: ImageValues['addImages']) => ImageValues['addImages']) =>
          void setFieldValue('addImages', add)
        return (
          <>
            <h2 className="headline-3">{activity?.name}</h2>
            {place && <p className="caption">{place}</p>}
            <QuantityInput
              mode={mode}
              onModeChange={onModeChange}
              unit={unit}
              budget={progress.budget}
              toPercent={percentOfBudget}
              value={values.unitValue}
              onChange={(next) => void setFieldValue('unitValue', next ?? 0)}
            />
            <ProgressTotalToDate
              total={exact(progress.done - amount + values.unitValue)}
              budget={progress.budget}
              {...{ unit, mode }}
            />
            <CountedTextArea name="comment" label={t('Comments')} />
            <QuantityImageField
              savedImages={savedImages}
              onImageSelect={(index, group) =>
                setPicture(group === 'added' ? index : values.addImages.length + index)
              }
              onChange={(image) => addTo((before) => [...before, image])}
              onMultiChange={(images) => addTo((before) => [...images, ...before])}
            />
            <PicturesSheet
              images={[
                ...values.addImages.map(({ localUrl, filename }) => ({ url: localUrl, filename })),
                ...saved.map(({ url }) => ({ url: url ?? '' })),
              ]}
              index={picture}
              onClose={() => setPicture(null)}
            />
          </>
        )
      }}
    </SectionForm>
  )
}

interface ProgressTotalToDateProps {
  total: number
  budget: number
  unit: string
  mode: QuantityMode
}

function ProgressTotalToDate({ total, budget, unit, mode }: ProgressTotalToDateProps) {
  const percent = percentOfBudget(total, budget)
  const text = !budget
    ? t('siteDiary.totalToDate.noBudget', total, unit)
    : mode === 'unit'
      ? t('siteDiary.totalToDate', total, budget, unit, percent ? ` (${percent}%)` : '')
      : t('siteDiary.totalToDate.percent', percent, total, budget, unit)
  return <p className="caption text-right">{text}</p>
}
