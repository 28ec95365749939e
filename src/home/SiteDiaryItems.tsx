import { addCircleOutline, alertCircle, checkmarkCircle, timeOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { useOffline } from '#/foundation/hooks'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { formatSiteDiaryIdentifier } from '#/sitediary/siteDiaryIdentifier'
import { DayRow } from './DayRow'
import { splitSiteDiariesByCreator, type SupervisorShiftSiteDiary } from './siteDiaries'
import type { SupervisorShiftEntry } from './supervisorShifts'

/** A diary needs a connection. */
interface RowProps {
  diary?: SupervisorShiftSiteDiary
  creator?: string
  onOpen?: () => void
}

function SiteDiaryRow({ diary, creator, onOpen }: RowProps) {
  const { offline } = useOffline()
  const isPending = diary?.status === 'Pending'
  const status = diary && t(isPending ? 'PendingSubmission' : 'Submitted')
  const lines = [
    ...(status ? [creator ? `${status} ${t('by')} ${creator}` : status] : []),
    ...(offline ? [t('NotAvailableOffline')] : []),
  ]
  const look = !diary
    ? { icon: addCircleOutline }
    : isPending
      ? { icon: alertCircle, iconColor: 'warning' }
      : { icon: checkmarkCircle, iconColor: 'success' }
  return (
    <DayRow
      data-testid="site-diary"
      {...(offline ? { icon: offlineIndicatorIcon, iconColor: 'secondary' } : look)}
      title={t('SiteDiary')}
      lines={lines}
      iconEnd={diary ? undefined : timeOutline}
      onClick={offline ? undefined : onOpen}
    />
  )
}

const track = (label: string) => LegacyAnalytics.track('My Day', 'Site Diary', label)

/** The site diaries of a supervised order: the supervisor's own, a new one, and those of others. */
export const SiteDiaryItems = observer(function SiteDiaryItems({ entry }: { entry: SupervisorShiftEntry }) {
  if (!entry.siteDiaries) return null
  const [own, others] = splitSiteDiariesByCreator(AppStore.user?.user_id, entry.siteDiaries)
  const status = entry.trackingAllocation?.status?.name
  const canBegin = own.length === 0 && (!entry.trackingAllocation || status === 'confirmed')

  const open = (label: string) => {
    const siteDiaryIdentifier = formatSiteDiaryIdentifier(entry.orderId!, entry.date)
    // A second tap finds the page on top already.
    RouteStore.push('/siteDiary-next/:siteDiaryIdentifier', { siteDiaryIdentifier })
    track(label)
  }
  const openOwn = ({ isLegacy, id }: SupervisorShiftSiteDiary) => {
    if (!isLegacy) return open('Exisiting Site Diary')
    RouteStore.push('/siteDiary/:id', { id })
    track('Exisiting Site Diary')
  }
  return (
    <>
      {canBegin && entry.orderId && <SiteDiaryRow onOpen={() => open('New Site Diary')} />}
      {own.map((diary) => (
        <SiteDiaryRow key={diary.id} diary={diary} onOpen={() => openOwn(diary)} />
      ))}
      {FeatureFlags.view_others_site_diaries.isEnabled() &&
        others
          .flat()
          .map((diary) => (
            <SiteDiaryRow key={diary.id} diary={diary} creator={diary.createdBy?.fullName || '-'} />
          ))}
    </>
  )
})
