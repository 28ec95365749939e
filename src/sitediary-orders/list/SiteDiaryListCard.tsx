import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { formatMinutesAs12Hour } from '../models/diaryTime'
import type { DiaryCard } from './diaryCards'

/** Of a new entry only as much is known as the office counts. */
const isCompact = ({ status }: DiaryCard) =>
  FeatureFlags.site_diary_v3.isEnabled() ||
  (status === 'new' && FeatureFlags.site_diary_no_allocation_count.isEnabled())

export function SiteDiaryListCard({ onClick, ...card }: DiaryCard & { onClick: () => void }) {
  const { orderId, orderDescription, clientName, projectName, workers, start, end, duration } = card
  return (
    <button type="button" className="site-diary-card" data-testid="site-diary-card" onClick={onClick}>
      <span className="site-diary-card-title">
        <Typography color="hint">{`#${orderId}${orderDescription ? ` ${orderDescription}` : ''}`}</Typography>
        <Badge status={card.status} />
      </span>
      <Typography size="xlarge" noPadding>
        {clientName}
      </Typography>
      <Typography size="xlarge" noPadding>
        {projectName}
      </Typography>
      {!isCompact(card) && (
        <>
          {!!start && (
            <Typography noPadding>
              {`${formatMinutesAs12Hour(start)} - ${formatMinutesAs12Hour(end ?? null)}`}
            </Typography>
          )}
          <span className="site-diary-card-counts">
            <LabelledIcon name="workers" color="hint" text={`${workers ?? 0} ${t('Workers')}`} />
            {duration && <LabelledIcon name="timer" color="hint" text={duration} />}
          </span>
        </>
      )}
    </button>
  )
}

function Badge({ status }: Pick<DiaryCard, 'status'>) {
  if (status === 'approved') return <LabelledIcon name="check" color="success" text={t('Approved')} />
  if (status === 'submitted') return <LabelledIcon name="check" color="selected" text={t('Submitted')} />
  if (status === 'saved')
    return (
      <Typography color="hint" noWrap>
        {t('Saved')}
      </Typography>
    )
  return (
    <Typography color="selected" noWrap>
      {t(FeatureFlags.site_diary_v3.isEnabled() ? 'siteDiary.addEntry' : 'siteDiary.getstarted')}
    </Typography>
  )
}
