// @vitest-environment node
import { autorun } from 'mobx'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { WriteName } from '#/data/writeNames'
import { playOlderWorker } from './playOlderWorker'

const MIA = 11
const worker = playOlderWorker()
type App = Awaited<ReturnType<typeof worker.open>>

/** One kind of write, and how the table below plays it. */
interface Row {
  /** The part of the path, or the operation, that brings it to the server. */
  at: { operation: string } | { path: string; method?: string }
  /** Sends a record that says `text`, out of the same form each time. */
  send(app: App, text: string): Promise<{ success?: boolean }>
  /** What such records at the server say, those of others as well. */
  there(): string[]
  /** Somebody else makes one that says the same. Not where nobody can tell whose a record is. */
  makeByAnother?(text: string): void
  /** No API changes one that has arrived: a corrected one is another. */
  isFinal?: true
}

const rows: Record<WriteName, Row> = {
  order: {
    at: { operation: 'addOrder' },
    async send(_app, description) {
      const { addOrder } = await import('#/data/queryapi/writes/orders')
      worker.platform.people.user('ridgeline', MIA)!.modules = ['appordercreate']
      const days = { start_date: '2030-05-06', end_date: '2030-05-07' }
      return addOrder({ client: { id: 301 }, ...days, description }, 'form')
    },
    there: () => worker.work.orders.all().map(({ name }) => name),
    isFinal: true,
  },
}

/** The user says OK to whatever they are told or asked; gives the titles. */
async function confirmAll() {
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const titles: (string | undefined)[] = []
  stop = autorun(() => {
    const { shown } = DialogStore
    if (!shown) return
    titles.push(shown.settings.title)
    void DialogStore.confirm(shown)
  })
  return titles
}
let stop = () => {}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(() => {
  stop()
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

describe.each([{ takesWriteKeys: true }, { takesWriteKeys: false }])('servers: %o', ({ takesWriteKeys }) => {
  beforeEach(() => {
    worker.platform.takesWriteKeys = takesWriteKeys
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  })

  describe.each(Object.entries(rows))('%s', (_name, row) => {
    const said = () => row.there().filter((text) => /^(First|Second)$/.test(text))
    const fail = (how: object) => worker.platform.fail({ ...row.at, ...how, times: 1 })

    test.each([
      { trouble: 'the answer is lost', how: { noAnswer: 'lost' } },
      { trouble: 'the request is lost', how: { noAnswer: 'unsent' } },
      { trouble: 'the server is busy', how: { status: 503 } },
    ])('$trouble, and it is sent again', async ({ how }) => {
      const app = await worker.open()
      fail(how)
      expect(await row.send(app, 'First')).toMatchObject({ success: false })
      expect(await row.send(app, 'First')).toMatchObject({ success: true })
      expect(said()).toEqual(['First'])
    })

    test('the page is loaded anew before it is sent again', async () => {
      const app = await worker.open()
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      app.close()
      expect(await row.send(await worker.open(), 'First')).toMatchObject({ success: true })
      expect(said()).toEqual(['First'])
    })

    test('it is refused, corrected and sent again', async () => {
      const app = await worker.open()
      fail({ status: 400 })
      await row.send(app, 'First')
      expect(await row.send(app, 'Second')).toMatchObject({ success: true })
      expect(said()).toEqual(['Second'])
    })

    test('the answer is lost, and it is corrected and sent again', async () => {
      const app = await worker.open()
      const asked = await confirmAll()
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      expect(await row.send(app, 'Second')).toMatchObject({ success: true })
      expect(asked.includes('sendOnce.arrived.title')).toBe(!!row.isFinal)
      expect(said()).toEqual(row.isFinal ? ['First', 'Second'] : ['Second'])
    })

    test.skipIf(!row.makeByAnother)('somebody else makes an equal one meanwhile', async () => {
      const app = await worker.open()
      fail({ noAnswer: 'unsent' })
      await row.send(app, 'First')
      row.makeByAnother!('First')
      expect(await row.send(app, 'First')).toMatchObject({ success: true })
      expect(said()).toEqual(['First', 'First'])
    })

    test('two taps at once, and another one later', async () => {
      const app = await worker.open()
      await Promise.all([row.send(app, 'First'), row.send(app, 'First')])
      expect(said()).toEqual(['First'])
      await row.send(app, 'First')
      expect(said()).toEqual(['First', 'First'])
    })
  })
})
