import { DateTime } from 'luxon'
import { makeAutoObservable, observableRef } from 'mobx'
import { MINUTES_PER_DAY } from '#/util/typedTimes'
import type { DiaryEditing } from '../editing/DiaryEditing'
import type { DiaryTask } from './Diary'
import type { DiaryMaterial, DiaryNote, DiaryOrder, SiteDiaryWeatherReading } from './diaryRecords'
import { formatDurationHours } from './diaryTime'
import { OrderTaskStore } from './OrderTaskStore'

/** What is gone meanwhile, as by another tab, is there again: somebody has just written it. */
const withRow = <Row extends { id: string }>(rows: readonly Row[], changed: Row): Row[] =>
  rows.some(({ id }) => id === changed.id)
    ? rows.map((row) => (row.id === changed.id ? changed : row))
    : [...rows, changed]

/** Reads and writes the order of a diary, with all that is written of its day. */
export class OrderStore {
  /** Newest first; null until they were looked for. */
  weather: readonly SiteDiaryWeatherReading[] | null = null
  private readonly taskStores = new Map<number, OrderTaskStore>()

  constructor(private readonly open: DiaryEditing) {
    makeAutoObservable<this, 'open' | 'taskStores'>(
      this,
      { open: observableRef, taskStores: false, weather: observableRef, isWeatherStale: false },
      { autoBind: true },
    )
  }

  get order(): DiaryOrder {
    return this.open.diary.order
  }

  get orderTasks(): OrderTaskStore[] {
    return this.open.diary.orderTasks.map((task) => {
      const { id } = task.orderTask
      const store = this.taskStores.get(id) ?? new OrderTaskStore(this.open, task)
      this.taskStores.set(id, store)
      return store
    })
  }

  get materialTransactions(): readonly DiaryMaterial[] {
    return this.open.diary.materialTransactions
  }

  get notes(): readonly DiaryNote[] {
    return this.open.diary.notes
  }

  /** To the tenant's additional questions. */
  get additionalAnswers(): object[] | null {
    return this.open.diary.additionalAnswers
  }

  get activeOrderTasks(): OrderTaskStore[] {
    return this.orderTasks.filter(({ isNotWorked }) => !isNotWorked)
  }

  addOrderTask(task: DiaryTask): void {
    this.open.change(({ orderTasks }) => ({ orderTasks: [...orderTasks, task] }))
  }

  get orderIsComplete(): boolean {
    return this.activeOrderTasks.length > 0 && this.activeOrderTasks.every(({ isComplete }) => isComplete)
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
    this.updateMaterialTransaction(added)
  }

  updateMaterialTransaction(changed: DiaryMaterial): void {
    this.open.change(({ materialTransactions: all }) => ({ materialTransactions: withRow(all, changed) }))
  }

  removeMaterialTransaction(id: string): void {
    this.open.change(({ materialTransactions: all }) => ({
      materialTransactions: all.filter((item) => item.id !== id),
    }))
  }

  addNote(added: DiaryNote): void {
    this.updateNote(added)
  }

  updateNote(changed: DiaryNote): void {
    this.open.change(({ notes }) => ({ notes: withRow(notes, changed) }))
  }

  removeNote(id: string): void {
    this.open.change(({ notes }) => ({ notes: notes.filter((note) => note.id !== id) }))
  }

  setAdditionalAnswers(additionalAnswers: object[] | null): void {
    this.open.change(() => ({ additionalAnswers }))
  }

  setWeather(readings: readonly SiteDiaryWeatherReading[] | null): void {
    this.weather = readings
  }

  /** No reading is of the same hour. */
  isWeatherStale(time: DateTime): boolean {
    return !this.weather?.some(({ measuredAt }) => DateTime.fromISO(measuredAt).hasSame(time, 'hour'))
  }
}
