import { makeAutoObservable, observableRef } from 'mobx'
import type { PlannedTask } from '#/data/queryapi/records'
import { getDefaultBreakMinutes } from './breakOptions'
import { formatDurationHours, formatMinutesAs12Hour, timeRangeFromTimes, type BlockTime } from './diaryTime'
import { sortTimeBlocksByWorkerName, type TimeBlock } from './TimeBlock'
import { TimeBlockStore, type NewTimeBlock } from './TimeBlockStore'

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

/** One order task on the diary's day: what was planned, and who worked on it when. */
export class OrderTaskStore {
  /** It has been worked through. */
  isAllocated = false
  /** Nobody worked on it; it counts in no total and isn't handed in. */
  isNotWorked = false
  readonly schedule: BlockTime
  readonly scheduledWorkers: TimeBlock[] = []
  /** Further timesheets of a worker who has a block: the server has them, and they are sent back as they came. */
  readonly furtherBlocks: TimeBlock[] = []
  readonly timeBlockStore = new TimeBlockStore()

  constructor(
    /** "YYYY-MM-DD" */
    readonly selectedDate: string,
    public orderTask: PlannedTask,
  ) {
    this.orderTask = { ...orderTask }
    const planned = timeRangeFromTimes(this.startTime, this.endTime, String(getDefaultBreakMinutes()))
    this.schedule = { ...planned, total: Math.max(0, planned.total) }
    makeAutoObservable(
      this,
      {
        orderTask: observableRef,
        selectedDate: false,
        schedule: false,
        scheduledWorkers: false,
        furtherBlocks: false,
        timeBlockStore: false,
        getWorkerTimeBlock: false,
      },
      { autoBind: true },
    )
  }

  private get startTime(): string {
    return this.orderTask.start_time ?? '00:00'
  }

  private get endTime(): string {
    return this.orderTask.end_time ?? '00:00'
  }

  setIsAllocated(isAllocated: boolean): void {
    this.isAllocated = isAllocated
  }

  setIsNotWorked(isNotWorked: boolean): void {
    this.isNotWorked = isNotWorked
  }

  get scheduledStartTime(): string {
    return formatMinutesAs12Hour(this.schedule.start)
  }

  get scheduledEndTime(): string {
    return formatMinutesAs12Hour(this.schedule.end)
  }

  /** How many people were asked for on the day. */
  get quantityForSelectedDate(): number {
    const day = this.orderTask.dates.find(({ date }) => date.slice(0, 10) === this.selectedDate)
    return day?.quantity ?? this.timeBlocks.length
  }

  addScheduledWorker(block: TimeBlock): void {
    this.scheduledWorkers.push(block)
  }

  get timeBlocks(): TimeBlock[] {
    return sortTimeBlocksByWorkerName([...this.timeBlockStore.workerTimeBlocks.values()])
  }

  getWorkerTimeBlock(workerId: number | string): TimeBlock | undefined {
    return this.timeBlockStore.workerTimeBlocks.get(String(workerId))
  }

  addWorker(block: NewTimeBlock): void {
    this.timeBlockStore.addTimeBlock(block)
  }

  /** All of it, also what no screen shows. Gives what is gone. */
  removeWorkerTime(workerId: number | string): TimeBlock[] {
    const isOther = ({ worker }: TimeBlock) => worker.id !== Number(workerId)
    const gone = [...this.timeBlocks, ...this.furtherBlocks].filter((block) => !isOther(block))
    this.timeBlockStore.removeTimeBlock(workerId)
    this.furtherBlocks.splice(0, Infinity, ...this.furtherBlocks.filter(isOther))
    return gone
  }

  get totalTime(): number {
    return sum(this.timeBlocks.map(({ time }) => time.total))
  }

  get totalTimeDisplay(): string | false {
    return this.totalTime ? formatDurationHours(this.totalTime) : false
  }

  get workItemTotalTime(): number {
    return sum(this.timeBlocks.flatMap(({ workItems }) => workItems.map(({ time }) => time.total)))
  }

  get workerSubmittedTimesheetCount(): number {
    return this.timeBlocks.filter(({ timesheet }) => timesheet).length
  }

  get approvedTimesheetCount(): number {
    return [...this.timeBlocks, ...this.furtherBlocks].filter(({ timesheet }) => timesheet?.isApproved).length
  }

  get earliestShift(): number {
    if (this.timeBlocks.length === 0) return 0
    return Math.min(...this.timeBlocks.map(({ time }) => time.start))
  }

  get latestShift(): number {
    return Math.max(0, ...this.timeBlocks.map(({ time }) => time.end))
  }

  get earliestShiftDisplay(): string {
    return formatMinutesAs12Hour(this.earliestShift)
  }

  get latestShiftDisplay(): string {
    return formatMinutesAs12Hour(this.latestShift)
  }
}
