// @vitest-environment node
import type { ComponentType } from 'react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { eventually, playOlderWorker } from './playOlderWorker'
import './wholePage'

/*
 * Pages that begin with what is kept of a record, while others write into the same one. Each has a row, and all go through
 * the same troubles.
 */
const worker = playOlderWorker()
type App = Awaited<ReturnType<typeof worker.open>>
type Page = typeof import('@testing-library/react')

/** Two fields, each with the value that one or the other gives it. */
interface SharedRecord {
  /** The operation that reads it anew. */
  operation: string
  /** What the device reads of it long before. */
  read(app: App): Promise<unknown>
  /**
   * Awaited by `open` after the app is up and the device has read the record, so the page's module
   * is loaded late rather than at the head of the file.
   */
  page(): Promise<ComponentType>
  /** What the page shows of both. */
  shown(page: Page): readonly unknown[]
  changeOwn(page: Page): void
  save(page: Page): void
  /** Somebody else writes into one of them. */
  changeElsewhere(field: 0 | 1): void
  /**
   * Gives both fields in the same order as `shown` and `theirs`. The tests compare them by
   * position, so a new row must keep field 0 as the one that `changeOwn` touches.
   */
  atServer(): readonly unknown[]
  own: unknown
  theirs: readonly unknown[]
  /** Both can want something else of the same field. */
  isContested: boolean
  /** The page has done its work once it is saved. */
  isDone?: true
}

/**
 * Looked up again at each call, so that a check made after a save reads the record as it is then.
 */
const mia = () => worker.platform.people.user('ridgeline', 11)!
const timesheet = () => worker.work.timesheets.find(({ userId, isApproved }) => userId === 11 && !isApproved)!
const tap = ({ screen, fireEvent }: Page, name: string) => fireEvent.click(screen.getByText(name))

const records: Record<string, SharedRecord> = {
  'the worker’s details': {
    operation: 'getProfile',
    read: (app) => app.getProfile(),
    page: async () => (await import('#/profile/details/MyDetails')).MyDetails,
    shown: ({ screen }) =>
      ['Mobile', 'USI'].map((name) => screen.getByLabelText<HTMLInputElement>(name).value),
    changeOwn: ({ screen, fireEvent }) =>
      fireEvent.change(screen.getByLabelText('Mobile'), { target: { value: '0400 1' } }),
    save: (page) => tap(page, 'Save'),
    // Field 0 is the phone, which `changeOwn` also writes, and field 1 is the USI, which it leaves
    // alone. The first gives a conflict, the second must survive the save.
    changeElsewhere: (field) => (field ? (mia().personal.usi = 'THEIRS') : (mia().phone = '0400 2')),
    atServer: () => [mia().phone, mia().personal.usi],
    own: '0400 1',
    theirs: ['0400 2', 'THEIRS'],
    isContested: true,
  },
  'the days on which a worker is available': {
    operation: 'getProfile',
    read(app) {
      const { allocations } = worker.work
      // Else there is one more question.
      for (const { id } of allocations.where(({ userId }) => userId === 11)) allocations.remove(id)
      return app.getProfile()
    },
    page: async () => {
      const { DaysAvailableEditor } = await import('#/profile/availability/DaysAvailableEditor')
      return () => <DaysAvailableEditor isReadonly={false} />
    },
    shown: ({ screen }) =>
      ['Friday', 'Monday'].map((name) => screen.getByLabelText<HTMLInputElement>(name).checked),
    // A tap turns the box over, so `own: false` relies on Friday being ticked at the start. Others
    // can only untick it too, which is the same value, and so there is nothing to decide between.
    changeOwn: (page) => tap(page, 'Friday'),
    save: (page) => tap(page, 'Save'),
    changeElsewhere(field) {
      const { availability } = worker.work
      availability.add({ userId: 11, daysOff: [field ? 1 : 5] })
    },
    // The server keeps the days off, the page the days on, hence the negation. With `daysOff` of
    // `[1]` this gives `[true, false]`: Friday available, Monday not. Without an entry both count
    // as available.
    atServer: () => {
      const days = worker.work.availability.find(({ userId }) => userId === 11)?.daysOff ?? []
      return [5, 1].map((day) => !days.includes(day))
    },
    own: false,
    theirs: [false, false],
    isContested: false,
  },
  'an older timesheet': {
    operation: 'getTimesheets',
    read(app) {
      // A shift would settle the place, and what is signed stays as it is.
      const loose = { allocationId: null, orderId: null, siteDiaryId: null, signature: null }
      worker.work.timesheets.change(timesheet().id, loose)
      return app.getTimesheet(timesheet().id)
    },
    async page() {
      const { LegacyTimesheetEdit } = await import('#/timesheets/legacy/details/LegacyTimesheetEdit')
      // The page is drawn without a route around it, so it gets its match by hand, with the id as
      // text, as it would stand in a path.
      const match = { path: '/timesheets/mytimesheets/:id/edit', params: { id: String(timesheet().id) } }
      return () => <LegacyTimesheetEdit {...({ match } as Parameters<typeof LegacyTimesheetEdit>[0])} />
    },
    shown: ({ screen }) =>
      ['Comments', 'Location'].map((name) => screen.getByLabelText<HTMLInputElement>(name).value),
    changeOwn: ({ screen, fireEvent }) =>
      fireEvent.change(screen.getByLabelText('Comments'), { target: { value: 'Dry' } }),
    save: (page) => tap(page, 'Save'),
    changeElsewhere: (field) =>
      worker.work.timesheets.change(timesheet().id, field ? { location: 'Gate 7' } : { comments: 'Rain' }),
    atServer: () => [timesheet().comments, timesheet().location],
    own: 'Dry',
    theirs: ['Rain', 'Gate 7'],
    isContested: true,
    isDone: true,
  },
}

/**
 * The order matters: the device reads the record first, then `beforeOpening` may change it at the
 * server, and only then is the page drawn. What the device has kept is thus already out of date
 * when the page begins.
 */
async function open(record: SharedRecord, beforeOpening = () => undefined) {
  const app = await worker.open()
  await record.read(app)
  beforeOpening()
  const page = await import('@testing-library/react')
  const Shown = await record.page()
  page.render(<Shown />)
  // The label queries throw while a field is missing, so this waits until both fields are drawn.
  // It does not look at their values.
  await eventually(() => record.shown(page))
  const { DialogStore } = await import('#/state/stores/DialogStore')
  return { page, DialogStore }
}
// Pages left standing would give the next test two fields with the same label, and
// `getByLabelText` throws when it finds more than one.
afterEach(async () => (await import('@testing-library/react')).cleanup())

describe.each(Object.entries(records))('%s', (_name, record) => {
  const { theirs, own } = record

  it('is shown as others have left it', async () => {
    const { page } = await open(record, () => void record.changeElsewhere(0))
    // Nothing waits here: as soon as the fields can be found, the first must hold the others'
    // value and not the one the device read earlier.
    expect(record.shown(page)[0]).toBe(theirs[0])
  })

  it('keeps what others write into it while the page is open', async () => {
    const { page } = await open(record)
    record.changeElsewhere(1)
    record.changeOwn(page)
    record.save(page)
    // For the worker's details this is `['0400 1', 'THEIRS']`: the own phone number arrives, and
    // the USI written meanwhile is not put back to what the page began with.
    await eventually(() => expect(record.atServer()).toEqual([own, theirs[1]]))
    if (!record.isDone) await eventually(() => expect(record.shown(page)).toEqual([own, theirs[1]]))
  })

  it('is left alone while nobody can tell what others have written', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    const { page } = await open(record)
    const { MessageService } = await import('#/util/MessageService')
    record.changeElsewhere(1)
    // Taken after the others' change and before the save, so that the comparison below notices
    // both a lost value of theirs and an own value that got through.
    const there = record.atServer()
    record.changeOwn(page)
    // It is the reading that fails, not the saving: the page cannot learn what has changed, and
    // has to refrain from writing by itself.
    worker.platform.fail({ operation: record.operation, status: 503 })
    record.save(page)
    const told = () => MessageService.getUnobservedMessages().map(({ text }) => text)
    await eventually(() => expect(told()).toContainEqual(expect.stringContaining('Nothing was saved')))
    expect(record.atServer()).toEqual(there)
    worker.platform.recover()
    // Nothing is typed again, so the form must have kept the own value through the refused save.
    record.save(page)
    await eventually(() => expect(record.atServer()).toEqual([own, theirs[1]]))
  })

  it.runIf(record.isContested).each(['own', 'theirs'])(
    'has what its user decides where others have written the same: %s',
    async (whose) => {
      const { page, DialogStore } = await open(record)
      record.changeElsewhere(0)
      record.changeOwn(page)
      record.save(page)
      await eventually(() => expect(DialogStore.settings?.rawBody).toContain(theirs[0]))
      // While the question is open the others' value still stands at the server; the save has to
      // wait for the answer.
      expect(record.atServer()[0]).toBe(theirs[0])
      // Cancelling keeps the own value and confirming takes theirs. For the phone number,
      // cancelling ends with `0400 1` and confirming with `0400 2`.
      if (whose === 'own') DialogStore.cancel(DialogStore.shown!)
      else await DialogStore.confirm(DialogStore.shown!)
      const wanted = whose === 'own' ? own : theirs[0]
      await eventually(() => expect(record.atServer()[0]).toBe(wanted))
      if (!record.isDone) await eventually(() => expect(record.shown(page)[0]).toBe(wanted))
    },
  )
})
