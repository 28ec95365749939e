import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { IconButton } from '#/components/classic/IconButton'
import { DatePickerInput } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { Screen } from '#/components/classic/Screen'
import { getOfflineAllocationWindow } from '#/data/queryapi/offline/allocationWindow'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { trackAllocationEvent } from '../operations/trackAllocationEvent'
import { animateScrollTo } from './animateScrollTo'
import { groupAllocationsByWeekDay, titleOfDay } from './groupAllocationsByWeekDay'
import { daysOfWeek, getIsoWeekRange, getWeekLabel, neighbourWeek } from './isoWeek'
import { useStatusDots } from './useStatusDots'
import { useWeek } from './useWeek'
import { WeekHeader } from './WeekHeader'
import './Allocations.css'

const today = () => DateTime.now().toISODate()!
const thisYear = () => DateTime.now().year

/** An address may hold anything. */
const dayOf = (text: string) => DateTime.fromISO(text).toISODate() ?? today()

const show = (date: string) => RouteStore.replace('/allocations/:date', { date })

function track(action: string, date: string): void {
  const days = DateTime.fromISO(date).diff(DateTime.now().startOf('day')).as('days')
  trackAllocationEvent('List', action, { day_difference_from_present: Math.round(days) })
}

const isKeptOffline = (date: string) => {
  const { fromDate, toDate } = getOfflineAllocationWindow()
  const day = DateTime.fromISO(date)
  return day >= fromDate.startOf('day') && day <= toDate
}

/** A worker's week, day by day. The address holds the selected day. */
export const Allocations = observer(function Allocations({ match }: RouteProps<'/allocations/:date'>) {
  const selectedDate = dayOf(match.params.date)
  const week = getIsoWeekRange(selectedDate)
  const [allocations, reloadWeek] = useWeek(week)
  const [indicators, reloadDots] = useStatusDots()
  const scrollArea = useRef<HTMLDivElement>(null)
  /** Scrolls that run by themselves say nothing about what the worker looks at. */
  const running = useRef(0)

  const reload = useCallback(() => void reloadDots().then(reloadWeek), [reloadDots, reloadWeek])
  const list = useMemo(
    () => (
      <GroupedCardList
        cards={groupAllocationsByWeekDay(allocations ?? [], reload, week.from)}
        isLoading={!allocations}
        loadingIcon="order"
        customEmptyMessage="allocations.noallocations.week"
        customCardGroupEmptyMessage="allocations.noallocations.day"
      />
    ),
    [allocations, reload, week.from],
  )

  // Once for each week: what is loaded again stays where the worker has scrolled.
  const hasCome = !!allocations
  useLayoutEffect(() => {
    const group = hasCome && groupOf(selectedDate)
    if (group && scrollArea.current) scrollArea.current.scrollTop = group.offsetTop
    // oxlint-disable-next-line react/exhaustive-deps
  }, [hasCome, week.from])

  const selectDay = (date: string) => {
    track('Day Of The Week Selected', date)
    show(date)
    const group = groupOf(date)
    if (!group || !scrollArea.current) return
    running.current += 1
    animateScrollTo(group, scrollArea.current, 500, 'easeInOutCubic', () =>
      requestAnimationFrame(() => (running.current -= 1)),
    )
  }
  const followScroll = () => {
    const { scrollTop } = scrollArea.current!
    if (running.current > 0) return
    const day = daysOfWeek(selectedDate).findLast(
      (date) => (groupOf(date)?.offsetTop ?? Infinity) <= scrollTop,
    )
    if (day && day !== selectedDate) show(day)
  }
  const goToWeekOf = (action: string, date: string) => {
    track(action, date)
    show(date)
  }
  const goToToday = () => {
    if (getIsoWeekRange(today()).from === week.from) selectDay(today())
    else show(today())
  }

  return (
    <Screen title="Allocations" location={match.url} isShallow>
      <Screen.AppBarButtons>
        <IconButton
          name="calendarToday"
          label={t('dailyLog.today')}
          color="primary"
          dataTestId="today-button"
          onClick={goToToday}
        />
      </Screen.AppBarButtons>
      <Screen.SubToolbar>
        <DatePickerInput
          date={selectedDate}
          inputVariant="ghost"
          dateDisplay={getWeekLabel}
          onDateChange={(date) => goToWeekOf('Calendar Date Selected', date)}
          onPrevious={() => goToWeekOf('Previous Week Clicked', neighbourWeek(selectedDate, -1))}
          onNext={() => goToWeekOf('Next Week Clicked', neighbourWeek(selectedDate, 1))}
          indicators={indicators}
          isDisabled={!allocations}
          yearRange={[thisYear() - 1, thisYear() + 1]}
        />
        <WeekHeader selectedDate={selectedDate} indicators={indicators} onSelectDate={selectDay} />
      </Screen.SubToolbar>
      <Screen.Content>
        {OfflineStore.isOffline && !isKeptOffline(selectedDate) ? (
          <EmptyStateNotice icon="noInternet" primaryText={t('allocations.offline')} />
        ) : (
          <div id="scroll-area" ref={scrollArea} className="week-scroll-area" onScroll={followScroll}>
            {list}
          </div>
        )}
      </Screen.Content>
    </Screen>
  )
})

const groupOf = (date: string) => document.getElementById(titleOfDay(date))
