import type { WorkerDayFragment } from '#/data/dashboard/documents'
import { AllocationSection } from './AllocationSection'
import { type DayItem, toDayItems } from './dayItems'
import type { SupervisorShiftEntry } from './supervisorShifts'
import { SupervisorShiftSection } from './SupervisorShiftSection'
import { TimesheetSection } from './TimesheetSection'

interface MyDayListProps {
  /** "YYYY-MM-DD" */
  date: string
  shifts: readonly SupervisorShiftEntry[]
  workerDay?: WorkerDayFragment | null
}

/** The cards of a day in order of time. */
export const MyDayList = ({ date, shifts, workerDay = null }: MyDayListProps) =>
  toDayItems(date, shifts, workerDay).map((item) => <Section key={item.key} item={item} />)

function Section({ item }: { item: DayItem }) {
  switch (item.kind) {
    case 'supervised':
      return <SupervisorShiftSection entry={item.entry} />
    case 'allocation':
      return <AllocationSection allocation={item.allocation} />
    case 'timesheet':
      return <TimesheetSection timesheet={item.timesheet} />
  }
}
