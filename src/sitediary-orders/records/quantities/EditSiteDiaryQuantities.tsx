import { useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { ProgressBar } from '#/components/classic/ProgressBar'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { Typography } from '#/components/classic/Typography'
import {
  getOrderQuantities,
  getSiteDiary,
  getSupervisorSiteDiary,
  type OutputQuantityFragment,
} from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { getSiteDiaryQueryVariables } from '#/sitediary/siteDiaryIdentifier'
import { RouteStore } from '#/state/navigation/RouteStore'
import { encodeGlobalId } from '#/util/globalId'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { inDiary } from '../../parts/inDiary'
import { ActualQuantityForm, type SavedQuantity } from './ActualQuantityForm'

export const EditSiteDiaryQuantities = inDiary(() => {
  const { siteDiaryDBId } = SiteDiaryStore
  return siteDiaryDBId ? <OfDiary id={siteDiaryDBId} /> : <OfOrder />
})

/** The diary here knows of none at the server; others may have begun it with their part of the day. */
function OfOrder() {
  const { siteDiarySummary, dateText: date } = SiteDiaryStore
  const dbId = siteDiarySummary.order!.id
  const order = useCachedQuery(getOrderQuantities, { dbId, date })
  const identifier = { orderId: encodeGlobalId('Order', dbId)!, date }
  const day = useCachedQuery(getSupervisorSiteDiary, getSiteDiaryQueryVariables(identifier))
  const output = order.data?.order?.quantities?.output
  return (
    <WorkCompleted
      isLoading={order.loading || day.loading}
      output={output}
      progress={output?.progress}
      saved={day.data?.supervisorSiteDiary?.outputActual}
    />
  )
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
