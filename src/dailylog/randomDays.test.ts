// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it } from 'vitest'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { playRandomDays } from '#/testing/randomDay'
import { pause, playRoughDay } from '#/testing/roughDay'
import { playWorker } from '#/testing/workerOnPlatform'

/**
 * A worker taps at random while the connection comes and goes, the server refuses or does not answer, the app is closed
 * at any moment and somebody else takes the device. What they saw done must be at the server in the end, once.
 *
 * `RANDOM_DAYS=100 npx vitest run src/dailylog/randomDays` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_DAYS ?? 6) }, (_, i) => i)
/**
 * Added to each index from 0 upwards: with the defaults of 6 days and a first day of 1, the seeds
 * run from 1 to 6.
 */
const firstDay = Number(process.env.FIRST_DAY ?? 1)

const worker = playWorker()
const beginDay = playRandomDays(worker)
type App = Awaited<ReturnType<typeof worker.open>>
const noah = 13

interface Entry {
  activity: string
  /**
   * Both times are milliseconds, and an entry that is still running has an endAt equal to its
   * startAt.
   */
  startAt: number
  endAt: number
}
/** A shift as the worker knows it. */
interface Shift {
  status: string
  entries: Entry[]
  comments: string
  isOut: boolean
}
/** Instead of the worker's answer, which no longer means anything then. */
const WORKED = 'worked'
/** By the allocation's database id. */
type Day = Record<string, Shift>

/**
 * Cut to whole seconds, so 12,345 ms becomes 12,000. The expected times are compared for equality
 * with those of the app and the server, so a stray fraction of a second would fail the test.
 */
const now = () => Math.floor(Date.now() / 1000) * 1000
const at = (text: string | null) => DateTime.fromISO(text!).toMillis()
const inOrder = (entries: Entry[]) => entries.sort((a, b) => a.startAt - b.startAt)
const running = ({ entries }: Shift) => entries.find(({ startAt, endAt }) => startAt === endAt)

/**
 * Reads the app's own day into the form that the taps predict, one shift for each allocation id. A
 * shift with a timesheet has the status WORKED; without one it shows the allocation's status and
 * no entries.
 */
function shownDay(app: App, ids: readonly number[]): Day {
  const { timesheets, trackingAllocations } = app.day()
  const shifts = ids.map((id) => {
    const isIt = (allocation: { trackingAllocationId: number } | null) =>
      allocation?.trackingAllocationId === id
    const [timesheet, ...others] = timesheets!.filter(({ trackingAllocation }) => isIt(trackingAllocation))
    // An allocation may have one timesheet at most. A second one would mean that a check-in was
    // carried out twice, so it fails here instead of being ignored.
    expect(others).toEqual([])
    const entries = (timesheet?.activities ?? []).map(({ activity, startAt, endAt }) => ({
      activity: activity!.name,
      startAt: at(startAt),
      endAt: at(endAt),
    }))
    const shift: Shift = {
      status: timesheet ? WORKED : trackingAllocations!.find(isIt)!.status!.name,
      entries: inOrder(entries),
      comments: timesheet?.comments ?? '',
      isOut: !!timesheet && timesheet.statusV2 !== 'STARTED',
    }
    return [id, shift] as const
  })
  return Object.fromEntries(shifts)
}

/**
 * Gives what has arrived at the server the same form as shownDay, so that the two can be compared
 * directly. Here isOut comes from the allocation's check-out, whereas the app's side takes it from
 * the timesheet's status.
 */
function serverDay(ids: readonly number[]): Day {
  const { activities, allocations } = worker.platform.world.of('ridgeline')
  const shifts = ids.map((id) => {
    const [timesheet, ...others] = worker.arrived().filter(({ allocationId }) => allocationId === id)
    expect(others).toEqual([])
    const entries = (timesheet?.entries ?? []).map(({ activityId, startAt, endAt }) => ({
      activity: activities.need(activityId).name,
      startAt: at(startAt),
      endAt: at(endAt),
    }))
    const { status, checkOut } = allocations.need(id)
    return [
      id,
      {
        status: timesheet ? WORKED : status,
        entries: inOrder(entries),
        comments: timesheet?.comments ?? '',
        isOut: !!checkOut,
      },
    ]
  })
  return Object.fromEntries(shifts)
}

interface Choice {
  activity: ActivityEntityFragment
  comments: string
}
/**
 * One kind of tap: isPossible decides whether it is offered for a shift, change applies the
 * expected effect to a copy of the day, and run does it in the app.
 */
interface Tap {
  isPossible(shift: Shift): boolean
  /** What the worker expects of it. */
  change(day: Day, id: number, choice: Choice): void
  run(app: App, id: number, choice: Choice): Promise<unknown>
}

const timesheetOf = (app: App, id: number) =>
  app.day().timesheets!.find(({ trackingAllocation }) => trackingAllocation?.trackingAllocationId === id)!
const allocationOf = (app: App, id: number) =>
  app.day().trackingAllocations!.find(({ trackingAllocationId }) => trackingAllocationId === id)!

/** Work that begins ends the work before it, also that of another shift. */
function begin(day: Day, id: number, activity: string): void {
  const shift = day[id]!
  const starts = Object.values(day).flatMap(({ entries }) => entries.map(({ startAt }) => startAt))
  // An entry ends at the first start after its own, in whichever shift, or now if there is none.
  // Begun at 8:00, with another start at 9:00 and the clock at 10:00, it ends at 9:00.
  const endOf = (entry: Entry) => Math.min(now(), ...starts.filter((start) => start > entry.startAt))
  const before = running(shift)
  // Work that began within this same second is replaced. Kept, it would have equal start and end
  // times and look as if it were still running beside the new entry.
  if (before?.startAt === now()) shift.entries.pop()
  else if (before) before.endAt = endOf(before)
  shift.entries.push({ activity, startAt: now(), endAt: now() })
  shift.status = WORKED
  for (const other of Object.values(day)) {
    const forgotten = other === shift || other.isOut ? undefined : running(other)
    if (forgotten) forgotten.endAt = endOf(forgotten)
  }
}

const isOpen = ({ status, entries }: Shift) => status !== 'declined' && entries.length === 0
const isWorked = ({ entries, isOut }: Shift) => entries.length > 0 && !isOut
const answer = (status: 'confirmed' | 'declined'): Tap => ({
  // An answer can be changed for as long as nothing was worked: a confirmed shift may still be
  // declined, and a declined one confirmed.
  isPossible: ({ entries }) => entries.length === 0,
  change: (day, id) => Object.assign(day[id]!, { status }),
  run(app, id) {
    const send = status === 'confirmed' ? app.confirmTrackingAllocation : app.declineTrackingAllocation
    return send(`TrackingAllocation:${allocationOf(app, id).id}`)
  },
})

const taps: Record<string, Tap> = {
  confirm: answer('confirmed'),
  decline: answer('declined'),
  checkIn: {
    isPossible: isOpen,
    change: (day, id, { activity }) => begin(day, id, activity.name),
    run: (app, id, { activity }) =>
      app.checkInTrackingAllocation({ allocationId: allocationOf(app, id).id, activity }),
  },
  rest: {
    isPossible: isWorked,
    change: (day, id) => begin(day, id, 'Break'),
    run: (app, id) => app.trackBreak(timesheetOf(app, id).id),
  },
  work: {
    isPossible: isWorked,
    change: (day, id, { activity }) => begin(day, id, activity.name),
    run: (app, id, { activity }) => app.trackLabour(timesheetOf(app, id).id, activity),
  },
  checkOut: {
    isPossible: isWorked,
    change(day, id) {
      const last = running(day[id]!)
      // The entry lasts a second at least. Checked out in the very second it began, it would
      // otherwise have equal times and count as running: 8:00:00 becomes 8:00:01.
      if (last) last.endAt = Math.max(now(), last.startAt + 1000)
      day[id]!.isOut = true
    },
    run(app, id) {
      const { id: timesheetId, trackingAllocation } = timesheetOf(app, id)
      return app.checkOutTrackingAllocation({ allocationId: trackingAllocation!.id, timesheetId })
    },
  },
  comment: {
    isPossible: ({ entries }) => entries.length > 0,
    change: (day, id, { comments }) => Object.assign(day[id]!, { comments }),
    run(app, id, { comments }) {
      const timesheet = timesheetOf(app, id)
      // The text is set on the timesheet first, since the update that follows is given only the
      // id.
      app.setTimesheetComments(timesheet.id, comments)
      return app.updateDailyLogTimesheet(timesheet.id, undefined, { keepWhenRefused: true })
    },
  },
}

const operations = [
  'saveDailyLogTimesheet',
  'updateDailyLogTimesheet',
  'confirmDailyLogTrackingAllocation',
  'declineDailyLogTrackingAllocation',
]

it.each(days.map((i) => firstDay + i))(
  'day %i',
  async (seed) => {
    const luck = beginDay(seed)
    const { log, random, chance, pick } = luck
    worker.platform.isPlain = seed % 4 < 2
    const phone = await playRoughDay(worker, luck, operations)
    const { note } = phone

    const world = worker.platform.world.of('ridgeline')
    const hour = (hours: number) => DateTime.now().startOf('day').plus({ hours }).toISO()!
    // Today's shifts all get the hours from 7:00 to 18:00 before the first fetch, so the app
    // starts out with these times.
    for (const { id, startAt } of world.shifts.all())
      if (startAt.startsWith(world.today())) world.shifts.change(id, { startAt: hour(7), endAt: hour(18) })
    await phone.app.fetchDay()
    const activities = await phone.app.activities()
    await phone.app.saveCache()
    const ids = phone.app.day().trackingAllocations!.map(({ trackingAllocationId }) => trackingAllocationId)

    // The expectation that everything below is measured against. It moves on with each tap, while
    // `tapped` holds the taps not yet awaited and `again` names the one that must come next.
    let day = shownDay(phone.app, ids)
    let tapped: Promise<unknown>[] = []
    let again: string | undefined

    async function lendDevice() {
      note('somebody else takes the device')
      await phone.reopen(true, noah)
      await phone.app.fetchDay()
      // Nothing that the first worker has queued may show up for the other one. Once the first is
      // back, settle and a fresh fetch come before the next tap.
      expect(phone.app.changes()).toEqual([])
      await phone.reopen(true)
      await phone.settle()
      await phone.app.fetchDay()
      await phone.app.activities()
      await phone.app.saveCache()
    }

    /** The worker gives up what the server has refused, and finds the shift as the server has it. */
    async function discard() {
      const [change] = phone.app.failed()
      if (!change || !phone.isOnline) return
      note(`discards ${change.getSnapshot().context.queueId}`)
      change.send({ type: 'MANUALLY_DISCARDED' })
      await phone.settle()
      await phone.app.fetchDay()
      // A discarded change leaves the prediction wrong, so the server's state becomes the new
      // expectation.
      day = serverDay(ids)
    }

    async function tap() {
      // About a quarter of the taps end with the app being closed. Earlier taps are awaited first,
      // so that only the outcome of this one is uncertain.
      const isLast = chance(0.25)
      if (isLast) await Promise.all(tapped)
      const possible = ids.flatMap((id) =>
        Object.entries(taps)
          .filter(([, { isPossible }]) => isPossible(day[id]!))
          .map(([name, one]) => ({ name: `${name} ${id}`, id, one })),
      )
      // A tap to be repeated is found by name and shift, such as "rest 12". If it is no longer
      // possible, a random one takes its place.
      const { name, id, one } = possible.find((choice) => choice.name === again) ?? pick(possible)
      again = undefined
      const choice = { activity: pick(activities), comments: `Note ${seed}.${log.length}` }
      const before = day
      // The change is made to a copy, because `before` must stay intact as the outcome of a tap
      // that never got through.
      const after = structuredClone(day)
      one.change(after, id, choice)
      note(name)
      let result: unknown
      const done = one.run(phone.app, id, choice).then((given) => {
        // An answer without a value becomes an empty object, so that `result` is undefined only
        // while the tap is still unanswered. The check after closing relies on that.
        result = given ?? {}
        note(`  ${JSON.stringify(given)}`)
        // A refusal counts as done when the app has kept the change all the same, and an answer
        // without a value counts as success.
        return Object(given).success !== false || Object(given).isKept
      })

      if (isLast) {
        // Zero is in the list twice and does not wait for a timer: the app is closed after up to
        // 30 microtasks, in the middle of a chain of promises.
        const moment = pick([0, 0, 1, 5, 20, 60, 100])
        if (moment > 0) await pause(moment)
        else for (let ticks = 30 * random(); ticks > 0; ticks--) await Promise.resolve()
        tapped = []
        await phone.reopen(chance(0.5))
        // What was not through yet may have been taken or not; of a check-in perhaps nothing but itself.
        const itself = { ...before, [id]: after[id]! }
        // With an answer there is just one permitted outcome. Without one, the tap may have had no
        // effect, its full effect, or an effect on its own shift only, with the work of other
        // shifts not ended yet.
        const outcomes = result
          ? [Object(result).success === false && !Object(result).isKept ? before : after]
          : [before, itself, after]
        // Comparing as text works because both sides list a shift's fields in the same order, and
        // an object puts number-like keys such as the ids in ascending order.
        const seen = (outcome: Day) => JSON.stringify(outcome) === JSON.stringify(shownDay(phone.app, ids))
        if (!seen(after) && phone.app.changes().length > 0) {
          // The tap may be in the queue and not on the screen yet.
          await phone.settle()
          await phone.app.fetchDay()
        }
        // When none of the outcomes fits, the full effect is assumed, and the comparison after it
        // fails with a readable difference.
        day = outcomes.find(seen) ?? after
        expect(shownDay(phone.app, ids)).toEqual(day)
        // Who sees that something is missing does it again, or goes on there.
        if (day === before) again = name
        else if (day === itself && name.startsWith('checkIn')) again = `rest ${id}`
      } else if (chance(0.3) && /^(rest|work|comment)/.test(name)) {
        // The next tap comes before this one is through.
        tapped.push(done)
        await pause(20 * random())
        day = after
      } else {
        // Overlapping taps are awaited before this one decides the day, so the screen is compared
        // only when nothing else is under way.
        await Promise.all(tapped)
        tapped = []
        day = (await done) ? after : before
        expect(shownDay(phone.app, ids)).toEqual(day)
        await phone.app.service.written()
      }
    }

    try {
      // After 14 steps the day goes on for as long as a tap lost in a closing has to be done
      // again.
      for (let step = 0; step < 14 || again; step++) {
        worker.pass(chance(0.15) ? 0 : (30 * random()) / 60)
        await phone.spoil()
        // Only between finished taps: with one still open, it would not be certain which day to
        // expect afterwards.
        if (tapped.length === 0 && !again && chance(0.1)) await (chance(0.5) ? lendDevice() : discard())
        await tap()
      }
      await Promise.all(tapped)
      await phone.settle()
      // The server is compared before the app fetches again, and then the app must show the same
      // day from the server's answer.
      expect(serverDay(ids)).toEqual(day)
      await phone.app.fetchDay()
      expect(shownDay(phone.app, ids)).toEqual(day)
    } catch (error) {
      console.log(log.join('\n'))
      throw error
    }
  },
  60_000,
)
