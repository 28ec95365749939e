import { useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { ProgressBar } from '#/components/classic/ProgressBar'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { Typography } from '#/components/classic/Typography'
import { getOrderQuantities, getSiteDiary, type OutputQuantityFragment } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { inDiary } from '../../parts/inDiary'
import { ActualQuantityForm, type SavedQuantity } from './ActualQuantityForm'

export const EditSiteDiaryQuantities = inDiary(() => {
  const { siteDiaryDBId } = SiteDiaryStore
  return siteDiaryDBId ? <OfDiary id={siteDiaryDBId} /> : <OfOrder />
})

/** Until something of the day is saved, the server has no diary of it. */
function OfOrder() {
  const { siteDiarySummary, dateText: date } = SiteDiaryStore
  const { data, loading } = useCachedQuery(getOrderQuantities, { dbId: siteDiarySummary.order!.id, date })
  const output = data?.order?.quantities?.output
  return <WorkCompleted isLoading={loading} output={output} progress={output?.progress} />
}

function OfDiary({ id }: { id: number }) {
  const { data, loading } = useCachedQuery(getSiteDiary, { id, date: SiteDiaryStore.dateText })
  const { order, outputActual } = data?.siteDiary ?? {}
  return (
    <WorkCompleted
      isLoading={loading}
      output={order?.quantities?.output}
      progress={outputActual?.progress}
      saved={outputActual}
    />
  )
}

interface WorkCompletedProps {
  /** What the device remembers may be older than what was reported last. */
  isLoading: boolean
  output?: OutputQuantityFragment | null
  progress?: OutputQuantityFragment['progress']
  saved?: SavedQuantity | null
}

/** How much of the order's output was done on the day. */
function WorkCompleted({ isLoading, output, progress, saved }: WorkCompletedProps) {
  useScrollTopOnKeyboard()
  // Once there is something to fill in it stays, also when the server is asked again.
  const [hasForm, setHasForm] = useState(false)
  const canShow = !!output && (hasForm || !isLoading)
  if (canShow && !hasForm) setHasForm(true)
  const page = { title: t('siteDiary.quantities.reportActuals'), onClose: RouteStore.popModal }
  if (isLoading && !canShow)
    return (
      <FormPage {...page}>
        <SkeletonText />
        <SkeletonText />
        <SkeletonText />
      </FormPage>
    )
  if (!output) return <FormPage {...page} />
  const { expectedAmount, description, unit } = output
  return (
    <ActualQuantityForm {...page} saved={saved} budget={expectedAmount ?? 0} unit={unit?.code ?? ''}>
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
