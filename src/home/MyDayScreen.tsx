import { IonContent } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { AllocationCardSkeleton } from '#/components/kit/AllocationCard'
import { PullToRefresh } from '#/components/kit/PullToRefresh'
import { PageElementProvider, useOffline } from '#/foundation/hooks'
import { FailedDayState, NoShiftsState, OfflineDayState } from './DayNotice'
import { DaySwipeContainer } from './DaySwipeContainer'
import { MyDayAddButton } from './MyDayAddButton'
import { MyDayHeader } from './MyDayHeader'
import { MyDayList } from './MyDayList'
import { OtherOrders, OtherOrdersSkeleton } from './OtherOrders'
import { useSelectedDate } from '#/state/selectedDate'
import { type MyDayData, useMyDayData } from './useMyDayData'
import { useRunningNight } from './useRunningNight'
import { GlobalSearchSheet } from './search/GlobalSearchSheet'
import { useGlobalSearch } from './search/useGlobalSearch'

/** The app's home: everything that the worker does and supervises on a day. */
export const MyDayScreen = observer(function MyDayScreen() {
  const [date, setDate] = useSelectedDate()
  useRunningNight(date, setDate)
  const day = date.toISODate()!
  const data = useMyDayData(day, AppStore.user?.user_id)
  const search = useGlobalSearch()

  const swipe = (days: number) => {
    setDate(date.plus({ days }))
    LegacyAnalytics.track('My Day', 'Worker', 'Swipe To Another Day')
  }
  return (
    <PageElementProvider>
      <MyDayHeader search={search} date={date} onDateChange={setDate} />
      <IonContent scrollY={false}>
        <GlobalSearchSheet search={search} />
        <PullToRefresh
          disabled={search.isOpen}
          pullFactor={0.5}
          pullMin={100}
          pullMax={200}
          onRefresh={data.refetch}
        />
        <DaySwipeContainer date={day} onSwipe={swipe}>
          <DayContent date={day} data={data} />
        </DaySwipeContainer>
        {!FeatureFlags.app_bar.isEnabled() && <MyDayAddButton date={date} />}
      </IonContent>
    </PageElementProvider>
  )
})

function DayContent({ date, data }: { date: string; data: MyDayData }) {
  const { offline } = useOffline()
  const { shifts, workerDay, unscheduledShiftsWithoutSiteDiary: others } = data
  const isEmpty =
    shifts.length + (workerDay?.trackingAllocations?.length ?? 0) + (workerDay?.timesheets?.length ?? 0) === 0
  return (
    <>
      <OtherOrders date={date} shifts={others} />
      {data.isExpectingOrders && <OtherOrdersSkeleton />}
      <MyDayList date={date} shifts={shifts} workerDay={workerDay} />
      {isEmpty && <EmptyDay isOffline={offline} data={data} />}
    </>
  )
}

/** Why there are no cards. */
function EmptyDay({ isOffline, data }: { isOffline: boolean; data: MyDayData }) {
  if (data.loading) return <AllocationCardSkeleton />
  if (data.workerDay) return <NoShiftsState />
  return isOffline ? <OfflineDayState /> : <FailedDayState onRetry={data.refetch} />
}
