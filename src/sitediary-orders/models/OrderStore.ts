import { DateTime } from 'luxon'
import { makeAutoObservable, observableRef, observableShallow } from 'mobx'
import type { DiaryMaterial, DiaryNote, DiaryOrder, SiteDiaryWeatherReading } from './diaryRecords'
import { MINUTES_PER_DAY } from '#/util/typedTimes'
import { formatDurationHours } from './diaryTime'
import type { OrderTaskStore } from './OrderTaskStore'

const replaceById = <Row extends { id: string }>(rows: readonly Row[], changed: Row): Row[] =>
  rows.map((row) => (row.id === changed.id ? changed : row))

/** The order of the diary that is open, with all that is written of its day. */
export class OrderStore {
  orderTasks: OrderTaskStore[] = []
  materialTransactions: readonly DiaryMaterial[] = []
  notes: readonly DiaryNote[] = []
  /** To the tenant's additional questions. */
  additionalAnswers: object[] | null = null
  /** Newest first; null until they were looked for. */
  weather: readonly SiteDiaryWeatherReading[] | null = null

  constructor(public order: DiaryOrder) {
    makeAutoObservable(
      this,
      {
        order: observableRef,
        orderTasks: observableShallow,
        materialTransactions: observableRef,
        notes: observableRef,
        additionalAnswers: observableRef,
        weather: observableRef,
        isWeatherStale: false,
      },
      { autoBind: true },
    )
  }

  get activeOrderTasks(): OrderTaskStore[] {
    return this.orderTasks.filter(({ isNotWorked }) => !isNotWorked)
  }

  addOrderTask(orderTask: OrderTaskStore): void {
    this.orderTasks.push(orderTask)
  }

  get orderIsComplete(): boolean {
    return this.activeOrderTasks.length > 0 && this.activeOrderTasks.every(({ isAllocated }) => isAllocated)
  }

  private sumOf(count: (orderTask: OrderTaskStore) => number): number {
    return this.activeOrderTasks.reduce((total, orderTask) => total + count(orderTask), 0)
  }

  get workerSubmittedTimesheetCount(): number {
    return this.sumOf((orderTask) => orderTask.workerSubmittedTimesheetCount)
  }

  get approvedTimesheetCount(): number {
    return this.sumOf((orderTask) => orderTask.approvedTimesheetCount)
  }

  get totalTime(): number {
    return this.sumOf((orderTask) => orderTask.totalTime)
  }

  get workItemTotalTime(): number {
    return this.sumOf((orderTask) => orderTask.workItemTotalTime)
  }

  get totalTimeDisplay(): string {
    return formatDurationHours(this.totalTime)
  }

  get workItemTotalTimeDisplay(): string {
    return formatDurationHours(this.workItemTotalTime)
  }

  /** As planned, whatever was worked. */
  get earliestShift(): number {
    if (this.activeOrderTasks.length === 0) return 0
    return Math.min(MINUTES_PER_DAY, ...this.activeOrderTasks.map(({ schedule }) => schedule.start))
  }

  get latestShift(): number {
    return Math.max(0, ...this.activeOrderTasks.map(({ schedule }) => schedule.end))
  }

  addMaterialTransaction(added: DiaryMaterial): void {
    this.materialTransactions = [...this.materialTransactions, added]
  }

  updateMaterialTransaction(changed: DiaryMaterial): void {
    this.materialTransactions = replaceById(this.materialTransactions, changed)
  }

  removeMaterialTransaction(id: string): void {
    this.materialTransactions = this.materialTransactions.filter((item) => item.id !== id)
  }

  addNote(added: DiaryNote): void {
    this.notes = [...this.notes, added]
  }

  updateNote(changed: DiaryNote): void {
    this.notes = replaceById(this.notes, changed)
  }

  removeNote(id: string): void {
    this.notes = this.notes.filter((note) => note.id !== id)
  }

  setAdditionalAnswers(answers: object[] | null): void {
    this.additionalAnswers = answers
  }

  setWeather(readings: readonly SiteDiaryWeatherReading[] | null): void {
    this.weather = readings
  }

  /** No reading is of the same hour. */
  isWeatherStale(time: DateTime): boolean {
    return !this.weather?.some(({ measuredAt }) => DateTime.fromISO(measuredAt).hasSame(time, 'hour'))
  }
}
