import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ProgressBar } from '#/components/classic/ProgressBar'
import {
  getOrderQuantities,
  getSiteDiary,
  getSupervisorSiteDiary,
  type OutputQuantityFragment,
} from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import { getSiteDiaryQueryVariables } from '#/sitediary/siteDiaryIdentifier'
import { encodeGlobalId } from '#/util/globalId'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import type { SavedQuantity } from './ActualQuantityForm'

export interface Quantity {
  /** What the device remembers may be older than what was reported last. */
  isLoading: boolean
  /** What was planned of the order. */
  output?: OutputQuantityFragment | null
  /** The day's own part of it. */
  actual?: SavedQuantity | null
  /** Up to the day. */
  progress?: OutputQuantityFragment['progress']
}

/** How much of the order is done. */
export const ReportedOverall = ({ output, progress }: Quantity) => (
  <ProgressBar
    label={t('siteDiary.quantities.header.actualReportedOverall')}
    percentageCompleted={progress?.percentage ?? 0}
    amountCompleted={progress?.amount ?? 0}
    expectedAmount={output?.expectedAmount}
    unit={output?.unit?.code ?? ''}
  />
)

interface DayQuantityProps {
  children: (quantity: Quantity) => ReactNode
}

/** How much of the order's output was done on the day of the open diary, whoever has reported it. */
export const DayQuantity = observer(function DayQuantity(props: DayQuantityProps) {
  const { siteDiaryDBId, siteDiarySummary, dateText: date } = SiteDiaryStore
  if (siteDiaryDBId) return <OfDiary {...props} id={siteDiaryDBId} date={date} />
  const { order } = siteDiarySummary
  return order && <OfOrder {...props} id={order.id} date={date} />
})

interface OfDayProps extends DayQuantityProps {
  id: number
  date: string
}

function OfDiary({ id, date, children }: OfDayProps) {
  const { data, loading: isLoading } = useCachedQuery(getSiteDiary, { id, date })
  const actual = data?.siteDiary?.outputActual
  const output = data?.siteDiary?.order?.quantities?.output
  return children({ isLoading, output, actual, progress: actual?.progress ?? output?.progress })
}

/** The diary here knows of none at the server; others may have begun it with their part of the day. */
function OfOrder({ id, date, children }: OfDayProps) {
  const order = useCachedQuery(getOrderQuantities, { dbId: id, date })
  const identifier = { orderId: encodeGlobalId('Order', id)!, date }
  const day = useCachedQuery(getSupervisorSiteDiary, getSiteDiaryQueryVariables(identifier))
  const output = order.data?.order?.quantities?.output
  return children({
    isLoading: order.loading || day.loading,
    output,
    actual: day.data?.supervisorSiteDiary?.outputActual,
    progress: output?.progress,
  })
}
