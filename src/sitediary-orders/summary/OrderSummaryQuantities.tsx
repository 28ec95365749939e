import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryLoadingSkeleton } from '../parts/SiteDiaryLoadingSkeleton'
import { DayQuantity, ReportedOverall, type Quantity } from '../records/quantities/DayQuantity'
import { openId, SummarySection } from './SummarySection'

/** How much of the order is done. */
export const OrderSummaryQuantities = ({ canEdit }: { canEdit: boolean }) => (
  <DayQuantity>{(quantity) => <ActualQuantitiesCard {...quantity} canEdit={canEdit} />}</DayQuantity>
)

function ActualQuantitiesCard(props: Quantity & { canEdit: boolean }) {
  const { canEdit, isLoading, output, actual } = props
  if (!output) return isLoading && <SiteDiaryLoadingSkeleton />
  const unit = output.unit?.code ?? ''
  const edit = () => RouteStore.pushModal('/siteDiary/:id/quantities/actuals', { id: openId() })
  return (
    <SummarySection
      title="siteDiary.quantities.header.actualQuantities"
      button={canEdit && { buttonText: t('Edit'), onClick: edit }}
    >
      <div className="site-diary-quantities">
        <ReportedOverall {...props} />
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
    </SummarySection>
  )
}
