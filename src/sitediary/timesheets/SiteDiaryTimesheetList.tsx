/*
 * Lists the timesheets linked to a site diary and starts further ones. The diary's data feeds the
 * list, the banners and the sheet for adding. A worker chosen there passes through takeWorker
 * first, which links a timesheet already written or opens a draft made from the worker's
 * allocation; only when neither exists does the sheet ask for a role. Drafts and existing
 * timesheets are opened through the same function, which also closes the sheet.
 */
import { DateTime } from 'luxon'
import { Fragment, useState } from 'react'
import { AddFab } from '#/components/kit/AddFab'
import { Banner } from '#/components/kit/Banner'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { NothingToShow } from '#/components/kit/NothingToShow'
import { Page } from '#/components/kit/Page'
import type { SupervisorTimesheetFragment, WorkerFragment } from '#/data/dashboard/documents'
import { stopwatchIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { TimesheetTaskCard } from '#/timesheets/cards/cards'
import { formatTimesheetEntryCounts } from '#/timesheets/cards/entryCounts'
import { countWorkersWithIncompleteTimesheets, isTimesheetIncomplete } from '../linkedTimesheets'
import { createLocalSiteDiaryTimesheet, createLocalTimesheetFromAllocation } from '../localSiteDiaryTimesheet'
import { DiaryOrder } from '../parts/DiaryOrder'
import { parseSiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { siteZone } from '../siteZone'
import { useUntrackedWorkers } from '../untrackedWorkers'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { useSiteDiary } from '../useSiteDiary'
import { useAutoWeather } from '../weather/useAutoWeather'
import { workersNotice } from '../workersNotice'
import { workOf } from '../workOf'
import { rolesOf, WorkerThenRoleSheet, workersOf } from './WorkerThenRoleSheet'
import './SiteDiaryTimesheetList.css'

const text = (name: string) => t(`siteDiary.timesheetList.errorTimesheet.${name}`)

/**
 * The position in this array is the sort rank, so reordering it reorders the list on screen.
 */
const statusOrder = ['STARTED', 'PENDING_SUBMISSION', 'SUBMITTED', 'APPROVED']

/** Those that need attention first, then by name. */
const inOrder = (timesheets: readonly SupervisorTimesheetFragment[]) => {
  // STARTED gives 0 and APPROVED gives 3. A null or unlisted status gives -1 and therefore comes
  // before all of them, even though the card shows a null status as PENDING_SUBMISSION.
  const place = ({ statusV2 }: SupervisorTimesheetFragment) => statusOrder.indexOf(statusV2 ?? '')
  const name = ({ worker }: SupervisorTimesheetFragment) => worker?.fullName ?? ''
  // Equal ranks subtract to 0, which is falsy, so the names decide; for STARTED against APPROVED,
  // 0 - 3 = -3 puts the started one first. Names are compared as plain strings, upper case before
  // lower case. toSorted returns a new array and leaves the diary's own list as it was.
  return timesheets.toSorted((a, b) => place(a) - place(b) || (name(a) < name(b) ? -1 : 1))
}

/** The timesheets of a diary, and the way to more. */
export function SiteDiaryTimesheetList({
  match,
}: RouteProps<'/siteDiary-next/:siteDiaryIdentifier/timesheets'>) {
  // The raw address is kept next to the parsed identifier: navigation needs it as it stands in the
  // route, while the hooks take the parsed form.
  const { siteDiaryIdentifier: address } = match.params
  const siteDiaryIdentifier = parseSiteDiaryIdentifier(address)
  const data = useSiteDiary(siteDiaryIdentifier)
  const { siteDiary, linkedTimesheets, unlinkedTimesheets, trackingAllocations, loading, refetch } = data
  // Feeds three places that have to agree: the banner, the workers the sheet offers first, and the
  // search for an allocation in takeWorker.
  const untracked = useUntrackedWorkers(data)
  const { saveSiteDiary, beginAnew } = useSaveSiteDiary(siteDiaryIdentifier)
  const { weather } = useAutoWeather(data)
  const [isAdding, setAdding] = useState(false)

  // Takes anything with an id, so a linked timesheet and a freshly created local draft open the
  // same way. The sheet is closed first, so it is not standing open when the user comes back.
  const open = ({ id }: { id: string }) => {
    setAdding(false)
    RouteStore.push('/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId', {
      siteDiaryIdentifier: address,
      timesheetId: id,
    })
  }
  // Puts an existing timesheet into the diary without opening it. The sheet closes only after a
  // success; after a failure it stays open for another try or another worker.
  const link = async (id: string) => {
    beginAnew()
    const isLinked = await saveSiteDiary(
      { input: { linkTimesheets: [id] } },
      {
        successText: t('siteDiary.newTimesheetsAdded'),
        errorText: t('siteDiary.timesheetDetail.dialog.error.message'),
      },
    )
    if (isLinked) setAdding(false)
  }
  /** Somebody who has written a timesheet gets no second one, and a schedule tells what it would ask. */
  const takeWorker = ({ id }: WorkerFragment): boolean => {
    // Timesheets and allocations hold a numeric workerId while the picker gives a string, so 12
    // has to become '12' to match. A null worker becomes 'undefined', which equals no numeric id.
    const isTheirs = ({ worker }: { worker: { workerId: number } | null }) => String(worker?.workerId) === id
    const written = unlinkedTimesheets.find(isTheirs)
    const scheduled = untracked.untrackedAllocations.find(isTheirs)
    // A timesheet already written wins over an allocation. Linking is not awaited, because the
    // sheet needs its answer at once to know whether to go on to the role.
    if (written) void link(written.id)
    else if (scheduled)
      open(
        createLocalTimesheetFromAllocation({
          ...workOf(siteDiary),
          trackingAllocationId: scheduled.id,
        }),
      )
    // True means the worker is dealt with, though the linking may still be running; false sends
    // the sheet on to the role, and onChosen then creates the draft.
    return !!(written ?? scheduled)
  }

  // Counts over the linked timesheets only. If the notice comes back empty, its banner is left
  // out.
  const incomplete = workersNotice('incomplete', countWorkersWithIncompleteTimesheets(linkedTimesheets))
  return (
    <Page
      title={t('Timesheets')}
      className="ion-padding"
      onRefresh={refetch}
      loading={!siteDiary && loading}
      toolbar={
        <>
          {incomplete && (
            <Banner
              messageType="alert"
              primaryText={incomplete}
              secondaryText={t('siteDiary.incompleteTimesheetBanner.secondaryText')}
            />
          )}
          {untracked.showBanner && (
            <Banner
              messageType="info"
              primaryText={workersNotice('untracked', untracked.count)!}
              secondaryText={t('siteDiary.untrackedWorkerCountInfo.secondary')}
              onClose={untracked.onDismissBanner}
            />
          )}
        </>
      }
    >
      <DiaryOrder order={siteDiary?.order ?? null} />
      {linkedTimesheets.length === 0 && (
        <NothingToShow
          icon={stopwatchIcon}
          onRetry={siteDiary ? undefined : refetch}
          reason={
            siteDiary
              ? t('siteDiary.timesheetList.noTimesheets')
              : `${text('primaryText')}\n${text('secondaryText')}`
          }
        />
      )}
      {inOrder(linkedTimesheets).map((timesheet) => (
        <Fragment key={timesheet.id}>
          <button type="button" className="site-diary-worker" onClick={() => open(timesheet)}>
            <InitialsAvatar src={timesheet.worker?.avatarUrl} alt={timesheet.worker?.fullName ?? ''} />
            {timesheet.worker?.fullName}
          </button>
          <TimesheetCard timesheet={timesheet} onClick={() => open(timesheet)} />
        </Fragment>
      ))}
      <AddFab label={t('siteDiary.addTimsheets')} onClick={() => setAdding(true)} />
      <WorkerThenRoleSheet
        isOpen={isAdding}
        onClose={() => setAdding(false)}
        scheduledWorkers={workersOf(untracked.untrackedAllocations)}
        scheduledRoles={rolesOf(trackingAllocations)}
        takeWorker={takeWorker}
        onChosen={({ id, fullName, avatarUrl }, workerRole) =>
          open(
            createLocalSiteDiaryTimesheet({
              worker: { workerId: Number(id), fullName, avatarUrl },
              date: siteDiaryIdentifier.date,
              workerRole,
              zone: siteZone(data, weather),
            }),
          )
        }
      />
    </Page>
  )
}

interface TimesheetCardProps {
  timesheet: SupervisorTimesheetFragment
  onClick: () => void
}

/**
 * Keeps null as null, since a missing time is not to be parsed as a date.
 */
const toTime = (time: string | null) => (time ? DateTime.fromISO(time) : null)

/**
 * Fills gaps so that the card always has something to show: a null status becomes
 * PENDING_SUBMISSION, and missing hours or counts become 0. Two asset times and a null breakCount,
 * for example, give an assetCount of 2 and a breakCount of 0.
 */
const TimesheetCard = ({ timesheet, onClick }: TimesheetCardProps) => (
  <TimesheetTaskCard
    status={timesheet.statusV2 ?? 'PENDING_SUBMISSION'}
    date={timesheet.date}
    roleName={timesheet.workerRole?.name}
    shiftStart={toTime(timesheet.startAt)}
    shiftEnd={toTime(timesheet.endAt)}
    payableTime={timesheet.payableHours ?? 0}
    shiftSummary={formatTimesheetEntryCounts({
      activityCount: timesheet.activityCount ?? 0,
      assetCount: timesheet.assetTimes?.length ?? 0,
      breakCount: timesheet.breakCount ?? 0,
    })}
    error={isTimesheetIncomplete(timesheet)}
    onClick={onClick}
  />
)
