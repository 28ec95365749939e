/*
 * Shows one timesheet in full, with buttons for what can be done with it. The matched route tells
 * whether a supervisor is looking, and that flag goes into the reading, the actions and the
 * analytics. `detailRows` makes the table at the top, and `Rest` adds activities, allowances,
 * comments, dockets, signature and email form below it. While the timesheet is undefined the table
 * stands with labels alone; null means that it cannot be had, and a notice takes the place of
 * both.
 */
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { Cards } from '#/components/classic/cards/Cards'
import { DetailRowList, type DetailRow } from '#/components/classic/DetailRowList'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { Screen } from '#/components/classic/Screen'
import { TaggedRowsList } from '#/components/classic/TaggedRowsList'
import { TagList } from '#/components/classic/TagList'
import { InformationCard } from '#/components/classic/cards/InformationCard'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { putTimesheets } from '#/data/queryapi/writes/timesheets'
import { whyMissing } from '#/data/reading/whyMissing'
import type { Email } from '#/forms/email/emailFields'
import { EmailForm } from '#/forms/email/EmailForm'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { formatDayAndMonth, isoDatePart, makeFormattedDate, timeRangeText } from '#/util/dates'
import { SelectedDocketRow } from '../dockets/SelectedDocketRow'
import { ActionButtons } from '../list/ActionButtons'
import { detailsActionButtons } from '../list/timesheetActions'
import { TimesheetImageCard } from './TimesheetImageCard'
import { useTimesheet } from './useTimesheet'

type DetailsProps =
  RouteProps<'/timesheets/mytimesheets/:id/details'> | RouteProps<'/timesheets/supervisor/:id/details'>

/** A timesheet to read, with what can be done with it. */
export const LegacyTimesheetDetails = observer(function LegacyTimesheetDetails({ match }: DetailsProps) {
  const isSupervisor = match.path === '/timesheets/supervisor/:id/details'
  const timesheet = useTimesheet(match.params.id, isSupervisor)
  // In an effect, so that rendering again, as when the timesheet arrives, does not count as
  // another opening.
  useEffect(() => {
    if (isSupervisor) LegacyAnalytics.track('Crew Timesheet', 'List', 'View Details')
    else LegacyAnalytics.track('Timesheet', 'Details', 'Opened')
  }, [isSupervisor])
  // Asked while the timesheet is still undefined or is null, too. When no action comes back, the
  // toolbar is left out.
  const actions = detailsActionButtons(timesheet, isSupervisor)
  return (
    <Screen
      rawTitle={timesheet ? `${t('Timesheet')} #${timesheet.id}` : t('Timesheet')}
      location={match.url}
      rememberScroll
    >
      <Screen.Content>
        {timesheet === null ? (
          <EmptyStateNotice icon="timesheet" primaryText={whyMissing('timesheet.notFound.message')} />
        ) : (
          <>
            <DetailRowList rows={timesheet ? detailRows(timesheet) : loadingRows} isLoading={!timesheet} />
            {timesheet && <Rest timesheet={timesheet} isSupervisor={isSupervisor} />}
          </>
        )}
      </Screen.Content>
      {actions.length > 0 && (
        <Screen.ToolbarButtons grow>
          <ActionButtons actions={actions} />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})

/**
 * Labels without text hold the table's place. They follow the order of `detailRows`, which later
 * adds Location, Asset, Break and TotalTime between and after them.
 */
const loadingRows = ['Status', 'Worker', 'Date', 'Client', 'Project', 'Task'].map((label) => ({ label }))

/**
 * Makes the rows from whatever the timesheet has. A missing client or asset gets a text that says
 * so, while a missing project, location or task leaves its text empty.
 */
function detailRows(timesheet: LegacyTimesheet): DetailRow[] {
  const { is_approved, submitted_date, start_time, end_time, client, assets, break_time } = timesheet
  // Two states are told apart here: whatever is not approved is shown as waiting.
  const status = {
    id: 'status',
    name: t(is_approved ? 'Approved' : 'WaitingApproval'),
    color: statusPaletteColor(is_approved ? 'approved' : 'pending'),
  }
  // Of several assets the first is named. The time range appears just when both ends are known. A
  // break that is null, empty or not a number counts as 0, so '30' gives 30 and null gives 0.
  return [
    { label: 'Status', text: <TagList tags={[status]} /> },
    { label: 'Worker', text: timesheet.user?.full_name },
    {
      label: 'Date',
      text: submitted_date && makeFormattedDate(submitted_date).as('stringDate'),
      secondary: start_time && end_time && timeRangeText({ start_time, end_time }),
    },
    { label: 'Client', text: client?.name ?? t('NoItem', t('Client')) },
    { label: 'Project', text: timesheet.project?.name },
    { label: 'Location', text: timesheet.location },
    { label: 'Task', text: timesheet.task?.name },
    { label: 'Asset', text: assets[0]?.name ?? t('NoItem', t('Asset')) },
    { label: 'Break', text: t('timesheet.breakTime', Number(break_time) || 0) },
    { label: 'TotalTime', text: timesheet.total_time && `${timesheet.total_time} ${t('hours')}` },
  ]
}

/** Its heading stays in sight as long as one of its records does. `title` is a translation key. */
const Group = ({ title, count, children }: { title: string; count: number; children: ReactNode }) =>
  count > 0 && (
    <section>
      <h2 className="card-group-title">{`${t(title)} (${count})`}</h2>
      {children}
    </section>
  )

/**
 * Each part appears when the timesheet has something for it. The email form depends on the
 * connection instead: it is left out offline, and as an observer this component follows that state
 * by itself.
 */
const Rest = observer(function Rest({
  timesheet,
  isSupervisor,
}: {
  timesheet: LegacyTimesheet
  isSupervisor: boolean
}) {
  const { id, timesheet_activities: activities, allowances, comments, docket, signature } = timesheet
  // Just the first digital docket is shown. An empty list makes this undefined, and the row below
  // is skipped.
  const [digitalDocket] = timesheet.digital_dockets
  const send = (email: Email) => {
    LegacyAnalytics.track(isSupervisor ? 'Crew Timesheet' : 'Timesheet', 'Details', 'Email')
    // Nothing of the timesheet goes along but its id, so sending an email does not write the
    // values seen here over newer ones.
    return putTimesheets({ timesheets: [{ id, email_summary: email }] })
  }
  return (
    <>
      <Group title="Activities" count={activities.length}>
        <Cards cards={timesheetActivityCards(timesheet)} />
      </Group>
      <Group title="Allowances" count={allowances.length}>
        <TaggedRowsList rows={allowances.map(({ id: key, name: text }) => ({ key, text }))} />
      </Group>
      {comments && <InformationCard rows={[{ label: 'Comments', text: comments, icon: 'comment' }]} />}
      {docket?.image && (
        <TimesheetImageCard
          title="Docket"
          icon="docket"
          image={docket.image}
          subtitle={`${t('DocketNumber')}: ${docket.number || 'N/A'}`}
          description={docket.comments}
        />
      )}
      {digitalDocket && <SelectedDocketRow docket={digitalDocket} />}
      {signature && (
        <TimesheetImageCard
          title="Signature"
          icon="signature"
          image={signature}
          subtitle={`${t('SignedBy')}: ${timesheet.signature_name || 'N/A'}`}
        />
      )}
      {!OfflineStore.isOffline && <EmailForm onSendEmail={send} />}
    </>
  )
})

/** Work that began on another day than the timesheet's says so. */
function timesOf({ start_time, end_time }: Row, date: string | null): string | null {
  // Without both ends there is no range to show, and the card's row goes without a time.
  if (!start_time || !end_time) return null
  const times = timeRangeText({ start_time, end_time })
  const day = isoDatePart(start_time)
  // Both sides are cut to their day before they are compared, or the hour would make them differ.
  // Work that starts on the 5th under a timesheet of the 4th gets the 5th in brackets behind its
  // times. On the same day, or when the timesheet has no date, the times stand alone.
  return date && day !== isoDatePart(date) ? `${times} (${formatDayAndMonth(DateTime.fromISO(day))})` : times
}

/**
 * Drawn from the timesheet's own type, so that a change to the record's activities reaches
 * `timesOf` as well.
 */
type Row = LegacyTimesheet['timesheet_activities'][number]

/**
 * The key is the id of the row, not of the activity, so the same activity can stand twice in one
 * day. The timesheet's date goes along for `timesOf` to compare with.
 */
const timesheetActivityCards = ({ timesheet_activities, submitted_date }: LegacyTimesheet) =>
  timesheet_activities.map((row) => ({
    key: String(row.id),
    rows: [
      { label: 'Activity', text: row.activity?.name, icon: 'allocation' as const },
      { label: 'StartToEndTime', text: timesOf(row, submitted_date), icon: 'time' as const },
    ],
  }))
