import { DateTime } from 'luxon'
import type { RunningPlatform } from '../../local-platform'
import type { Tap } from './devicesPage'

const MINUTE = 60_000

interface Entry {
  activity: string
  from: number
  to: number
}

const textOf = ({ activity, from, to }: Entry) =>
  [activity, ...[from, to].map((time) => DateTime.fromMillis(time).toFormat('HH:mm:ss'))].join(' ')

/** A day as the worker knows it, by shift. */
export class TrackedDay {
  private readonly shifts: Map<number, { entries: Entry[]; isOut: boolean }>
  private readonly diary: string[] = []
  constructor(shifts: readonly number[]) {
    this.shifts = new Map(shifts.map((id) => [id, { entries: [], isOut: false }]))
  }

  note = (text: string, now: number) =>
    void this.diary.push(`${DateTime.fromMillis(now).toFormat('HH:mm:ss')} ${text}`)

  /** Who has left a shift does not go back, and who leaves has been at work there. */
  canTap(shift: number, tap: Tap): boolean {
    const { entries, isOut } = this.shifts.get(shift)!
    return !isOut && (tap !== 'checkOut' || (entries.length > 0 && this.diary.length > 3))
  }

  /** Work that begins ends the work before it, also that of another shift; who leaves a shift leaves only that. */
  tap(shift: number, tap: Tap, activity: string, now: number): void {
    const own = this.shifts.get(shift)!
    for (const { entries } of tap === 'checkOut' ? [own] : this.shifts.values())
      for (const entry of entries) if (entry.from === entry.to) entry.to = now
    if (tap === 'checkOut') own.isOut = true
    else own.entries.push({ activity: tap === 'rest' ? 'Break' : activity, from: now, to: now })
  }

  /** What the server has made of it. */
  compare({ world }: RunningPlatform) {
    const { timesheets, activities } = world.of('ridgeline')
    const result = { lost: 0, doubled: 0, minutes: 0 }
    const notes = this.diary
    for (const [id, { entries }] of this.shifts) {
      const arrived = timesheets
        .where(({ allocationId }) => allocationId === id)
        .flatMap((timesheet) => timesheet.entries)
        .map(({ activityId, startAt, endAt }) => ({
          activity: activities.need(activityId).name,
          from: Date.parse(startAt!),
          to: Date.parse(endAt!),
        }))
      for (const [what, list] of Object.entries({ tapped: entries, arrived }))
        notes.push(`${id} ${what}: ${list.map(textOf).join(', ')}`)
      for (const { activity, from, to } of entries) {
        const found = arrived.find(
          (entry) => entry.activity === activity && Math.abs(entry.from - from) < MINUTE / 2,
        )
        if (!found) {
          result.lost++
          continue
        }
        arrived.splice(arrived.indexOf(found), 1)
        result.minutes += Math.abs(Math.round((found.to - found.from - (to - from)) / MINUTE))
      }
      result.doubled += arrived.length
    }
    if (result.lost + result.doubled + result.minutes > 0) console.log(notes.join('\n'))
    return result
  }
}
