// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it, vi } from 'vitest'
import { playRandomDays } from '#/testing/randomDay'
import { pause, playRoughDay } from '#/testing/roughDay'
import { playWorker } from '#/testing/workerOnPlatform'
import type { TenantUser } from '../../../local-platform/people'
import type { Allocation, Timesheet } from '../../../local-platform/world'
import { addTimesheet, changeTimesheet } from '../../../local-platform/world/timesheets'

/**
 * A worker writes down the hours of several days, with and without a shift, changes and signs them while connection and
 * servers do as they like, and the office works on the same days. What the worker was told is saved must be there in the
 * end, once and on its day, with what the office has made of it.
 *
 * `RANDOM_WEEKS=100 npx vitest run src/timesheets/sending/randomWeeks` plays more; `FIRST_WEEK=42` begins with that one.
 */
const weeks = Array.from({ length: Number(process.env.RANDOM_WEEKS ?? 4) }, (_, i) => i)
const firstWeek = Number(process.env.FIRST_WEEK ?? 1)

const worker = playWorker()
const beginWeek = playRandomDays(worker)
const [mia, sam] = [11, 12]
const work = () => worker.platform.world.of('ridgeline')

/** A timesheet as somebody knows it. The first note tells which one it is. */
interface Sheet {
  date: string
  start: string
  end: string
  notes: string[]
  isSigned: boolean
}
type Sheets = Record<string, Sheet>

const operations = ['saveDailyLogTimesheet', 'updateDailyLogTimesheet', 'getSavedTimesheets']
/** When work begins; the first is the shift's. */
const hours = ['07:00', '10:00', '13:00', '16:00']
const clock = (time: string | null) => DateTime.fromISO(time!).toFormat('HH:mm')
const at = (date: string, time: string) => DateTime.fromISO(`${date}T${time}`).toISO()!
const later = (time: string, minutes: number) =>
  DateTime.fromISO(`2020-01-01T${time}`).plus({ minutes }).toFormat('HH:mm')
const isOwn = (note: string) => note.startsWith('Mine')

const toSheet = (
  timesheet: { date: string; comments: string | null; completedAt: string | null },
  entries: readonly { startAt: string | null; endAt: string | null }[],
): Sheet => ({
  date: timesheet.date,
  start: entries.map(({ startAt }) => clock(startAt)).sort()[0]!,
  end: entries
    .map(({ endAt }) => clock(endAt))
    .sort()
    .at(-1)!,
  notes: timesheet.comments!.split('\n').sort(),
  isSigned: !!timesheet.completedAt,
})

function byName(sheets: readonly Sheet[]): Sheets {
  const named = sheets.map((sheet) => [sheet.notes.find(isOwn) ?? sheet.notes[0]!, sheet] as const)
  expect(named.map(([name]) => name).sort()).toEqual([...new Set(named.map(([name]) => name))].sort())
  return Object.fromEntries(named)
}

it.each(weeks.map((i) => firstWeek + i))(
  'week %i',
  async (seed) => {
    const luck = beginWeek(seed)
    const { log, random, chance, pick } = luck
    const dates = [4, 3, 2, 1].map((days) => DateTime.now().minus({ days }).toISODate())
    const { timesheets, allocations, shifts } = work()
    const isThen = (date: string) => dates.includes(date.slice(0, 10))
    for (const { id, date } of worker.arrived()) if (isThen(date)) timesheets.remove(id)
    const [shift] = allocations.where(({ userId }) => userId === mia)
    for (const { id, shiftId } of allocations.where(({ userId }) => userId === mia))
      if (isThen(shifts.need(shiftId).startAt)) allocations.remove(id)
    for (const date of dates) {
      const { id: _, ...usual } = shifts.need(shift!.shiftId)
      const { id } = shifts.add({ ...usual, startAt: at(date, '07:00'), endAt: at(date, '10:00') })
      const { id: __, ...place } = shift!
      allocations.add({ ...place, shiftId: id, status: 'confirmed', checkIn: null, checkOut: null })
    }

    const phone = await playRoughDay(worker, luck, operations)
    const { note } = phone
    const { documents } = phone.app
    const query = documents.getWorkerDayByDate
    /** What the worker has read by now, of all runs of the app. */
    const told: string[] = []
    let { MessageService } = await import('#/util/MessageService')
    const read = () =>
      MessageService.takeUnobservedMessages().forEach(({ text }) => {
        note(`  reads: ${text}`)
        told.push(text)
      })
    async function reopen() {
      read()
      await phone.reopen(chance(0.5))
      ;({ MessageService } = await import('#/util/MessageService'))
    }
    const readDays = () =>
      Promise.all(
        dates.map((date) =>
          phone.app.graphClient.query({ query, variables: { date }, fetchPolicy: 'network-only' }),
        ),
      )
    await readDays()
    await phone.app.activities()
    const [site, role] = [await phone.app.site(), await phone.app.role()]
    await phone.app.saveCache()

    const dayOf = (date: string) =>
      phone.app.graphClient.cache.readQuery({ query, variables: { date } })?.workerDay
    const shownTimesheets = () => dates.flatMap((date) => dayOf(date)?.timesheets ?? [])
    const findShown = (name: string) =>
      shownTimesheets().find(({ comments }) => comments!.split('\n').includes(name))
    const shown = () => byName(shownTimesheets().map((one) => toSheet(one, one.activities!)))
    const there = () =>
      byName(
        worker
          .arrived()
          .filter(({ date }) => isThen(date))
          .map((one) => toSheet(one, one.entries)),
      )

    /** As the worker was told: the end is theirs to say, the start the office's. */
    const own: Sheets = {}
    /** What others have made of it. */
    const others: Record<string, Partial<Sheet>> = {}
    /** Changed by the worker when it was too late, which they were told. */
    const approved = new Set<string>()
    let made = 0

    const expected = () =>
      Object.fromEntries(
        Object.entries(own).map(([name, sheet]) => {
          const { notes = [], ...more } = others[name] ?? {}
          return [name, { ...sheet, ...more, notes: [...sheet.notes, ...notes].sort() }]
        }),
      )
    const isFree = (date: string, start: string) =>
      !Object.values({ ...expected(), ...there() }).some(
        (sheet) => sheet.date === date && sheet.start < later(start, 180) && start < sheet.end,
      )

    function setTimes(edit: string, times: Partial<Pick<Sheet, 'start' | 'end'>>) {
      const { activities, date } = phone.app.readTimesheetOrThrow(edit)
      const [entry] = activities!
      const { start = clock(entry!.startAt), end = clock(entry!.endAt) } = times
      const changed = { ...entry!, startAt: `${date}T${start}:00`, endAt: `${date}T${end}:00` }
      phone.app.setTimesheetActivities(edit, activities!, changed)
    }
    const save = (id: string, signature?: string) => {
      const { app } = phone
      const signatures = signature ? { signature, signatureName: 'Mia Torres' } : undefined
      const { trackingAllocation } = app.readTimesheetOrThrow(app.editIdOf(id))
      return app.sendEdited(id, {
        refresh: () => app.refreshTimesheet(id),
        send: () =>
          app.isNew(id)
            ? app.saveDailyLogTimesheet(id, trackingAllocation?.id, signatures)
            : app.updateDailyLogTimesheet(id, signatures),
        signed: signatures && app.readTimesheetOrThrow(id),
      })
    }

    /** The worker opens a new timesheet and fills it in. */
    async function begin(): Promise<{ id: string; name: string; after: Sheet } | undefined> {
      const { app } = phone
      const { addAllocationTimesheet, addLooseTimesheet } = await import('../creation/addTimesheet')
      const { RouteStore } = await import('#/state/navigation/RouteStore')
      const date = pick(dates)
      const start = pick(hours)
      if (!isFree(date, start)) return undefined
      const name = `Mine ${++made}`
      const place = dayOf(date)?.trackingAllocations?.[0]
      const isShift = start === hours[0]
      if (isShift && !place) return undefined
      if (isShift) addAllocationTimesheet(place!.id)
      else addLooseTimesheet(DateTime.fromISO(date))
      const id = RouteStore.currentPath!.split('/').at(-1)!
      if (!isShift) {
        app.setTimesheetSite(id, site)
        app.setTimesheetWorkerRole(id, role)
        setTimes(id, { start, end: later(start, 180) })
      }
      app.setTimesheetComments(id, name)
      note(`writes ${name}: ${date} ${start}${isShift ? ' shift' : ''}`)
      return { id, name, after: { date, start, end: later(start, 180), notes: [name], isSigned: false } }
    }

    /** The worker opens a timesheet that is there, and changes or signs it. */
    function open() {
      const { app } = phone
      const [name, before] = pick(Object.entries(own))
      const { id, isApproved } = findShown(name) ?? {}
      if (!id || before.isSigned || isApproved) return undefined
      const after = structuredClone(before)
      if (chance(0.2)) {
        note(`signs ${name}`)
        return { id, name, after: { ...after, isSigned: true } }
      }
      // An edit that ended right before the app did may be found again.
      app.giveUpEditing(id)
      app.beginEditing(id)
      const edit = app.editIdOf(id)
      if (chance(0.6)) {
        const text = `Note ${log.length}`
        after.notes.push(text)
        app.setTimesheetComments(edit, `${app.readTimesheetOrThrow(edit).comments}\n${text}`)
      } else {
        after.end = later(before.end, -1 - Math.floor(9 * random()))
        setTimes(edit, { end: after.end })
      }
      note(`changes ${name}: ${after.end} ${after.notes.join()}`)
      return { id, name, after }
    }

    /** The worker finds a timesheet as it is there, with all of a change or nothing of it. */
    function learn(name: string, before: Sheet | undefined, after: Sheet) {
      const now = there()[name]
      const isTaken = now?.end === after.end && after.notes.every((text) => now.notes.includes(text))
      note(`  ${name} ${isTaken ? 'is there' : 'is as before'}`)
      if (isTaken) own[name] = { ...after, isSigned: now.isSigned }
      else if (before) own[name] = before
      else delete own[name]
    }

    async function write() {
      const opened = Object.keys(own).length > 0 && chance(0.5) ? open() : await begin()
      if (!opened) return
      const { id, name, after } = opened
      const sent = save(id, after.isSigned ? 'data:image/png;base64,AAAA' : undefined)
      if (chance(0.2)) {
        await pause(pick([0, 1, 5, 20, 60]))
        // Whoever waited in that run hears no more of it.
        sent.catch(() => undefined)
        await reopen()
        await settle()
        await readDays()
        learn(name, own[name], after)
        const found = findShown(name)
        if (found) phone.app.giveUpEditing(found.id)
        return
      }
      const result = await sent
      note(`  ${JSON.stringify(result)}`)
      if (result.success || result.isKept) own[name] = after
      else phone.app.giveUpEditing(id)
    }

    const tell = (name: string, { notes = [], ...more }: Partial<Sheet>) => {
      const known = others[name]
      others[name] = { ...known, ...more, notes: [...(known?.notes ?? []), ...notes] }
    }

    /** What the office, or the worker by another device, makes of a timesheet that has arrived. */
    const corrections = {
      note(name: string, { id, comments }: Timesheet, by: TenantUser) {
        const text = `Other ${log.length}`
        changeTimesheet(work(), by, id, { comments: `${comments}\n${text}` })
        tell(name, { notes: [text] })
      },
      begin(name: string, { id, date, entries }: Timesheet, by: TenantUser) {
        const start = later(clock(entries[0]!.startAt), 1 + Math.floor(9 * random()))
        const changed = entries.map((entry) => ({ ...entry, startAt: at(date, start) }))
        changeTimesheet(work(), by, id, { entries: changed })
        tell(name, { start })
      },
      move(name: string, { id, date: from, entries }: Timesheet) {
        const date = pick(dates)
        if (!isFree(date, clock(entries[0]!.startAt))) return
        const moved = JSON.parse(JSON.stringify(entries).replaceAll(from, date)) as typeof entries
        timesheets.change(id, { date, entries: moved, modifiedBy: sam })
        tell(name, { date })
      },
      approve: (_name: string, { id }: Timesheet) => void timesheets.change(id, { isApproved: true }),
    }

    /** What it does where the worker's own has not arrived. */
    const plans = {
      write(name: string, { date, start, end }: Sheet, allocationId: number | undefined) {
        if (start === hours[0] && !allocationId) return
        const text = `Other ${log.length}`
        const times = { startAt: at(date, start), endAt: at(date, end), minutes: null }
        addTimesheet(work(), work().needUser(sam), {
          userId: mia,
          date,
          allocationId,
          clientId: site.client!.clientId,
          projectId: site.project?.projectId,
          roleId: role.workerRoleId,
          entries: [{ activityId: work().activities.all()[0]!.id, ...times }],
          comments: text,
        })
        tell(name, { notes: [text] })
      },
      takeOff(_name: string, _sheet: Sheet, allocationId: number | undefined) {
        if (!allocationId) return
        const { id: _, ...place } = allocations.need(allocationId)
        allocations.remove(allocationId)
        if (chance(0.7)) allocations.add(place)
      },
    }

    /** What has arrived of the worker's own words. */
    const leftOf = (name: string) => {
      const { end, notes, isSigned } = there()[name]!
      return { end, isSigned, notes: own[name]!.notes.filter((text) => notes.includes(text)) }
    }

    function meanwhile() {
      // Between its look at a timesheet and its change, no app can know of others.
      if (phone.app.changes().some((change) => change.getSnapshot().matches('syncing'))) return
      const [name, sheet] = pick(Object.entries(own)) ?? []
      if (!name) return
      const arrived = worker.arrived().find(({ comments }) => comments.split('\n').includes(name))
      if (arrived) {
        if (arrived.completedAt || arrived.isApproved) return
        // Whoever corrects it has read it: within seconds it would seem that two writes have crossed.
        worker.pass(1 / 60)
        const kind = pick(['note', 'note', 'begin', 'begin', 'move', 'move', 'approve'] as const)
        // What a worker writes by two devices counts together: none of it is a correction.
        const by = work().needUser(kind === 'note' ? pick([sam, mia]) : sam)
        note(`${by.firstName}: ${kind} ${name}`)
        corrections[kind](name, arrived, by)
      } else if (!others[name]) {
        const isIts = ({ userId, shiftId }: Allocation) =>
          userId === mia && sheet!.start === hours[0] && shifts.need(shiftId).startAt.startsWith(sheet!.date)
        const kind = pick(['write', 'takeOff'] as const)
        note(`the office: ${kind} ${name}`)
        plans[kind](name, sheet!, allocations.find(isIts)?.id)
      }
    }

    const settle = () =>
      phone.settle(async (failed) => {
        for (const change of failed) {
          const { cacheId, errorMessages } = change.getSnapshot().context
          const id = cacheId.split(':')[1]!
          const name = phone.app.readTimesheetOrThrow(id).comments!.split('\n').find(isOwn)!
          note(`reads of ${name}: ${errorMessages?.join()}`)
          if (errorMessages?.join().includes('approved')) {
            change.send({ type: 'MANUALLY_DISCARDED' })
            approved.add(name)
            continue
          }
          // Whoever saves again has their own hours.
          if (errorMessages?.join().includes('Save again')) delete others[name]?.start
          await phone.app.updateDailyLogTimesheet(id)
        }
      })

    try {
      for (let step = 0; step < 16; step++) {
        worker.pass(chance(0.15) ? 0 : random() / 4)
        await phone.spoil()
        if (phone.isOnline && chance(0.2)) void readDays().catch(() => undefined)
        await write()
        if (chance(0.6)) meanwhile()
      }
      await settle()
      read()
      for (const name of approved) own[name] = { ...own[name]!, ...leftOf(name) }
      const unsigned = Object.entries(own).filter(
        ([name, { isSigned }]) => isSigned && !there()[name]?.isSigned,
      )
      expect(unsigned.length).toBeLessThanOrEqual(
        told.filter((text) => /not been signed|sign it again/.test(text)).length,
      )
      for (const [, sheet] of unsigned) sheet.isSigned = false
      expect(there()).toEqual(expected())
      // An older answer may still come in between.
      await vi.waitFor(async () => {
        await readDays()
        expect(shown()).toEqual(expected())
      })
    } catch (error) {
      console.log(log.join('\n'))
      throw error
    }
  },
  60_000,
)
