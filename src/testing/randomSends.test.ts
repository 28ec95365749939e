// @vitest-environment node
import { autorun, runInAction } from 'mobx'
import { afterEach, expect, test, vi } from 'vitest'
import { seeded } from '../../local-platform/seeded'
import { playClock } from './playClock'
import { playOlderWorker, samples } from './playOlderWorker'
import type { App } from './writeRow'

/**
 * People fill in records at random while answers and requests get lost, the server refuses, the page is loaded anew and
 * they correct what they have written. What they were told is sent must be at the server, once.
 *
 * `RANDOM_SENDS=100 npx vitest run src/testing/randomSends` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_SENDS ?? 6) }, (_, i) => i)
const firstDay = Number(process.env.FIRST_DAY ?? 1)

const worker = playOlderWorker()
const ORDER = 4101
const OFFICE = 12
/** Only where no write keys are taken does the device note what was there before, by which it knows a moved one again. */
function moveToYearBefore(id: number): void {
  if (worker.platform.takesWriteKeys) return
  const { date, entries } = worker.work.timesheets.need(id)
  // Only the first 2024 is replaced, so 2024-03-01T08:00 becomes 2023-03-01T08:00; null stays as
  // it is.
  const earlier = <Time extends string | null>(time: Time) => time?.replace('2024', '2023') as Time
  worker.work.timesheets.change(id, {
    date: earlier(date),
    entries: entries.map((entry) => ({
      ...entry,
      startAt: earlier(entry.startAt),
      endAt: earlier(entry.endAt),
    })),
    modifiedBy: OFFICE,
  })
}
const byOffice = () => ({ modifiedBy: OFFICE, modifiedAt: worker.work.stamp() })

/**
 * What a day needs to know of one sort of record. The flags decide which mishaps can befall it and
 * how strictly the end is checked: `isFinal` loosens the check, `waits` allows sending offline,
 * `isStored` lets the draft outlive a reload, and `isUnique` forbids repeating the text before.
 */
interface Kind {
  at: { operation: string } | { path: string; method: string }
  /**
   * `draft` stays the same over the tries for one record, even when the text is corrected. A
   * success is what the day later holds the server to.
   */
  send(app: App, draft: string, text: string): Promise<{ success?: boolean }>
  there(): (string | null | undefined)[]
  /**
   * The ids tell a record that came during the tries from the older ones, even if both say the
   * same.
   */
  records(): { all(): { id: number }[]; remove(id: number): unknown }
  /** What the office may make of one: it still says the same. */
  corrections?: readonly ((id: number) => unknown)[]
  /** No API changes one that has arrived. */
  isFinal?: true
  /** Its draft lies on the device. */
  isStored?: true
  /** Goes on without a connection. */
  waits?: true
  /** Two can't be equal. */
  isUnique?: true
}

const kinds: Record<string, Kind> = {
  chargeableItem: {
    at: { operation: 'createMaterialTransaction' },
    send(app, draft, comments) {
      const { id } = worker.work.orderRoles.find(({ orderId }) => orderId === ORDER)!
      const material = { id: worker.work.materials.all()[0]!.id }
      const item = { material, order: { id: ORDER }, order_task: { id }, quantity: 6, rate: 285, dockets: [] }
      return app.createMaterialTransaction({ ...item, comments }, draft)
    },
    there: () => worker.work.materialTransactions.all().map(({ comments }) => comments),
    records: () => worker.work.materialTransactions,
    corrections: [(id) => worker.work.materialTransactions.change(id, { quantity: 7, ...byOffice() })],
  },
  digitalDocket: {
    at: { operation: 'addDigitalDocket' },
    // Each call makes a new `signature_image`, so two taps on one draft differ in it though their
    // answers are equal.
    send: (app, savedId, value) =>
      app.saveDigitalDocket(
        {
          docket_template: { id: 651 },
          result_data: [{ field_id: 1, value }],
          signature_image: crypto.randomUUID(),
        },
        { savedId },
      ),
    there: () => worker.work.digitalDockets.all().map(({ answers }) => String(answers[0]?.value)),
    records: () => worker.work.digitalDockets,
    corrections: [(id) => worker.work.digitalDockets.change(id, { orderId: ORDER, modifiedBy: OFFICE })],
    isFinal: true,
    isStored: true,
    waits: true,
  },
  formResult: {
    at: { path: '/form-results', method: 'POST' },
    // The draft has to be a number in milliseconds, because the creation time is made from it:
    // 1700000000100 gives 2023-11-14T22:13:20.100Z.
    send: (app, draft, value) =>
      app.createFormResult(
        {
          ...samples.formResult(),
          id: null,
          result_data: [{ field_id: 1, value }],
          created_time: new Date(Number(draft)).toISOString(),
        },
        draft,
      ),
    // The worker's answer stays first because the office's correction is appended behind it.
    there: () => worker.work.formResults.all().map(({ answers }) => String(answers[0]?.value)),
    records: () => worker.work.formResults,
    corrections: [
      (id) =>
        worker.work.formResults.change(id, {
          answers: [...worker.work.formResults.need(id).answers, { field_id: 2, value: 'Office' }],
          ...byOffice(),
        }),
    ],
    isStored: true,
  },
  journalEntry: {
    at: { operation: 'addOrderJournal' },
    send: (app, draft, comment) =>
      app.addOrderJournal(
        { comment, attachment: null, identifier: ORDER, show_in_groundtally_app: true },
        draft,
      ),
    there: () => worker.work.messages.all().map(({ comment }) => comment),
    records: () => worker.work.messages,
    isFinal: true,
  },
  order: {
    at: { operation: 'addOrder' },
    async send(_app, draft, description) {
      const { addOrder } = await import('#/data/queryapi/writes/orders')
      worker.platform.people.user('ridgeline', 11)!.modules = ['appordercreate']
      return addOrder(
        { client: { id: 301 }, start_date: '2030-05-06', end_date: '2030-05-07', description },
        draft,
      )
    },
    // The text goes out as `description` and is read back as the order's `name`.
    there: () => worker.work.orders.all().map(({ name }) => name),
    records: () => worker.work.orders,
    isFinal: true,
  },
  olderTimesheets: {
    at: { path: '/timesheets', method: 'POST' },
    // The day is worked out from the draft, so a repeated try falls on the same one. Draft
    // 1700000002034 leaves 8 when divided by 9, and its whole ninth leaves 0, which gives
    // 2024-09-01. Adding 81 to a draft changes neither remainder.
    send: (app, draft, comments) =>
      app.createTimesheets(
        [
          {
            ...samples.timesheet(),
            submitted_date: `2024-0${1 + (Number(draft) % 9)}-0${1 + (Math.floor(Number(draft) / 9) % 9)}`,
            comments,
          },
        ],
        draft,
      ),
    there: () => worker.work.timesheets.all().map(({ comments }) => comments),
    records: () => worker.work.timesheets,
    corrections: [
      (id) => worker.work.timesheets.change(id, { location: 'Gate 7', modifiedBy: OFFICE }),
      moveToYearBefore,
    ],
    isUnique: true,
    waits: true,
  },
}

const faults = [
  { noAnswer: 'lost' },
  { noAnswer: 'lost' },
  { noAnswer: 'unsent' },
  { status: 503 },
  { status: 500 },
  { status: 400 },
  { delay: 60 },
  { delay: 60, noAnswer: 'lost' },
] as const

/** Nobody fills in two records within a second. */
const pass = playClock()

/**
 * Every `put` into any store of the device fails until the returned spy is restored.
 */
const fillDevice = () =>
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })

/**
 * Ends the watch over the current app's dialogs. `open` calls it before it starts the next watch,
 * so there is one at a time.
 */
let stop = () => {}
afterEach(() => {
  stop()
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

/** Whether they carry out a write once per name. */
function chooseServers(seed: number): boolean {
  // Server and app are set alike, and before the app is opened. Even seeds have write keys, odd
  // ones don't.
  const takesWriteKeys = seed % 2 === 0
  worker.platform.takesWriteKeys = takesWriteKeys
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  return takesWriteKeys
}

const seeds = days.map((i) => firstDay + i)

test.each(seeds)('day %i', async (seed) => {
  const random = seeded(seed)
  const chance = (part: number) => random() < part
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!
  const diary: string[] = []
  const note = (text: string) => void diary.push(text)
  vi.spyOn(console, 'error').mockImplementation((...texts) => note(`    ${texts.join(' ').slice(0, 160)}`))
  note(`write keys: ${chooseServers(seed)}`)

  // Undefined while nobody was asked in the current try, true if the user wants another one sent,
  // false if they leave it at what has arrived.
  let another: boolean | undefined
  // How many records beyond the first the end may find for a final kind. It goes up for each yes
  // to another one and for each try made offline.
  let others = 0
  async function open() {
    stop()
    const app = await worker.open()
    const { DialogStore } = await import('#/state/stores/DialogStore')
    // Runs again whenever another dialog is shown. Just the question about a record that has
    // arrived is answered by chance; the rest are confirmed, as an open dialog would keep the send
    // waiting.
    stop = autorun(() => {
      const { shown } = DialogStore
      if (!shown) return
      if (shown.settings.title === 'sendOnce.arrived.title') {
        another = chance(0.5)
        note(`  asked: ${another ? 'another' : 'leave it'}`)
        if (another) others++
        runInAction(() => void (another ? DialogStore.confirm(shown) : DialogStore.cancel(shown)))
      } else runInAction(() => void DialogStore.confirm(shown))
    })
    return app
  }
  let app = await open()
  // Leaves out what the platform has from the start, as the texts of this test begin with Note.
  // The sorting lets two of these lists be compared place by place.
  const said = (kind: Kind) =>
    kind
      .there()
      .filter((text) => text?.startsWith('Note'))
      .sort()

  /** Everything has gone out of the queue. */
  async function settle() {
    app.goOnline()
    await vi.waitFor(
      () => {
        pass(5000)
        for (const change of app.changes()) change.send({ type: 'RETRY' })
        app.goOffline()
        app.goOnline()
        // The error messages are compared along with the action so that a failure tells what got
        // stuck and why.
        const waiting = app.changes().map((change) => {
          const { action, errorMessages } = change.getSnapshot().context
          return { action, errorMessages }
        })
        expect(waiting).toEqual([])
      },
      { timeout: 30_000, interval: 50 },
    )
  }

  let id = 1_700_000_000_000 + seed * 1000
  let last = ''
  try {
    for (let record = 0; record < 6; record++) {
      pass(20_000)
      const [name, kind] = pick(Object.entries(kinds))
      const expected = said(kind)
      const older = new Set(
        kind
          .records()
          .all()
          .map(({ id }) => id),
      )
      /** What one said that the office has deleted. */
      const deleted: string[] = []
      others = 0
      // At least a full second after the draft before it, in keeping with the rule at `pass`.
      let draft = String((id += 1000 + Math.floor(random() * 50)))
      // Sometimes the text of the record before is used again, so that equal records must still be
      // told apart by their drafts. Kinds with `isUnique` get a new text each time.
      let text = last && chance(0.4) && !kind.isUnique ? last : `Note ${record}`
      const isFull = chance(0.2)
      note(`${name} "${text}"${isFull ? ' on a full device' : ''}`)
      const full = isFull && fillDevice()
      // One round is one try of the user with the same record, and success ends it. Faults come
      // only in tries 0 to 4; from then on the platform has recovered and the sending can get
      // through.
      for (let tries = 0; ; tries++) {
        another = undefined
        // Whoever was asked has taken their time.
        pass(2000)
        worker.platform.recover()
        if (tries < 5 && chance(0.75)) {
          const fault = pick(faults)
          note(`  ${JSON.stringify(fault)}`)
          worker.platform.fail({ ...kind.at, ...fault, times: 1 })
        }
        // What the page sent last. A correction made after the answer changes `text` alone, and a
        // reload can lose it again.
        let tapped = text
        const isOffline = !!kind.waits && !isFull && chance(0.25)
        if (isOffline) {
          note('  offline')
          app.goOffline()
          // The queue asks nobody.
          others++
        }
        // Not awaited yet, so that a second tap or a correction starts while the first is still on
        // its way.
        const taps = [kind.send(app, draft, text)]
        if (chance(0.3)) taps.push(kind.send(app, draft, text))
        if (!isOffline && chance(0.15)) {
          text = `Note ${record}.${tries}`
          note(`  corrected on its way: "${text}"`)
          tapped = text
          taps.push(kind.send(app, draft, text))
        }
        // All taps must have ended, but the last one's answer counts, as it carries the latest
        // text.
        const { success } = (await Promise.all(taps)).at(-1)!
        note(`  ${success === true}`)
        // Offline, success can be told before anything has left the device. The queue is emptied
        // first, so that the checks find the record at the server.
        if (isOffline) await settle()
        if (success === true) {
          break
        }
        // Reached only when the app reported no success. A new record here means that the request
        // did arrive, and the office can get hold of it before the user tries again.
        const arrived = kind
          .records()
          .all()
          .findLast((one) => !older.has(one.id))
        if (arrived && chance(0.4)) {
          if (kind.corrections && chance(0.7)) {
            const which = Math.floor(random() * kind.corrections.length)
            kind.corrections[which]!(arrived.id)
            note(`  the office corrects it: ${which}`)
          } else {
            const before = said(kind)
            kind.records().remove(arrived.id)
            const left = said(kind)
            // The first place where the sorted lists differ names the removed text. From Note 0,
            // Note 1, Note 2 to Note 0, Note 2 the second place differs, so it was Note 1. The
            // later places differ only because they moved up, hence the `slice`.
            deleted.push(
              ...before
                .filter((one, at) => one !== left[at])
                .slice(0, 1)
                .map(String),
            )
            note(`  the office deletes it: ${deleted.at(-1)}`)
          }
        }
        if (chance(0.3)) {
          text = `Note ${record}.${tries}`
          note(`  corrected: "${text}"`)
        }
        if (!isFull && chance(0.25)) {
          note('  the page is loaded anew')
          app.close()
          app = await open()
          // A stored draft goes on under its name with the latest text. The others begin as a new
          // draft with what was last sent; for `olderTimesheets` the step of 81 keeps the day, so
          // it still meets the record that may have arrived.
          if (!kind.isStored) {
            draft = String((id += 81))
            text = tapped
          }
        }
      }
      if (full) full.mockRestore()
      // After the user has left it at what arrived, the server may hold an earlier wording, so the
      // next record doesn't repeat this text.
      last = another === false ? '' : text
      const there = said(kind)
      // Where nothing can be changed, the user may have sent another one.
      const added = there.slice()
      // Takes out one entry per older record, not all equal ones: with Note 0 expected and Note 0
      // twice at the server, one Note 0 remains as added.
      for (const one of expected) added.splice(added.indexOf(one), 1)
      note(`  there: ${JSON.stringify(added)}`)
      // If the office deleted a record with this very text and nothing new is there, the deletion
      // stands and the round counts as good.
      if (deleted.includes(text) && added.length === 0) continue
      if (kind.isFinal) {
        // Who chose to leave it may have an earlier wording at the server, so something has to be
        // there, whatever it says. In the other cases the latest text must be among the added.
        if (another === false) expect(added).not.toEqual([])
        else expect(added).toContain(text)
        // With one yes to another and no offline try, up to two are allowed.
        expect(added.length).toBeLessThanOrEqual(1 + others)
      } else expect(added).toEqual([text])
      expect(there).toHaveLength(expected.length + added.length)
    }
  } catch (error) {
    console.log(diary.join('\n'))
    throw error
  }
})

test.each(seeds)('two drafts that say the same are there once each, day %i', async (seed) => {
  const random = seeded(seed)
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!
  vi.spyOn(console, 'error').mockReturnValue()
  chooseServers(seed)
  const kind = pick(Object.values(kinds).filter(({ isStored }) => isStored))
  const before = kind.there().length
  let app = await worker.open()
  // Both lie within the same second and get the same text, so the draft's own name has to keep
  // them apart.
  const unsent = new Set(['1700000000100', '1700000000200'])
  // Goes on until both were told to be sent. The first eight tries can meet a fault, the later
  // ones can't.
  for (let tries = 0; unsent.size > 0; tries++) {
    pass(random() * 3000)
    worker.platform.recover()
    if (tries < 8 && random() < 0.75) worker.platform.fail({ ...kind.at, ...pick(faults), times: 1 })
    const draft = pick([...unsent])
    // A draft without a success stays in the set and is sent again under the same name, also after
    // a reload.
    if ((await kind.send(app, draft, 'Note')).success) unsent.delete(draft)
    if (random() < 0.25) {
      app.close()
      app = await worker.open()
    }
  }
  // Exactly two more: one would mean that the drafts were taken for the same, three that a
  // repeated try was carried out again.
  expect(kind.there()).toHaveLength(before + 2)
})
