import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AppLogo } from '#/components/kit/AppLogo'
import { getSettings } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { formatTime } from '#/util/dateFormatters'
import { formatOrdinalDate } from '#/foundation/language/ordinalDay'
import type { ReviewTemplate } from './ReviewDetails'
import './ReviewSummary.css'

/** Null when the tenant has none of its own; nothing while nobody knows. */
function useTenantLogo(): string | null | undefined {
  const [address, setAddress] = useState<string | null>()
  useEffect(() => {
    if (!OfflineStore.isOffline)
      void getSettings({ name: 'email_logo' }).then((found) => setAddress(found?.[0]?.value || null))
  }, [])
  return address
}

const formatMoment = (iso: string) => {
  const date = DateTime.fromISO(iso)
  return `${formatTime(date).toLowerCase()}, ${formatOrdinalDate(date)}`
}

/** Whose document it is, what it is about, and who has written it when. */
export const ReviewSummaryHeader = observer(function ReviewSummaryHeader({
  details,
}: {
  details: ReviewTemplate
}) {
  const { isOffline } = OfflineStore
  const logo = useTenantLogo()
  const { title, description, heading, client, project, origin, version } = details
  const { createdAt, createdBy, submittedAt, submittedBy } = details
  const source = `${t('dockets.preview.from')} ${origin}`
  return (
    <header>
      <div className="review-head">
        <div>
          {!isOffline && logo && <img src={logo} alt="" />}
          {!isOffline && logo === null && <AppLogo />}
          <h2>
            {title}
            {isOffline && <small>(offline)</small>}
          </h2>
          {description && <p>{description}</p>}
        </div>
        <div>
          <b>{heading}</b>
          {client && <span>{`${t('Client')}: ${client.name}`}</span>}
          {project && <span>{`${t('Project')}: ${project.name}`}</span>}
        </div>
      </div>
      <p className="review-date">
        {t('dockets.preview.dateOfSubmission', formatOrdinalDate(DateTime.fromISO(submittedAt)))}
      </p>
      <p className="review-history">
        {t('dockets.preview.createdBy')} <span>{createdBy.name}</span> {t('dockets.preview.on')}{' '}
        <span>{formatMoment(createdAt)}</span> {source}
      </p>
      <p className="review-history">
        <span>V{version}</span> {t('dockets.preview.submittedBy')} <span>{submittedBy.name}</span>{' '}
        {t('dockets.preview.on')} <span>{formatMoment(submittedAt)}</span> {source}
      </p>
    </header>
  )
})
