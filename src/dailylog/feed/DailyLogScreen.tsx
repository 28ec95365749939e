/*
 * Joins the machine that decides which days are shown with the scroller that decides where the
 * worker is among them. Scrolling reports the day in view to selectedDailyLogDate and asks the
 * machine for more days near either end; picking a date goes the other way, from the header to the
 * machine and the scroller. The selected date and the last scroller live outside the component, so
 * they outlast it until the worker leaves by the back button. Each day then gets only its date and
 * whether it is being loaded.
 */
import { IonButton } from '@ionic/react'
import { useMachine } from '@xstate/react'
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useCallback, useDeferredValue, useEffect, useLayoutEffect, useMemo, useState } from 'react'
import { AddFab } from '#/components/kit/AddFab'
import { AddTimesheetActionSheet } from '#/components/kit/AddTimesheetActionSheet'
import { Page } from '#/components/kit/Page'
import { resetSelectedDailyLogDate, selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { fragments } from '#/data/dashboard/documents'
import { onForeground } from '#/device/lifecycle'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { useLooseTimesheet } from '#/timesheets/creation/addTimesheet'
import { fetchDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { canWriteTimesheets } from '#/timesheets/readOnly'
import { daysInRange } from '#/util/dates'
import { sessionVar } from '#/util/sessionVar'
import { inTurn } from '#/util/turns'
import { DailyLogHeader } from '../DailyLogHeader'
import { refreshDaysAround } from '../loadDays'
import { openTimesheetReview } from '../review/pendingTimesheets'
import { useHasPendingTimesheets } from '../review/useHasPendingTimesheets'
import { DailyLogDay } from './DailyLogDay'
import { DailyLogMachine } from './DailyLogMachine'
import { DayScroller } from '#/components/DayScroller'
import './DailyLogScreen.css'

/** Knows where the list was left. Whoever comes back quickly is there before the page that they left has gone. */
const latest = sessionVar<DayScroller | undefined>(undefined)

/**
 * Going back forgets the place in the list. Leaving in another way keeps the selected date and the
 * scroller for the next visit.
 */
function leaveDailyLog(): void {
  RouteStore.popTo('/')
  resetSelectedDailyLogDate()
  latest(undefined)
}

/** Every day with its shifts and timesheets, to be scrolled through both ways. */
export const DailyLogScreen = observer(function DailyLogScreen() {
  const { offline } = useOffline()
  const [state, send] = useMachine(DailyLogMachine)
  // startAt and endAt span all the days shown, while asked is only the stretch requested last.
  const { startAt, endAt, asked } = state.context
  // Stable between renders, as it goes to each memoized day and is a dependency of the effect
  // below.
  const retry = useCallback(() => send({ type: 'RETRY' }), [send])
  // Without a connection nobody was asked.
  useEffect(() => {
    // This also runs on mount, when the first days are still loading. The machine takes RETRY only
    // when ready, so that one has no effect; when the connection returns later, the whole shown
    // range is asked for again.
    if (!offline) retry()
  }, [offline, retry])
  const isLoading = state.matches('loading')
  // Created once per mount through the initializer, since it holds the state of one list.
  const [scroller] = useState(() => new DayScroller())
  const { loose } = useLooseTimesheet()
  const [isChoosing, setChoosing] = useState(false)
  // The hook stands on the left so that it runs in each render. Behind the check for a connection
  // it would be skipped at times, which React doesn't allow.
  const canReview = useHasPendingTimesheets() && !offline

  // More days are drawn piece by piece while the worker scrolls on.
  const dates = useDeferredValue(
    useMemo(
      () => daysInRange(DateTime.fromISO(startAt), DateTime.fromISO(endAt)).map((day) => day.toISODate()!),
      [startAt, endAt],
    ),
  )
  // Each draws the page anew, while the list is still moving.
  const [loadPast, loadFuture] = useMemo(
    () => [() => send({ type: 'LOAD_MORE_PAST_LOGS' }), () => send({ type: 'LOAD_MORE_FUTURE_LOGS' })],
    [send],
  )
  // Without a dependency list this runs after each render and registers the handlers anew.
  useEffect(() =>
    scroller.listen({
      onDayInView: (date) => selectedDailyLogDate(date),
      // Put off through inTurn, so the scroll handler itself doesn't set off a new drawing of the
      // page.
      onNearTop: () => inTurn(loadPast),
      onNearBottom: () => inTurn(loadFuture),
    }),
  )
  useLayoutEffect(() => {
    // The previous scroller has to be read before the next line replaces it; the other way round
    // this one would be handed to itself. As a layout effect it runs before the browser paints, so
    // the list isn't seen at a wrong place first.
    scroller.show(selectedDailyLogDate(), latest())
    latest(scroller)
  }, [scroller])
  // The first card of a timesheet would be late by it: its question is long.
  useEffect(() => inTurn(() => void fragments.timesheetCard.definitions), [])
  // The cards name the activity that comes next.
  useEffect(() => void fetchDefaultActivity().catch(console.error), [])
  // The selected date is read when the app comes back, not when the effect was set up, so the
  // refresh follows the worker's latest place.
  useEffect(() => onForeground(() => void refreshDaysAround(selectedDailyLogDate())), [])

  const selectDate = useCallback(
    (day: DateTime) => {
      const date = day.toISODate()!
      selectedDailyLogDate(date)
      // The machine ignores dates it already shows. With 10 to 20 May in the list, the 15th is
      // only scrolled to, while the 25th replaces the range with the days around it.
      send({ type: 'CHANGE_DATE', date })
      scroller.show(date)
    },
    [scroller, send],
  )
  const selectToday = useCallback(() => selectDate(DateTime.now()), [selectDate])
  // Shared by the footer button and the action sheet, both of which offer it only while canReview
  // holds.
  const review = () => {
    LegacyAnalytics.track('DailyLog', 'List', 'Submit Timesheets')
    openTimesheetReview()
  }
  return (
    <Page
      title={t('dailyLog.title')}
      onBack={leaveDailyLog}
      toolbar={<DailyLogHeader onDateSelected={selectDate} onTodayClicked={selectToday} />}
      footer={
        canReview && (
          <IonButton data-testid="daily-log-submit-button" onClick={review}>
            {t('dailylog.submitTimesheets')}
          </IonButton>
        )
      }
    >
      <div ref={scroller.attach} className="daily-log" data-testid="daily-log" onScroll={scroller.scrolled}>
        <div>
          {dates.map((date) => (
            <DailyLogDay
              key={date}
              date={date}
              isLoading={isLoading && asked.startAt <= date && date <= asked.endAt}
              onRetry={retry}
            />
          ))}
        </div>
      </div>
      {!AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton) && (
        <AddFab
          label={t('dailyLog.addTimesheetButton')}
          disabled={!canWriteTimesheets(offline)}
          onClick={() => setChoosing(true)}
        />
      )}
      <AddTimesheetActionSheet
        isOpen={isChoosing}
        onAddTimesheet={() => loose()}
        onSubmitTimesheets={canReview ? review : undefined}
        onDidDismiss={() => setChoosing(false)}
      />
    </Page>
  )
})
