import { useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { Typography } from '#/components/classic/Typography'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inDiary } from '../../parts/inDiary'
import { SiteDiaryLoadingSkeleton } from '../../parts/SiteDiaryLoadingSkeleton'
import { ActualQuantityForm } from './ActualQuantityForm'
import { DayQuantity, ReportedOverall, type Quantity } from './DayQuantity'

export const EditSiteDiaryQuantities = inDiary(() => (
  <DayQuantity>{(quantity) => <WorkCompleted {...quantity} />}</DayQuantity>
))

/** How much of the order's output was done on the day. */
function WorkCompleted(quantity: Quantity) {
  const { isLoading, output, actual } = quantity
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
      <ReportedOverall {...quantity} />
    </ActualQuantityForm>
  )
}
