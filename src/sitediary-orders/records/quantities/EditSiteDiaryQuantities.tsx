import { useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { ProgressBar } from '#/components/classic/ProgressBar'
import { Typography } from '#/components/classic/Typography'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inDiary } from '../../parts/inDiary'
import { SiteDiaryLoadingSkeleton } from '../../parts/SiteDiaryLoadingSkeleton'
import { ActualQuantityForm } from './ActualQuantityForm'
import { DayQuantity, type Quantity } from './DayQuantity'

export const EditSiteDiaryQuantities = inDiary(() => (
  <DayQuantity>{(quantity) => <WorkCompleted {...quantity} />}</DayQuantity>
))

/** How much of the order's output was done on the day. */
function WorkCompleted({ isLoading, output, progress, actual }: Quantity) {
  useScrollTopOnKeyboard()
  // Once there is something to fill in it stays, also when the server is asked again.
  const [hasForm, setHasForm] = useState(false)
  if (output && !isLoading && !hasForm) setHasForm(true)
  const page = { title: t('siteDiary.quantities.reportActuals'), onClose: RouteStore.popModal }
  if (!output || (isLoading && !hasForm))
    return <FormPage {...page}>{isLoading && <SiteDiaryLoadingSkeleton />}</FormPage>
  const { expectedAmount, description, unit } = output
  return (
    <ActualQuantityForm {...page} saved={actual} budget={expectedAmount ?? 0} unit={unit?.code ?? ''}>
      <Typography color="hint">{t('siteDiary.quantities.reportActualsSubText')}</Typography>
      <Typography>{t('siteDiary.quantities.description', description?.name ?? '')}</Typography>
      <div>
        <Typography>{t('siteDiary.quantities.totalBudgetedQuantities')}</Typography>
        <Typography>{`${expectedAmount ?? ''} ${unit?.code ?? ''}`}</Typography>
      </div>
      <ProgressBar
        label={t('siteDiary.quantities.header.actualReportedOverall')}
        percentageCompleted={progress?.percentage ?? 0}
        amountCompleted={progress?.amount ?? 0}
        expectedAmount={expectedAmount}
        unit={unit?.code ?? ''}
      />
    </ActualQuantityForm>
  )
}
