import { useState } from 'react'
import { ProgressBar } from '#/components/classic/ProgressBar'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { DayQuantity, type Quantity } from '../records/quantities/DayQuantity'
import { openId } from './SummarySection'

/** How much of the order is done. */
export const OrderSummaryQuantities = ({ canEdit }: { canEdit: boolean }) => (
  <DayQuantity>{(quantity) => <ActualQuantitiesCard {...quantity} canEdit={canEdit} />}</DayQuantity>
)

function ActualQuantitiesCard(props: Quantity & { canEdit: boolean }) {
  const { canEdit, isLoading, output, actual, progress } = props
  const [isOpen, setOpen] = useState(true)
  if (isLoading && !output)
    return (
      <div className="site-diary-skeleton">
        <SkeletonText />
        <SkeletonText />
        <SkeletonText />
      </div>
    )
  if (!output) return null
  const unit = output.unit?.code ?? ''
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
