// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { seeded } from '../../local-platform/seeded'
import { playClock } from './playClock'
import { playOlderWorker, samples } from './playOlderWorker'

/**
 * A worker writes and changes timesheets in the older screens at random, while the connection comes and goes, answers get
 * lost and the app is started anew. In the end the server has each once, as they were left.
 *
 * `RANDOM_TIMESHEETS=100 npx vitest run src/testing/randomTimesheets` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_TIMESHEETS ?? 6) }, (_, i) => i)
/**
 * Even and odd days differ in whether servers take write keys, so playing one kind alone needs the
 * matching number here.
 */
const firstDay = Number(process.env.FIRST_DAY ?? 1)

const worker = playOlderWorker()
const pass = playClock()
/**
 * About half the steps get a fault, and 'lost' stands here twice, so it hits one step in five (0.5
 * × 2/5).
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
] as const

afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

test.each(days.map((i) => firstDay + i))('day %i', async (seed) => {
  const random = seeded(seed)
  // Takes an index from 0 to length - 1: a draw of 0.5 over the nine steps gives floor(4.5) = 4, a
  // 'change'. The list must not be empty.
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!
  const diary: string[] = []
  // What the app logs lands indented under the step that was playing, and is printed only if the
  // day fails.
  vi.spyOn(console, 'error').mockImplementation((...texts) => void diary.push(`    ${texts.join(' ')}`))
  worker.platform.takesWriteKeys = seed % 2 === 0
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', seed % 2 === 0 ? 'yes' : 'no')

  let app = await worker.open()
  const written: { date: string; comments: string; location: string }[] = []
  let words = 0
  // No text comes twice, so a change that was lost or put on the wrong timesheet shows in the
  // final comparison.
  const word = () => `Word ${++words}`
  /** Taps until it has worked. */
  async function insist(work: () => Promise<{ success?: boolean }>) {
    // After the fourth failure, and each one after that, the platform recovers before the next
    // try. Only a success ends the loop.
    for (let tries = 0; (await work()).success !== true; tries++) if (tries > 2) worker.platform.recover()
  }
  const play: Record<(typeof steps)[number], () => unknown> = {
    offline: () => app.goOffline(),
    online: () => app.goOnline(),
    refresh: () => app.refreshLists(),
    async reload() {
      // Read before the app closes, so that the new one starts with the same connection.
      const isOnline = !app.OfflineStore.isOffline
      app.close()
      app = await worker.open({ isOnline })
    },
    write() {
      // Each timesheet has its own date, by which `change` finds it again. Days count from 10, so
      // sorting them as text gives the order of writing.
      const timesheet = { date: `2024-05-${written.length + 10}`, comments: word(), location: word() }
      written.push(timesheet)
      const { date: submitted_date, ...said } = timesheet
      return insist(() =>
        app.createTimesheets([{ ...samples.timesheet(), ...said, submitted_date }], submitted_date),
      )
    },
    async change() {
      if (written.length === 0) return
      const timesheet = pick(written)
      const { date } = timesheet
      const rows = app.OfflineStore.isOffline
        ? await app.getOfflineList('timesheets')
        : await app.getTimesheetList({ date })
      const row = rows?.find(({ submitted_date }) => submitted_date?.startsWith(date))
      // A timesheet that isn't listed is left alone, and `written` stays as it was.
      if (!row) return
      const change = { [pick(['comments', 'location'])]: word() }
      await insist(() => app.updateTimesheets({ id: row.id, ...change }))
      // Only after the app has taken the change does it count as expected.
      Object.assign(timesheet, change)
    },
  }
  try {
    for (let step = 0; step < 24; step++) {
      pass(20_000)
      worker.platform.recover()
      const fault = random() < 0.5 && pick(faults)
      if (fault) worker.platform.fail({ path: '/timesheets', ...fault, times: 1 })
      const name = pick(steps)
      diary.push(`${name} ${JSON.stringify(fault)}`)
      await play[name]()
    }
    worker.platform.recover()
    // Tried every 50 ms until no change is left. Each try moves the clock on, retries what is
    // waiting and drops the connection for a moment.
    await vi.waitFor(
      () => {
        pass(5000)
        for (const change of app.changes()) change.send({ type: 'RETRY' })
        app.goOffline()
        app.goOnline()
        expect(app.changes()).toEqual([])
      },
      { timeout: 20_000, interval: 50 },
    )
    const there = worker.work.timesheets
      .where(({ date }) => date.startsWith('2024-05'))
      .map(({ date, comments, location }) => ({ date, comments, location }))
      .sort((one, other) => (one.date < other.date ? -1 : 1))
    // Whole lists are compared, so a timesheet that is missing, doubled or out of date fails the
    // day.
    expect(there).toEqual(written)
  } catch (error) {
    console.log(diary.join('\n'))
    throw error
  }
})
