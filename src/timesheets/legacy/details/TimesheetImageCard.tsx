/*
 * Draws a card with a heading, a picture and a download button, used for the docket and the
 * signature of a timesheet. Offline the heading and the description remain, while picture and
 * button are left out. A shimmer line stands above the picture until the browser reports that it
 * has loaded.
 */
import { useState } from 'react'
import { Card } from '#/components/classic/Card'
import { Icon } from '#/components/classic/Icon'
import { IconButton } from '#/components/classic/IconButton'
import type { IconName } from '#/components/classic/iconPictures'
import { ShimmerLine } from '#/components/classic/ShimmerLine'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { openDocument } from '#/state/media'
import './TimesheetImageCard.css'

interface TimesheetImageCardProps {
  /** A translation key. */
  title: string
  subtitle: string
  icon: IconName
  /** Where it lies. */
  image: string
  description?: string | null
}

/** A picture that came with a timesheet; it is at the server only. */
export function TimesheetImageCard({ title, subtitle, icon, image, description }: TimesheetImageCardProps) {
  // The `img` is in the page from the start, beside the shimmer, because `onLoad` cannot come
  // before the browser has been given something to load.
  const [isLoaded, setLoaded] = useState(false)
  const { isOffline } = OfflineStore
  const download = () => {
    AnalyticsTracker.track('ImageCardDownload', { title: t(title), subtitle })
    // `title` is still the translation key here, so the comparison holds in every language.
    // Whatever is not 'Signature' is counted as a docket.
    const label = title === 'Signature' ? 'Download Signature' : 'Download ticket/docket image'
    LegacyAnalytics.track('Timesheet', 'Details', label, { title: t(title), subtitle })
    // Comes after the tracking and is not waited for, so the tap is counted even if the document
    // does not open.
    void openDocument(image)
  }
  return (
    <Card className="timesheet-image-card">
      <div className="timesheet-image-card-head">
        <Icon name={icon} color="hint" />
        <div>
          <Typography noPadding>{t(title)}</Typography>
          <Typography size="medium" color="hint" noPadding>
            {subtitle}
          </Typography>
        </div>
        {!isOffline && <IconButton name="download" color="selected" onClick={download} />}
      </div>
      {!isOffline && (
        <>
          {!isLoaded && <ShimmerLine />}
          <img src={image} alt={t(title)} onLoad={() => setLoaded(true)} />
        </>
      )}
      {description && <Typography>{description}</Typography>}
    </Card>
  )
}
