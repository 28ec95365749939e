/*
 * Lists a worker's timesheets as dated cards that open the supervisor's view.
 */
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { getWorkerTimesheetList, type TimesheetListParams } from '#/data/queryapi/reads/timesheets'
import { RouteStore } from '#/state/navigation/RouteStore'
import { legacyTimesheetCard } from '#/timesheets/legacy/list/legacyTimesheetCard'
import { RecordTab } from '../RecordTab'

/**
 * RecordTab compares the filter as JSON, so an equal filter built anew by the parent's render does
 * not restart the list.
 */
export const CrewTimesheetsTab = ({ filter }: { filter: TimesheetListParams }) => (
  <RecordTab params={filter} read={getWorkerTimesheetList}>
    {(timesheets, isLoading) => (
      <GroupedCardList
        cards={timesheets.map((timesheet) => ({
          ...legacyTimesheetCard(timesheet, { showDate: true }),
          // Stands after the spread, so it takes the place of any click handler from
          // legacyTimesheetCard.
          onClick: () => RouteStore.push('/timesheets/supervisor/:id/details', { id: timesheet.id }),
        }))}
        isLoading={isLoading}
        loadingIcon="timesheet"
        limit={queryApiPageSize}
      />
    )}
  </RecordTab>
)
