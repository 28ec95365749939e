import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { LoadingCards } from '#/components/classic/cards/LoadingCards'
import { IconButton } from '#/components/classic/IconButton'
import { DatePickerInput } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { DayScroller } from '#/components/DayScroller'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { trackAllocationEvent } from '../operations/trackAllocationEvent'
import { animateScrollTo } from './animateScrollTo'
import { getIsoWeekRange, getWeekLabel, neighbourWeek } from './isoWeek'
import { useStatusDots } from './useStatusDots'
import { useWeek } from './useWeek'
import { WeekDays } from './WeekDays'
import { WeekHeader } from './WeekHeader'
import './Allocations.css'

const today = () => DateTime.now().toISODate()!
const thisYear = () => DateTime.now().year

/** An address may hold anything. */
const dayOf = (text: string) => DateTime.fromISO(text).toISODate() ?? today()

function show(date: string): void {
  // The list may come to rest after the worker has gone on to a shift.
  if (RouteStore.currentPath?.startsWith('/allocations/')) RouteStore.replace('/allocations/:date', { date })
}

function track(action: string, date: string): void {
  const days = DateTime.fromISO(date).diff(DateTime.now().startOf('day')).as('days')
  trackAllocationEvent('List', action, { day_difference_from_present: Math.round(days) })
}

/** A worker's week, day by day. The address holds the selected day. */
export const Allocations = observer(function Allocations({ match }: RouteProps<'/allocations/:date'>) {
  const selectedDate = dayOf(match.params.date)
  const week = getIsoWeekRange(selectedDate)
  const [allocations, reloadWeek] = useWeek(week)
  const [indicators, reloadDots] = useStatusDots()
  const [scroller] = useState(() => new DayScroller())
  /** How often the list is on its way to a day: those that it passes are not chosen. */
  const journeys = useRef(0)

  const reload = useCallback(() => void reloadDots().then(reloadWeek), [reloadDots, reloadWeek])
  const list = useMemo(() => {
    if (allocations === null) return <FailedList onRetry={reloadWeek} />
    if (!allocations) return <LoadingCards icon="order" />
    return <WeekDays allocations={allocations} date={week.from} onAllocationChange={reload} />
  }, [allocations, reload, reloadWeek, week.from])

  useEffect(() =>
    scroller.listen({
      onDayInView: (date) => {
        // The list of a week that was left may still glide.
        const isOfWeek = getIsoWeekRange(date).from === week.from
        if (isOfWeek && journeys.current === 0 && date !== selectedDate) show(date)
      },
    }),
  )
  // Once for each week: what is loaded again stays where the worker has scrolled.
  const hasCome = !!allocations
  useLayoutEffect(() => {
    if (hasCome) scroller.show(selectedDate)
    // oxlint-disable-next-line react/exhaustive-deps
  }, [hasCome, week.from])

  const goTo = (action: string, date: string) => {
    track(action, date)
    show(date)
    // A day of another week comes to the top with its week.
    const day = document.getElementById(date)
    const area = day?.closest<HTMLElement>('#scroll-area')
    if (!area) return
    journeys.current++
    animateScrollTo(day!, area, 500, 'easeInOutCubic', () => {
      journeys.current--
      scroller.show(date)
    })
  }
  const selectDay = (date: string) => goTo('Day Of The Week Selected', date)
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
          onDateChange={(date) => goTo('Calendar Date Selected', date)}
          onPrevious={() => goTo('Previous Week Clicked', neighbourWeek(selectedDate, -1))}
          onNext={() => goTo('Next Week Clicked', neighbourWeek(selectedDate, 1))}
          indicators={indicators}
          isDisabled={allocations === undefined}
          yearRange={[thisYear() - 1, thisYear() + 1]}
        />
        <WeekHeader selectedDate={selectedDate} indicators={indicators} onSelectDate={selectDay} />
      </Screen.SubToolbar>
      <Screen.Content>
        <div id="scroll-area" ref={scroller.attach} className="week-scroll-area" onScroll={scroller.scrolled}>
          <div>{list}</div>
        </div>
      </Screen.Content>
    </Screen>
  )
})
