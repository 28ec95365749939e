import { IonProgressBar } from '@ionic/react'
import { useState } from 'react'
import { FormSheet } from '#/components/kit/FormSheet'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { formatNumber } from '#/util/inWords'
import type { SectionProps } from '../parts/SectionProps'
import { QuantitiesForm } from './QuantitiesForm'
import './QuantitiesSection.css'

export type OrderOutput = NonNullable<
  NonNullable<NonNullable<SupervisorSiteDiaryFragment['order']>['quantities']>['output']
>

const whole = (amount: number) => formatNumber(Math.round(amount))

/** How much of the one thing that the order yields was done, up to this day and on it. */
export function QuantitiesSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const [isOpen, setOpen] = useState(false)
  const output = siteDiary.order?.quantities?.output
  if (!output) return null
  const before = { amount: output.progress?.amount ?? 0, percent: output.progress?.percentage ?? 0 }
  const { amount, percentage } = siteDiary.outputActual ?? {}
  const today = { amount: amount ?? 0, percent: percentage ?? 0 }
  const expected = output.expectedAmount ?? 0
  const unit = output.unit?.code ?? ''
  return (
    <>
      <SectionHeader text={t('siteDiary.workCompleted')} />
      <ItemSelectField singleItem noLine onClick={() => setOpen(true)}>
        <div className="output-progress body-3">
          <div>
            <span>
              {t('siteDiary.quantities.total', whole(before.amount + today.amount), whole(expected), unit)}
            </span>
            <span>{`${before.percent + today.percent}%`}</span>
          </div>
          <IonProgressBar
            aria-label={t('siteDiary.workCompleted')}
            color={before.amount + today.amount > expected ? 'warning' : 'success'}
            value={before.percent / 100}
            buffer={today.percent ? (before.percent + today.percent) / 100 : undefined}
          />
          <div>
            <span>{t('siteDiary.quantities.total.today', whole(today.amount), unit)}</span>
            <span className={today.percent > 0 ? 'output-progress-today' : undefined}>
              {today.percent > 0 ? `+${today.percent}%` : '0%'}
            </span>
          </div>
        </div>
      </ItemSelectField>
      <FormSheet isOpen={isOpen} onClose={() => setOpen(false)}>
        <QuantitiesForm siteDiaryIdentifier={siteDiaryIdentifier} siteDiary={siteDiary} output={output} />
      </FormSheet>
    </>
  )
}
