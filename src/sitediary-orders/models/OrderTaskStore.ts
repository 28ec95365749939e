import { makeAutoObservable, observableRef } from 'mobx'
import type { PlannedTask } from '#/data/queryapi/records'
import type { DiaryEditing } from '../editing/DiaryEditing'
import { getDefaultBreakMinutes } from './breakOptions'
import { withBlocks, type DiaryTask } from './Diary'
import { formatDurationHours, formatMinutesAs12Hour, timeRangeFromTimes, type BlockTime } from './diaryTime'
import { bookedMinutes, type TimeBlock } from './TimeBlock'
import { TimeBlockStore, type NewTimeBlock } from './TimeBlockStore'
import { hasProblems, timeProblems } from './timeProblems'

/** As planned. */
export function scheduleOf(task: Pick<PlannedTask, 'start_time' | 'end_time'>): BlockTime {
  const planned = timeRangeFromTimes(
    task.start_time ?? '00:00',
    task.end_time ?? '00:00',
    String(getDefaultBreakMinutes()),
  )
  return { ...planned, total: Math.max(0, planned.total) }
}

/** Reads and writes one order task of a diary. */
export class OrderTaskStore {
  readonly schedule: BlockTime
  readonly timeBlockStore: TimeBlockStore

  constructor(
    private readonly open: DiaryEditing,
    private readonly first: DiaryTask,
  ) {
    this.schedule = scheduleOf(first.orderTask)
    this.timeBlockStore = new TimeBlockStore({
      get: () => this.value.timeBlocks,
      set: (blocks) => this.change(withBlocks(this.value, blocks)),
    })
    makeAutoObservable<this, 'open' | 'first'>(
      this,
      {
        open: observableRef,
        first: observableRef,
        schedule: false,
        timeBlockStore: false,
        getWorkerTimeBlock: false,
      },
      { autoBind: true },
    )
  }

  private get value(): DiaryTask {
    const { orderTask } = this.first
    return this.open.diary.orderTasks.find((task) => task.orderTask.id === orderTask.id) ?? this.first
  }

  private change(changes: Partial<DiaryTask>): void {
    const { id } = this.first.orderTask
    this.open.change(({ orderTasks }) => ({
      orderTasks: orderTasks.map((task) => (task.orderTask.id === id ? { ...task, ...changes } : task)),
    }))
  }

  get orderTask(): PlannedTask {
    return this.value.orderTask
  }

  get selectedDate(): string {
    return this.value.selectedDate
  }

  /** It has been worked through. */
  get isAllocated(): boolean {
    return this.value.isAllocated
  }

  get isNotWorked(): boolean {
    return this.value.isNotWorked
  }

  get scheduledWorkers(): readonly TimeBlock[] {
    return this.value.scheduledWorkers
  }

  setIsAllocated(isAllocated: boolean): void {
    this.change({ isAllocated })
    if (isAllocated) this.open.change(() => ({ cachedTimeBlocks: undefined }))
  }

  setIsNotWorked(isNotWorked: boolean): void {
    this.change({ isNotWorked })
  }

  /** Somebody's hours can't be right. */
  get hasWrongTimes(): boolean {
    return this.timeBlocks.some((block) => hasProblems(timeProblems(block, this.open.diary)))
  }

  get isComplete(): boolean {
    return this.isAllocated && !this.hasWrongTimes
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
    this.change({ scheduledWorkers: [...this.scheduledWorkers, block] })
  }

  get timeBlocks(): readonly TimeBlock[] {
    return [...this.timeBlockStore.workerTimeBlocks.values()]
  }

  getWorkerTimeBlock(workerId: number | string): TimeBlock | undefined {
    return this.timeBlockStore.workerTimeBlocks.get(String(workerId))
  }

  addWorker(block: NewTimeBlock): void {
    this.timeBlockStore.addTimeBlock(block)
  }

  removeWorkerTime(workerId: number | string): void {
    this.timeBlockStore.removeTimeBlock(workerId)
  }

  get hasKeptTimes(): boolean {
    return !!this.open.diary.cachedTimeBlocks
  }

  /** Before they are changed. */
  keepTimes(): void {
    this.open.change(({ orderTasks }) => ({ cachedTimeBlocks: orderTasks }))
  }

  /** Everybody's time is again as it was before. */
  putBackTimes(): void {
    const { id } = this.first.orderTask
    const before = this.open.diary.cachedTimeBlocks?.find(({ orderTask }) => orderTask.id === id)
    const isThere = ({ worker }: TimeBlock) => !!this.getWorkerTimeBlock(worker.id)
    this.timeBlockStore.setTimeBlocks(before?.timeBlocks.filter(isThere) ?? [])
  }

  get totalTime(): number {
    return this.timeBlocks.reduce((total, { time }) => total + time.total, 0)
  }

  get totalTimeDisplay(): string | false {
    return this.totalTime ? formatDurationHours(this.totalTime) : false
  }

  get workItemTotalTime(): number {
    return bookedMinutes(this.timeBlocks.flatMap(({ workItems }) => workItems))
  }

  get workerSubmittedTimesheetCount(): number {
    return this.timeBlocks.filter(({ timesheet }) => timesheet).length
  }

  get approvedTimesheetCount(): number {
    return this.value.timeBlocks.filter(({ timesheet }) => timesheet?.isApproved).length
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
