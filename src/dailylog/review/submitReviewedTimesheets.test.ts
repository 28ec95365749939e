// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
const signatures = { signature: 'data:image/png;base64,AAAA', signatureName: 'Mia Torres' }

/** Hours that wait for the worker's signature since the day before yesterday. */
async function openReview() {
  const app = await worker.open()
  const date = DateTime.now().minus({ days: 2 }).toISODate()!
  const { data } = await app.graphClient.query({
    query: app.documents.getDailyLog,
    variables: { startAt: date, endAt: date },
    fetchPolicy: 'network-only',
  })
  const [{ id }] = data!.dailyLogs![0]!.feed!.filter((item) => item.__typename === 'Timesheet')
  const { submitReviewedTimesheets } = await import('./submitReviewedTimesheets')
  return {
    app,
    timesheet: () => app.readTimesheet(id)!,
    submit: (more?: object) => submitReviewedTimesheets([app.readTimesheet(id)!], { ...signatures, ...more }),
    atServer: () => worker.arrived().find((timesheet) => timesheet.date === date)!,
  }
}

it('knows that the server has submitted them, also when its answer is lost', async () => {
  const { submit, timesheet, atServer } = await openReview()
  worker.platform.fail({ operation: 'submitDailyLogTimesheets', noAnswer: 'lost' })
  expect(await submit()).toEqual({ success: true })
  expect(timesheet()).toMatchObject({ statusV2: 'SUBMITTED', signatureName: 'Mia Torres' })
  expect(atServer().completedAt).toBeTruthy()
})

it('does not take them for somebody else’s when nobody could tell at once that the server has them', async () => {
  const { submit, atServer } = await openReview()
  worker.platform.fail({ operation: 'submitDailyLogTimesheets', noAnswer: 'lost' })
  worker.platform.fail({ operation: 'getDailyLog', status: 503 })
  expect(await submit()).toEqual({ success: false })
  const { completedAt } = atServer()
  worker.platform.recover()
  expect([await submit(), atServer().completedAt]).toEqual([{ success: true }, completedAt])
})

it('takes none for submitted as its worker wants it that lacks the signature of the client', async () => {
  const { submit, atServer } = await openReview()
  const client = { clientSignature: signatures.signature, clientSignatureName: 'Ana Reyes' }
  worker.platform.fail({ operation: 'submitDailyLogTimesheets', noAnswer: 'lost' })
  worker.platform.fail({ operation: 'getDailyLog', status: 503 })
  await submit()
  worker.platform.recover()
  expect(await submit(client)).toMatchObject({ success: false, isChanged: true })
  expect(atServer().clientSignatureName).toBeNull()
})

it.each([
  [
    'a refusal',
    { status: 200, body: { data: null, errors: [{ message: 'Ask Sam first' }] } },
    'Ask Sam first',
  ],
  ['a server that is out of order', { status: 503 }, expect.any(String)],
])('leaves them to be signed again after %s', async (_, failure, error) => {
  const { submit, timesheet, atServer } = await openReview()
  worker.platform.fail({ operation: 'submitDailyLogTimesheets', ...failure })
  expect(await submit()).toEqual({ success: false, error })
  expect(timesheet().statusV2).toBe('PENDING_SUBMISSION')
  worker.platform.recover()
  expect(await submit()).toEqual({ success: true })
  expect(atServer().completedAt).toBeTruthy()
})

it('submits nothing once the worker has logged out', async () => {
  worker.takePosition(300)
  const { submit, atServer } = await openReview()
  const submitted = submit()
  const { AppStore } = await import('#/state/stores/AppStore')
  AppStore.session++
  await expect(submitted).rejects.toThrow('The session has ended')
  expect(atServer().completedAt).toBeNull()
})
