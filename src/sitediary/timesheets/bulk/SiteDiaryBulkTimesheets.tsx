/*
 * Leads the supervisor through the shifts of a day and sends them all together at the end. The
 * shifts and what was edited in them come from `useSiteDiaryBulkTimesheets`, whose actions go
 * straight to the form; the component itself holds which shift is on screen, whether a save runs
 * and whether the question about leaving is open. Going on moves to the next shift and, on the
 * last one, saves. Going back moves the other way and, on the first one, leaves, after a question
 * if something was changed.
 */
import { IonButton } from '@ionic/react'
import { useEffect, useRef, useState } from 'react'
import { ConfirmCancelDialog } from '#/components/kit/ConfirmCancelDialog'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { isLabour } from '#/timesheets/record/entries'
import { shownSigners } from '../../saveSiteDiary'
import { parseSiteDiaryIdentifier } from '../../siteDiaryIdentifier'
import { useSiteDiary } from '../../useSiteDiary'
import { BulkShiftForm } from './BulkShiftForm'
import { saveBulkTimesheets } from './saveBulkTimesheets'
import { ShiftTimesSlider } from './ShiftTimesSlider'
import { useSiteDiaryBulkTimesheets } from './useSiteDiaryBulkTimesheets'

/** Writes the timesheets of a whole day, one page for each shift. */
export function SiteDiaryBulkTimesheets({
  match,
}: RouteProps<'/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/'>) {
  const { siteDiaryIdentifier: address } = match.params
  const siteDiaryIdentifier = parseSiteDiaryIdentifier(address)
  const data = useSiteDiary(siteDiaryIdentifier)
  const { siteDiary, loading, refetch } = data
  const [isSaving, setSaving] = useState(false)
  const { shifts, hasChanges, ...actions } = useSiteDiaryBulkTimesheets(address, data, isSaving)
  const [{ currentKey, draft }, change] = useKeptState(`BulkTimesheets ${address} page`, {
    currentKey: '',
    draft: crypto.randomUUID() as string,
  })
  // The initializer runs on the first render only, so the save is given the signers as they were
  // when the page opened, not those of a later answer.
  const [known] = useState(() => shownSigners(siteDiaryIdentifier))
  const [isAsking, setAsking] = useState(false)
  // Keys sort by start and then end, and the shifts arrive in that order. If the current shift has
  // gone after a refresh, the next later one is shown, and if there is none, the last. The empty
  // key of the beginning sorts before all others, which gives the first shift.
  const next = shifts.findIndex(({ key }) => key >= currentKey)
  const place = next < 0 ? shifts.length - 1 : next
  const shift = shifts[place]
  // Without shifts `place` is -1 and `shift` undefined: this is then true, since -1 >= -1, and
  // `canGoOn` keeps the button disabled.
  const isLast = place >= shifts.length - 1

  const top = useRef<HTMLDivElement>(null)
  // Runs again when `place` changes, so that a new shift is read from its top and not from where
  // the last one was scrolled to.
  useEffect(() => {
    top.current?.scrollIntoView()
  }, [place])

  const leave = () => RouteStore.pop()
  const goTo = (to: number) => change({ currentKey: shifts[to]!.key })
  const goOn = () => {
    if (!isLast) return goTo(place + 1)
    if (!siteDiary) return
    // Set before the save begins: it disables the button and keeps the hook from taking up a new
    // schedule while the shifts are being sent. What the promise brings becomes the next value.
    setSaving(true)
    void saveBulkTimesheets(siteDiaryIdentifier, siteDiary, shifts, { draft, known }, leave).then(setSaving)
  }
  const goBack = () => {
    if (place > 0) goTo(place - 1)
    else if (hasChanges) setAsking(true)
    else leave()
  }
  const hasWorkers = (each: (typeof shifts)[number]) => each.allocations.length + each.looseWorkers.length > 0
  // A shift with workers needs at least one labour entry; one without workers can be passed over.
  // On the last page some shift of the day must have a worker, or there would be nothing to save.
  const canGoOn =
    !!shift && (!hasWorkers(shift) || shift.activities.some(isLabour)) && (!isLast || shifts.some(hasWorkers))
  return (
    <Page
      title={t('siteDiary.bulkTimesheets.header')}
      className="ion-padding"
      onBack={goBack}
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
          <IonButton disabled={!canGoOn || isSaving} onClick={goOn}>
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
      <ConfirmCancelDialog
        isOpen={isAsking}
        onConfirm={() => {
          setAsking(false)
          leave()
        }}
        onCancel={() => setAsking(false)}
        onDidDismiss={() => setAsking(false)}
      />
    </Page>
  )
}
