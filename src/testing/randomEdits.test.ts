// @vitest-environment node
import { afterEach, describe, expect, test, vi } from 'vitest'
import { wait } from '#/util/wait'
import { seeded } from '../../local-platform/seeded'
import { playClock } from './playClock'
import { playOlderWorker, samples } from './playOlderWorker'
import type { App } from './writeRow'

/**
 * A worker writes and changes records in the older screens at random, while the connection comes and goes, answers get lost,
 * the app is started anew and the office writes into the same records. In the end the server has each once, as both have left it.
 *
 * `RANDOM_EDITS=100 npx vitest run src/testing/randomEdits` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_EDITS ?? 5) }, (_, i) => i)
const firstDay = Number(process.env.FIRST_DAY ?? 1)
/**
 * With neither variable set this gives 1 to 5. The seed is the only source of each day's draws, so
 * a day that failed can be begun again through `FIRST_DAY`.
 */
const seeds = days.map((i) => firstDay + i)

const worker = playOlderWorker()
const OFFICE = 12
const pass = playClock()
/**
 * An entry that stands twice is drawn twice as often: a lost answer comes in two of five draws.
 * The same holds for `steps`, where `change` has three of eleven places.
 */
const faults = [
  { noAnswer: 'lost' },
  { noAnswer: 'lost' },
  { noAnswer: 'unsent' },
  { status: 503 },
  { delay: 60 },
] as const
const steps = [
  'write',
  'write',
  'change',
  'change',
  'change',
  'offline',
  'online',
  'reload',
  'refresh',
  'office',
  'office',
] as const

afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

interface Written {
  /** Tells it from the others. */
  name: string
  text: string
  /** What the office has written beside it. */
  office: string
}

/**
 * What the day needs to play one sort of record. `write` and `change` go through the app, `there`
 * and `correct` go straight to the server's data, so the final comparison doesn't rest on what the
 * app believes.
 */
interface Kind {
  /**
   * Where a fault can strike. One is drawn per fault, so for forms it may hit the request that the
   * step doesn't make and then has no effect.
   */
  at: readonly ({ path: string } | { operation: string })[]
  write(app: App, written: Written): Promise<{ success?: boolean }>
  /** Nothing when the app doesn't show it at the moment. */
  change(app: App, written: Written): Promise<{ success?: boolean } | undefined>
  there(): Written[]
  /** The office writes into the one of this name, if it has come. */
  correct(name: string, office: string): unknown
}

/**
 * The day is the name: it goes out as `submitted_date` and is read back as `date`, so no two
 * records of a test may share one.
 */
const timesheets: Kind = {
  at: [{ path: '/timesheets' }],
  write: (app, { name, text: comments }) =>
    app.createTimesheets([{ ...samples.timesheet(), submitted_date: name, comments }], name),
  // Offline the row comes from the list on the device, online from the server. Without a row the
  // result is undefined, which `insist` takes as nothing to do.
  async change(app, { name, text: comments }) {
    const rows = app.OfflineStore.isOffline
      ? await app.getOfflineList('timesheets')
      : await app.getTimesheetList({ date: name })
    const row = rows?.find(({ submitted_date }) => submitted_date?.startsWith(name))
    return row && app.updateTimesheets({ id: row.id, comments })
  },
  there: () =>
    worker.work.timesheets
      .all()
      .map(({ date: name, comments: text, location }) => ({ name, text, office: location ?? '' })),
  correct(name, location) {
    const there = worker.work.timesheets.find(({ date }) => date === name)
    return there && worker.work.timesheets.change(there.id, { location, modifiedBy: OFFICE })
  },
}

/**
 * Writing and changing both end here. The name travels in `created_time`: 2024-05-10 goes out as
 * 2024-05-10T08:00:00Z, and `there` cuts the first ten characters off again.
 */
async function deliverForm(id: string, { name, text: value }: Written) {
  const { deliver } = await import('#/forms/results/deliver')
  const result_data = [{ field_id: 1, value }]
  const result = { id, form: { id: 605 }, result_data, in_progress: true, created_time: `${name}T08:00:00Z` }
  return deliver(result, 'inProgressFormUpdate')
}
const forms: Kind = {
  at: [{ path: '/form-results' }, { operation: 'addFormResultVersion' }],
  // The id is derived from the name, so a repeated try sends the same one: 2024-05-10 gives
  // 1715299200000.
  write: (_app, written) => deliverForm(String(Date.parse(written.name)), written),
  async change(app, written) {
    const drafts = app.FormProgressStore.findAll()
    const draft = drafts.find(({ createdTime }) => createdTime.startsWith(written.name))
    return draft && deliverForm(draft.savedId, written)
  },
  there: () =>
    worker.work.formResults.all().map(({ createdAt, answers }) => {
      // Field 1 belongs to the worker and field 2 to the office. A missing answer becomes an empty
      // text, which matches the `office` that a new `Written` starts with.
      const answerTo = (question: number) =>
        String(answers.find(({ field_id }) => field_id === question)?.value ?? '')
      return { name: createdAt.slice(0, 10), text: answerTo(1), office: answerTo(2) }
    }),
  correct(name, value) {
    const there = worker.work.formResults.find(({ createdAt }) => createdAt.startsWith(name))
    if (!there) return undefined
    // The other answers are carried over, since `change` gets the whole list; without them the
    // office would wipe out the worker's text.
    const answers = [...there.answers.filter(({ field_id }) => field_id !== 2), { field_id: 2, value }]
    const by = { modifiedBy: OFFICE, modifiedAt: worker.work.stamp() }
    return worker.work.formResults.change(there.id, { answers, ...by })
  },
}

describe.each(Object.entries({ timesheets, forms }))('%s', (_name, kind) => {
  test.each(seeds)('day %i', async (seed) => {
    const random = seeded(seed)
    const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!
    const diary: string[] = []
    vi.spyOn(console, 'error').mockImplementation((...texts) => void diary.push(`    ${texts.join(' ')}`))
    worker.platform.takesWriteKeys = seed % 2 === 0
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', seed % 2 === 0 ? 'yes' : 'no')

    let app = await worker.open()
    const all: Written[] = []
    // Worker and office draw from the same count, so no text comes twice and an outdated one at
    // the server can't pass for the latest.
    let texts = 0
    /** Taps until it has worked. */
    async function insist(work: () => Promise<{ success?: boolean } | undefined>) {
      // Tries 0 to 2 may fail with the fault in place; after the fourth failure the platform
      // recovers before each further try. False means that there was nothing to change, true that
      // the app reported success.
      for (let tries = 0; ; tries++) {
        const answer = await work()
        if (!answer || answer.success === true) return !!answer
        if (tries > 2) worker.platform.recover()
      }
    }
    const play: Record<(typeof steps)[number], () => unknown> = {
      offline: () => app.goOffline(),
      online: () => app.goOnline(),
      refresh: () => app.OfflineStore.isOffline || app.refreshLists(),
      async reload() {
        // Read before closing, so that the new app starts with the connection the old one had.
        const isOnline = !app.OfflineStore.isOffline
        app.close()
        // What is on its way comes to the server before anybody asks for it.
        await wait(100)
        app = await worker.open({ isOnline })
      },
      write() {
        // The names count up from 2024-05-10, so the third record is 2024-05-12. With two digits
        // from the start they sort as text in the order of writing, which the comparison at the
        // end needs.
        const written = { name: `2024-05-${all.length + 10}`, text: `Text ${++texts}`, office: '' }
        all.push(written)
        return insist(() => kind.write(app, written))
      },
      office() {
        // No server compares versions: who writes between a look and the write that follows it is overtaken.
        const isBusy = app.changes().some((change) => change.getSnapshot().matches('syncing'))
        const written = all.length > 0 && !isBusy && pick(all)
        const office = `Office ${++texts}`
        // Noted only if the record has come to the server; otherwise the office has changed
        // nothing and the number is just skipped.
        if (written && kind.correct(written.name, office)) written.office = office
      },
      async change() {
        if (all.length === 0) return
        const written = pick(all)
        const text = `Text ${++texts}`
        // The app gets a copy with the new text. `all` takes it over only after a success, so a
        // record that wasn't shown keeps its old text in the expectation.
        if (await insist(() => kind.change(app, { ...written, text }))) written.text = text
      },
    }
    try {
      for (let step = 0; step < 24; step++) {
        pass(20_000)
        // A fault of the step before may not have been met by any request; it must not reach into
        // this one.
        worker.platform.recover()
        const fault = random() < 0.5 && pick(faults)
        if (fault) worker.platform.fail({ ...pick(kind.at), ...fault, times: 1 })
        const name = pick(steps)
        diary.push(`${name} ${JSON.stringify(fault)}`)
        await play[name]()
      }
      worker.platform.recover()
      await vi.waitFor(
        () => {
          pass(5000)
          // Failed changes get another try, and going off and on again sets the queue going once
          // more. This is repeated, with the clock 5 seconds further each time, until nothing is
          // left in it.
          for (const change of app.changes()) change.send({ type: 'RETRY' })
          app.goOffline()
          app.goOnline()
          expect(app.changes()).toEqual([])
        },
        { timeout: 20_000, interval: 50 },
      )
      // The filter leaves out records of other months, and sorting makes the server's order
      // irrelevant. A record that arrived twice makes the list longer than `all` and fails the
      // day.
      const there = kind.there().filter(({ name }) => name.startsWith('2024-05'))
      expect(there.sort((one, other) => (one.name < other.name ? -1 : 1))).toEqual(all)
    } catch (error) {
      console.log(diary.join('\n'))
      throw error
    }
  })
})
