import { IonButton } from '@ionic/react'
import { useEffect, useRef, useState } from 'react'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { isLabour } from '#/timesheets/record/entries'
import type { Draft } from '../../sendOnce'
import { parseSiteDiaryIdentifier } from '../../siteDiaryIdentifier'
import { useSiteDiary } from '../../useSiteDiary'
import { BulkShiftForm } from './BulkShiftForm'
import { saveBulkTimesheets } from './saveBulkTimesheets'
import { ShiftTimesSlider } from './ShiftTimesSlider'
import { useBulkShifts } from './useBulkShifts'

/** Writes the timesheets of a whole day, one page for each shift. */
export function SiteDiaryBulkTimesheets({
  match,
}: RouteProps<'/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/'>) {
  const siteDiaryIdentifier = parseSiteDiaryIdentifier(match.params.siteDiaryIdentifier)
  const data = useSiteDiary(siteDiaryIdentifier)
  const { siteDiary, loading, refetch } = data
  const { shifts, ...actions } = useBulkShifts(data)
  const [page, setPage] = useState(0)
  const place = Math.min(page, shifts.length - 1)
  const shift = shifts[place]
  const isLast = place >= shifts.length - 1

  const draft = useRef<Draft>({})
  const top = useRef<HTMLDivElement>(null)
  useEffect(() => {
    top.current?.scrollIntoView()
  }, [place])

  const goOn = () => {
    if (!isLast) setPage(place + 1)
    else if (siteDiary)
      void saveBulkTimesheets(siteDiaryIdentifier, siteDiary, shifts, draft.current, () => RouteStore.pop())
  }
  const hasWorkers = (each: (typeof shifts)[number]) => each.allocations.length + each.looseWorkers.length > 0
  const canGoOn =
    !!shift && (!hasWorkers(shift) || shift.activities.some(isLabour)) && (!isLast || shifts.some(hasWorkers))
  return (
    <Page
      title={t('siteDiary.bulkTimesheets.header')}
      className="ion-padding"
      onBack={() => (place > 0 ? setPage(place - 1) : RouteStore.pop())}
      onRefresh={siteDiary ? undefined : refetch}
      loading={!siteDiary && loading}
      missing={!siteDiary && t('siteDiary.overview.missing')}
      toolbar={
        shift &&
        shifts.length > 1 && (
          <ShiftTimesSlider
            startTime={shift.startAt}
            endTime={shift.endAt}
            slide={place + 1}
            slides={shifts.length}
          />
        )
      }
      footer={
        <>
          <div className="caption">{t('siteDiary.bulkTimesheets.AssetCaption')}</div>
          <IonButton disabled={!canGoOn} onClick={goOn}>
            {t(isLast ? 'siteDiary.save' : 'siteDiary.next')}
          </IonButton>
        </>
      }
    >
      <div ref={top} />
      {shift && siteDiary ? (
        <BulkShiftForm
          key={shift.key}
          {...actions}
          shift={shift}
          siteDiary={siteDiary}
          trackingAllocations={data.trackingAllocations}
        />
      ) : (
        <EmptyListMessage message={t('siteDiary.noScheduledWorkers')} />
      )}
    </Page>
  )
}
