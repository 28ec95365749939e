import type { MyDayFragment } from '#/data/dashboard/documents'
import { useTurn } from '#/foundation/hooks'
import { AllocationSection } from './AllocationSection'
import { type DayItem, toDayItems } from './dayItems'
import type { SupervisorShiftEntry } from './supervisorShifts'
import { SupervisorShiftSection } from './SupervisorShiftSection'
import { TimesheetSection } from './TimesheetSection'

interface MyDayListProps {
  /** "YYYY-MM-DD" */
  date: string
  shifts: readonly SupervisorShiftEntry[]
  workerDay?: MyDayFragment | null
}

/** The cards of a day in order of time. */
export function MyDayList({ date, shifts, workerDay = null }: MyDayListProps) {
  const isWhole = useTurn()
  const items = toDayItems(date, shifts, workerDay)
  return (isWhole ? items : items.slice(0, 1)).map((item) => <Section key={item.key} item={item} />)
}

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
