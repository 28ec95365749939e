import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ProgressBar } from '#/components/classic/ProgressBar'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { Typography } from '#/components/classic/Typography'
import { getOrderQuantities, getSiteDiary, type GetSiteDiaryQuery } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { openId } from './SummarySection'

type Diary = NonNullable<GetSiteDiaryQuery['siteDiary']>

interface ActualQuantitiesCardProps {
  canEdit: boolean
  isLoading: boolean
  output: NonNullable<NonNullable<Diary['order']>['quantities']>['output'] | undefined
  actual?: Diary['outputActual']
}

/** How much of the order is done. The diary's own part is known once it has a record at the server. */
export const OrderSummaryQuantities = observer(function OrderSummaryQuantities(props: { canEdit: boolean }) {
  const { siteDiaryDBId: id } = SiteDiaryStore
  return id ? <SiteDiaryQuantitiesCard id={id} {...props} /> : <OrderQuantitiesCard {...props} />
})

function SiteDiaryQuantitiesCard({ id, canEdit }: { id: number; canEdit: boolean }) {
  const { data, loading } = useCachedQuery(getSiteDiary, { id, date: SiteDiaryStore.dateText })
  return (
    <ActualQuantitiesCard
      canEdit={canEdit}
      isLoading={loading && !data}
      output={data?.siteDiary?.order?.quantities?.output}
      actual={data?.siteDiary?.outputActual}
    />
  )
}

function OrderQuantitiesCard({ canEdit }: { canEdit: boolean }) {
  const dbId = SiteDiaryStore.siteDiarySummary.order?.id
  const { data, loading } = useCachedQuery(getOrderQuantities, { dbId, date: SiteDiaryStore.dateText })
  return (
    <ActualQuantitiesCard
      canEdit={canEdit}
      isLoading={loading && !data}
      output={data?.order?.quantities?.output}
    />
  )
}

function ActualQuantitiesCard({ canEdit, isLoading, output, actual }: ActualQuantitiesCardProps) {
  const [isOpen, setOpen] = useState(true)
  if (isLoading)
    return (
      <div className="site-diary-skeleton">
        <SkeletonText />
        <SkeletonText />
        <SkeletonText />
      </div>
    )
  if (!output) return null
  const unit = output.unit?.code ?? ''
  const progress = actual?.progress ?? output.progress
  const edit = () => RouteStore.pushModal('/siteDiary/:id/quantities/actuals', { id: openId() })
  return (
    <section>
      <SiteDiarySectionHeader
        text="siteDiary.quantities.header.actualQuantities"
        isExpanded={isOpen}
        onExpand={() => setOpen(!isOpen)}
        button={canEdit ? { buttonText: t('Edit'), onClick: edit } : undefined}
      />
      {isOpen && (
        <div className="site-diary-quantities">
          <ProgressBar
            label={t('siteDiary.quantities.header.actualReportedOverall')}
            percentageCompleted={progress?.percentage ?? 0}
            amountCompleted={progress?.amount ?? 0}
            expectedAmount={output.expectedAmount}
            unit={unit}
          />
          <Typography size="small">
            {t('siteDiary.quantities.header.actualReportedToday', `${actual?.amount ?? 0} ${unit}`)}
          </Typography>
          {actual?.comment && (
            <>
              <Typography color="hint">{t('siteDiary.quantities.comment')}</Typography>
              <Typography noPadding>{actual.comment}</Typography>
            </>
          )}
          {actual?.images?.map(({ id, url }) => (
            <img key={id} src={url ?? ''} alt={`quantity-actual-${id}`} />
          ))}
        </div>
      )}
    </section>
  )
}
