import { IonButton, IonButtons, IonHeader, IonIcon, IonToolbar } from '@ionic/react'
import { chevronBack, chevronForward, menuOutline, searchOutline } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppLogo } from '#/components/kit/AppLogo'
import { onceLoaded } from '#/components/onceLoaded'
import { UserAvatar } from '#/components/kit/UserAvatar'
import { RouteStore } from '#/state/navigation/RouteStore'
import { formatShortDay } from '#/util/dates'
import { DayPickerButton } from '#/components/kit/DayPickerButton'
import { useOffline, usePassingTime } from '#/foundation/hooks'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { HoursStrip } from './HoursStrip'
import { ReleaseBanner } from './ReleaseBanner'
import type { GlobalSearch } from './search/useGlobalSearch'
import { useMyDayStatusBar } from './useMyDayStatusBar'
import './MyDayHeader.css'

const GlobalSearchBar = onceLoaded(async () => (await import('./search/GlobalSearchBar')).GlobalSearchBar)

interface MyDayHeaderProps {
  search: GlobalSearch
  date: DateTime
  onDateChange: (date: DateTime) => void
}

/** The day that is shown, the ways to other days, and the hours. Today is dark, so that nobody takes another day for it. */
export const MyDayHeader = observer(function MyDayHeader({ search, date, onDateChange }: MyDayHeaderProps) {
  const { offline } = useOffline()
  usePassingTime()
  const isToday = date.hasSame(DateTime.now(), 'day')
  useMyDayStatusBar(isToday)
  const color = isToday ? 'white' : 'dark'
  const step = (days: number, icon: string, testId: string) => {
    const other = date.plus({ days })
    return (
      <IonButton
        fill="clear"
        color={color}
        aria-label={formatShortDay(other)}
        data-testid={testId}
        onClick={() => onDateChange(other)}
      >
        <IonIcon slot="icon-only" icon={icon} />
      </IonButton>
    )
  }

  return (
    <IonHeader className={isToday ? 'my-day-header today ion-no-border' : 'my-day-header ion-no-border'}>
      <ReleaseBanner />
      <IonToolbar>
        <IonButtons slot="start">
          {!FeatureFlags.my_day_home_screen.isEnabled() && (
            <IonButton aria-label={t('error.back')} onClick={() => RouteStore.popTo('/')}>
              <IonIcon slot="icon-only" icon={chevronBack} />
            </IonButton>
          )}
          {FeatureFlags.app_bar.isEnabled() ? (
            <AppLogo color={isToday ? '#fff' : undefined} />
          ) : (
            <IonButton aria-label={t('menu.title')} onClick={() => RouteStore.push('/menu')}>
              <IonIcon slot="icon-only" icon={menuOutline} />
            </IonButton>
          )}
          {offline && (
            <IonIcon
              className="my-day-offline"
              icon={offlineIndicatorIcon}
              color="danger"
              role="img"
              aria-label={t('offline.toast.goneOffline')}
            />
          )}
        </IonButtons>
        <div className="my-day-date">
          {step(-1, chevronBack, 'previousDay')}
          <div role="heading" aria-level={1}>
            <DayPickerButton color={color} date={date} onDateChange={onDateChange} />
          </div>
          {step(1, chevronForward, 'nextDay')}
        </div>
        <IonButtons slot="end">
          <IonButton aria-label={t('Search')} data-testid="search-icon-button" onClick={search.open}>
            <IonIcon slot="icon-only" icon={searchOutline} />
          </IonButton>
          <IonButton aria-label={t('menu.profile')} onClick={() => RouteStore.push('/profile')}>
            <UserAvatar />
          </IonButton>
        </IonButtons>
        <GlobalSearchBar search={search} />
      </IonToolbar>
      {!search.isOpen && <HoursStrip date={date} />}
    </IonHeader>
  )
})
