// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { changeDiary, diaryOf } from '../../local-platform/world/diaries'
import { playOlderWorker } from './playOlderWorker'
import { agree, newPhone, playRandomDays, takePhone } from './randomDay'

/**
 * Two supervisors tell the same day of an order on phones of their own, now and then in a second tab, closing the app at any
 * moment, at servers that lose requests and answers; the office corrects hours meanwhile. In the end everybody's hours, notes,
 * items and allowances are at the server, once, and each signature stands under what was seen.
 *
 * `RANDOM_DIARIES=100 npx vitest run src/testing/sharedDiary` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_DIARIES ?? 3) }, (_, i) => i)
const firstDay = Number(process.env.FIRST_DAY ?? 1)

const worker = playOlderWorker()
const startDay = playRandomDays(worker)
const ORDER = 4101
const ink = 'data:image/png;base64,AAAA'
/**
 * Minutes since midnight as HH:MM, so 727 gives 12:07. The padding matters, because these strings
 * are compared with characters cut out of the server's timestamps.
 */
const clock = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`

const faults = [{ noAnswer: 'lost' }, { noAnswer: 'lost' }, { noAnswer: 'unsent' }, { status: 503 }] as const
const writes = ['addSiteDiary', 'submitSiteDiary', 'updateSiteDiary']
const reads = ['getSiteDiaryData', 'findSiteDiary', 'getOrderAllocations']

/** Somebody with a phone, and what they have said on it. */
const person = (userId: number) => ({
  userId,
  ...newPhone(),
  crew: [] as number[],
  notes: [] as string[],
  items: [] as number[],
})
/**
 * The lists are the expectation: a step alters them together with the app, and the end of the day
 * compares them with the server. Their last element is the one that later steps edit or remove.
 */
type Person = ReturnType<typeof person>

test.each(days.map((i) => firstDay + i))('day %i', async (seed) => {
  const { log, random, chance, pick } = startDay(seed)

  const { work } = worker
  const { diaries, timesheets, materialTransactions, materials, allowances, allocations, shifts } = work
  const today = work.today()
  // The office has a crew and notes but opens no app; correct() writes for it straight into the
  // server's data.
  const [sam, noah, office] = [person(12), person(13), person(0)]
  work.projects.change(work.orders.need(ORDER).projectId!, { supervisorIds: [sam.userId, noah.userId] })
  timesheets.where(({ date }) => date === today).forEach(({ id }) => timesheets.remove(id))
  // Three people in each order task of the day, one for each to look after.
  const roles = work.orderRoles.where(({ orderId }) => orderId === ORDER).map(({ id }) => id)
  const planned = shifts.where(
    ({ orderRoleId, startAt }) => roles.includes(orderRoleId) && startAt.startsWith(today),
  )
  // The old allocations are all removed, so a user popped from this list has one allocation and
  // can be found by userId. The list must hold three users for each planned shift.
  const free = work.users().map(({ userId }) => userId)
  for (const { id } of allocations.all()) allocations.remove(id)
  const plan = { assetId: null, status: 'confirmed', checkIn: null, checkOut: null } as const
  /** In which order task each works. */
  const places = new Map<number, number>()
  // The crews do not overlap, and a person changes the hours of their own crew alone. So the value
  // last told for a worker is known, in whatever order the diaries arrive.
  for (const { id: shiftId, orderRoleId } of planned)
    for (const who of [sam, noah, office]) {
      const userId = free.pop()!
      who.crew.push(userId)
      places.set(userId, orderRoleId)
      allocations.add({ ...plan, shiftId, userId })
    }
  const meal = allowances.all()[0]!
  const material = materials.all()[0]!

  /** For tenants whose diaries take over what workers have written. */
  const isOwnTaken = seed % 4 === 1
  // Raised before something new is said, which makes it unique: at 7, Sam's note is "12 7", an end
  // is 12:07 and a quantity is 7. What arrives twice or goes missing then shows in the comparison.
  let count = 0
  // The end last told for a worker, whoever told it. Someone without an entry has an end that the
  // test did not choose, and it is not checked.
  const ends = new Map<number, string>()
  const fed = new Set<number>()
  // Workers last taken out of the crew. At the end these, and nobody else in the crews, must be
  // without a timesheet in the diary.
  const gone = new Set<number>()

  const signed = () =>
    diaries.find(({ orderId, date, submission }) => orderId === ORDER && date === today && !!submission)
  // Empty until the first signature: the id is then undefined, which a siteDiaryId of null does
  // not equal.
  const ofDiary = () => timesheets.where(({ siteDiaryId }) => siteDiaryId === signed()?.id)
  // Gives the server's side in the form in which seen() gives the screen's: worker, end, then
  // allowance ids. Sorting treats quantities as strings, 10 before 9, which works because both
  // sides do it.
  const there = () => ({
    hours: ofDiary()
      .map(({ userId, entries: [entry], allowanceIds }) =>
        [userId, entry!.endAt!.slice(11, 16), ...allowanceIds].join(' '),
      )
      .sort(),
    notes: (signed()?.notes ?? []).map(({ description }) => description!).sort(),
    items: materialTransactions
      .where(({ siteDiaryId }) => siteDiaryId === signed()?.id)
      .map(({ quantity }) => quantity)
      .sort(),
  })

  async function open(who: Person) {
    takePhone(who)
    const app = await worker.open({ person: { tenantId: 'ridgeline', userId: who.userId } })
    // The fetch in place once this app is open. Opening a second tab may replace it, so comeBack()
    // restores this one.
    const reach = fetch
    await app.SiteDiaryProgressStore.initialise()
    const parts = {
      ...(await import('#/sitediary-orders/loading/loadSiteDiary')),
      ...(await import('#/sitediary-orders/loading/newDiary')),
      ...(await import('#/sitediary-orders/loading/drafts')),
      ...(await import('#/sitediary-orders/loading/newest')),
      ...(await import('#/sitediary-orders/models/SiteDiaryStore')),
      ...(await import('#/sitediary-orders/workers/crew')),
      ...(await import('#/sitediary-orders/workers/allowances/workerAllowances')),
      ...(await import('#/sitediary-orders/signing/sendSiteDiary')),
      ...(await import('#/sitediary-orders/parts/backToList')),
      ...(await import('#/state/flags/featureFlags')),
    }
    const { appEnableQuantities, siteDiaryAllowWorkerTimesheets } = parts.FeatureFlags
    if (seed % 3 === 0) vi.spyOn(appEnableQuantities, 'isEnabled').mockReturnValue(true)
    if (isOwnTaken) vi.spyOn(siteDiaryAllowWorkerTimesheets, 'isEnabled').mockReturnValue(true)
    const { DialogStore } = await import('#/state/stores/DialogStore')
    agree(DialogStore, log)
    const stops = [parts.followDraft(), parts.keepChanges()]
    return {
      ...app,
      ...parts,
      get order() {
        return parts.SiteDiaryStore.selectedOrderStore!
      },
      /** Another tab has been in front meanwhile. */
      async comeBack() {
        agree(DialogStore, log)
        vi.stubGlobal('fetch', reach)
        await app.SiteDiaryProgressStore.reload()
        await parts.refreshOpenDiary()
      },
      close() {
        stops.forEach((stop) => stop())
        app.close()
        who.page = { ...localStorage }
      },
    }
  }
  type App = Awaited<ReturnType<typeof open>>

  // Does one of eight things at random and notes in the expectation what must come of it. A step
  // whose target is not on this screen returns before it touches either side, so the two stay in
  // agreement.
  function change(app: App, who: Person) {
    const userId = pick(who.crew)
    const orderTask = app.order.orderTasks.find((one) => one.orderTask.id === places.get(userId))!
    const block = orderTask.getWorkerTimeBlock(userId)
    const text = `${who.userId} ${++count}`
    const steps: (() => unknown)[] = [
      () => {
        if (!block) return
        // Another tab may have taken them out, which this one could not read: what is changed here holds.
        gone.delete(userId)
        ends.set(userId, clock(720 + count))
        orderTask.timeBlockStore.updateWorkerTime({ worker: block.worker, time: { end: 720 + count } })
      },
      () => {
        who.notes.push(text)
        app.order.addNote({ id: `_${count}`, description: text, attachment: null })
      },
      () => {
        const note = app.order.notes.find(({ description }) => description === who.notes.at(-1))
        if (!note) return
        who.notes.splice(-1, 1, text)
        app.order.updateNote({ ...note, description: text })
      },
      () => {
        // An empty list gives undefined here, and the check below keeps a note without a
        // description from being taken for a match.
        const last = who.notes.at(-1)
        const note = last && app.order.notes.find(({ description }) => description === last)
        if (!note) return
        who.notes.pop()
        app.order.removeNote(note.id)
      },
      () => {
        if (!block) return
        gone.delete(userId)
        // giveAllowance takes the whole list of workers for the allowance, so the others are
        // passed along to keep theirs.
        const others = app.workersWith(orderTask, meal.id).filter((one) => one !== userId)
        // delete() answers false when the worker had no meal, and then they get one, so this line
        // switches between the two.
        if (!fed.delete(userId)) fed.add(userId)
        app.giveAllowance(orderTask, meal, fed.has(userId) ? [...others, userId] : others)
      },
      () => {
        who.items.push(count)
        const rest = { rate: 2, asset: null, supplier: null, comments: text, docket: null }
        app.order.addMaterialTransaction({ id: `_${count}`, material, quantity: count, ...rest })
      },
      () => {
        const item = app.order.materialTransactions.find(({ quantity }) => quantity === who.items.at(-1))
        if (!item) return
        who.items.splice(-1, 1, count)
        app.order.updateMaterialTransaction({ ...item, quantity: count })
      },
      async () => {
        // Either way the old expectation ends here: someone who leaves has no hours, and someone
        // who comes back has an end that the app chooses.
        ends.delete(userId)
        fed.delete(userId)
        if (block) {
          gone.add(userId)
          return orderTask.removeWorkerTime(userId)
        }
        gone.delete(userId)
        await app.addToCrew(orderTask, { id: userId, name: work.nameOf(userId), avatar: null })
        // They bring along what they had.
        if (app.workersWith(orderTask, meal.id).includes(userId)) fed.add(userId)
      },
    ]
    // Eight steps, so a draw of 0.6 gives 4.8 and then index 4, the meal. The names in the log
    // below have to stay in the order of the steps.
    const step = Math.floor(random() * steps.length)
    log.push(
      `  ${['end', 'note', 'edit', 'unnote', 'meal', 'item', 'quantity', 'crew'][step]} ${userId} ${count}`,
    )
    return steps[step]!()
  }

  const seen = (app: App) => ({
    hours: app.order.activeOrderTasks
      .flatMap(({ timeBlocks }) =>
        timeBlocks.map(({ worker: { id }, time, allowances: given }) =>
          [id, clock(time.end), ...given.map((one) => one.id)].join(' '),
        ),
      )
      .sort(),
    notes: app.order.notes.map(({ description }) => description!).sort(),
    items: app.order.materialTransactions.map(({ quantity }) => quantity).sort(),
  })

  /** Whoever finds something changed looks at it, and signs again. */
  async function sign(app: App): Promise<boolean> {
    const signature = {
      supervisorName: 'Me',
      supervisorSignature: ink,
      clientName: '',
      clientSignature: null,
    }
    app.SiteDiaryStore.setSummary({ signature })
    for (let time = 0; time < 4; time++) {
      // Taken before sending, because a refused attempt may bring changes onto the screen, while
      // the signature covers what was visible when it was given.
      const shown = seen(app)
      const before = signed()?.submission
      const sent = await app.sendSiteDiary([], app.contentOf(app.SiteDiaryStore.open!.diary))
      log.push(`  signs: ${sent.success} ${JSON.stringify(sent)}`)
      // Looks at the server and not at the answer: when the answer is lost, the signature may have
      // arrived all the same, and then it must stand under exactly what was shown.
      if (signed()?.submission !== before) expect(there()).toEqual(shown)
      if (sent.success) return true
      // An answer with isChanged is worth another try, up to four in all. After another failure
      // the diary stays open for a later visit.
      if (!('isChanged' in sent)) return false
    }
    return false
  }

  /** What is written in a tab: some of it is signed. */
  async function write(app: App, who: Person) {
    for (let i = Math.floor(random() * 4); i > 0; i--) await change(app, who)
    if (chance(0.5)) await app.saveSiteDiaryDraft()
    return chance(0.4) && (await sign(app))
  }

  async function find(app: App): Promise<string | undefined> {
    const [draft] = app.listSiteDiaryDrafts()
    const diary = signed()
    // The list shows what is signed; other pages show the draft as well.
    const id = diary && !(draft && chance(0.3)) ? String(diary.id) : draft?.savedId
    if (id) await app.loadSiteDiary(id)
    else
      await app.prepareNewSiteDiary((await app.getOrder(ORDER))!, {
        date: today,
        savedId: app.SiteDiaryProgressStore.nextId,
      })
    // Everybody goes through the whole crew.
    for (const orderTask of app.order.orderTasks) orderTask.setIsAllocated(true)
    return app.SiteDiaryStore.siteDiarySummary.id!
  }

  async function visit(who: Person) {
    log.push(`${who.userId} comes`)
    const app = await open(who)
    try {
      // Faults are expected here, so a diary that cannot be opened ends the visit without failing
      // the test: void turns the result of logging into undefined, and id is empty.
      const id = await find(app).catch((error: unknown) => void log.push(`  not opened: ${String(error)}`))
      if (!id || (await write(app, who))) return
      if (chance(0.3)) {
        await app.saveSiteDiaryDraft()
        // close() would copy the storage, but this tab stays open, so it is copied by hand for the
        // second tab to start from what was just saved.
        who.page = { ...localStorage }
        log.push(' in another tab')
        const other = await open(who)
        await other.loadSiteDiary(id)
        await write(other, who)
        await other.saveSiteDiaryDraft()
        other.close()
        log.push(' and back')
        await app.comeBack()
        if (await write(app, who)) return
      }
      await app.saveSiteDiaryDraft()
      log.push(`  left: ${JSON.stringify(seen(app))}`)
    } finally {
      app.close()
    }
  }

  /** Somebody tells their own hours, before any supervisor has signed them. */
  function writeOwn() {
    const userId = pick(office.crew)
    const { id: allocationId, shiftId } = allocations.find((one) => one.userId === userId)!
    const { startAt } = shifts.need(shiftId)
    const end = clock(720 + ++count)
    const earlier = timesheets.find((one) => one.allocationId === allocationId)
    // Another timesheet serves as the pattern when this worker has none yet. Its id and entries
    // are left out, and own and place, spread after it, replace what belonged to its owner and
    // day.
    const { id: _, entries: known, ...any } = earlier ?? timesheets.find(({ entries }) => entries.length > 0)!
    const entries = [{ ...known[0]!, startAt, endAt: startAt.replace(/T\d\d:\d\d/, `T${end}`) }]
    ends.set(userId, end)
    log.push(`${userId} writes: ${end}`)
    if (earlier) return timesheets.change(earlier.id, { entries })
    const own = { userId, createdBy: userId, modifiedBy: userId, createdAt: work.stamp(), allowanceIds: [] }
    const place = { date: today, orderId: ORDER, allocationId, siteDiaryId: null, isApproved: false }
    return timesheets.add({ ...any, ...own, ...place, entries })
  }

  /** By the newer design, which saves each note by itself. */
  function writeNote() {
    const text = `office ${++count}`
    office.notes.push(text)
    const diary = diaryOf(work, ORDER, today)
    const notes = [...diary.notes, { id: work.newId(), description: text, attachment: null }]
    changeDiary(work, work.needUser(sam.userId), diary, { notes })
    log.push(`the office: ${text}`)
  }

  function correct() {
    if (!signed()) return isOwnTaken ? writeOwn() : writeNote()
    // Kept to the office's crew, so that a correction cannot overwrite an end that a supervisor is
    // expected to have set.
    const timesheet = pick(ofDiary().filter(({ userId }) => office.crew.includes(userId)))
    if (!timesheet) return
    const [entry] = timesheet.entries
    const end = clock(720 + ++count)
    ends.set(timesheet.userId, end)
    timesheets.change(timesheet.id, {
      entries: [{ ...entry!, endAt: entry!.endAt!.replace(/T\d\d:\d\d/, `T${end}`) }],
    })
    const text = `office ${count}`
    office.notes.push(text)
    const { id, notes } = signed()!
    diaries.change(id, { notes: [...notes, { id: work.newId(), description: text, attachment: null }] })
    log.push(`the office: ${timesheet.userId} ${end}`)
  }

  try {
    for (let time = 0; time < 7; time++) {
      worker.platform.recover()
      if (chance(0.6)) {
        const fault = pick(faults)
        const operation = pick([...writes, ...writes, ...reads])
        log.push(JSON.stringify({ operation, ...fault }))
        worker.platform.fail({ operation, ...fault, times: 1 })
      }
      if (chance(0.4)) correct()
      await visit(pick([sam, noah]))
      log.push(`    there: ${JSON.stringify(there())}`)
    }
    worker.platform.recover()
    correct()
    // The second to sign meets what the first has just signed, and must add what is left of their
    // own without undoing it.
    for (const who of [sam, noah]) {
      log.push(`${who.userId} signs what is left`)
      const app = await open(who)
      await find(app)
      expect(await sign(app)).toBe(true)
      expect(app.listSiteDiaryDrafts()).toEqual([])
      app.close()
    }
    const everybody = [sam, noah, office]
    const all = everybody.flatMap(({ crew }) => crew)
    const { notes, items } = there()
    const left = new Map(ofDiary().map((one) => [one.userId, one]))
    // Both lists of ends follow the insertion order of the same map and need no sorting. A worker
    // missing from the diary gives undefined there, which matches no expected end.
    expect({
      notes,
      items,
      gone: all.filter((userId) => !left.has(userId)).sort(),
      ends: [...ends.keys()].map((userId) => left.get(userId)?.entries[0]!.endAt!.slice(11, 16)),
      fed: all.filter((userId) => left.get(userId)?.allowanceIds.length).sort(),
    }).toEqual({
      notes: everybody.flatMap((who) => who.notes).sort(),
      items: everybody.flatMap((who) => who.items).sort(),
      gone: [...gone].sort(),
      ends: [...ends.values()],
      fed: [...fed].sort(),
    })
  } catch (error) {
    console.log(log.join('\n'))
    throw error
  }
})
