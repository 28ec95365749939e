// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const MIA = 11
const worker = playOlderWorker()

test.each(['mine', 'theirs'])(
  'hours that were signed while somebody was asked whose changes count stay as they were signed: %s',
  async (whose) => {
    const app = await worker.open()
    const { correctTimesheet } = await import('./correctTimesheet')
    const { toPayload, valuesOf } = await import('../form/timesheetValues')
    const { DialogStore } = await import('#/state/stores/DialogStore')
    const { timesheets } = worker.work
    // Starts from a timesheet of hers that is not approved, as an approved one might be refused
    // for another reason.
    const { id } = timesheets.find(({ userId, isApproved }) => userId === MIA && !isApproved)!
    timesheets.change(id, { signature: null, comments: '' })
    // What the worker saw on opening the form: no comment and no signature. The office's comment
    // comes after it, so both sides have changed the same field and a question must be asked.
    const first = valuesOf((await app.getTimesheet(id))!)
    timesheets.change(id, { comments: 'Crane stood still' })

    const own = toPayload({ ...first, comments: 'Rain from noon' })
    // Not awaited yet, because it can't finish before the question is answered.
    const saved = correctTimesheet({ id, isSupervisor: false, own, first }, app.updateTimesheets)
    const question = await vi.waitUntil(() => DialogStore.shown)
    // Signs while the dialog is open. The second look at the server, after the answer, has to
    // notice this.
    const signed = timesheets.change(id, { signature: 'ink.png', signatureName: 'Mia Torres' })
    // Confirming takes the others' changes, cancelling keeps one's own; neither may get past the
    // signature.
    if (whose === 'theirs') void DialogStore.confirm(question)
    else DialogStore.cancel(question)
    expect(await saved).toMatchObject({ success: false, error: expect.stringContaining('signed meanwhile') })
    // The record is exactly as signing left it, so nothing was sent over it.
    expect(timesheets.need(id)).toEqual(signed)
  },
)

test('what only the server knows against a change or a signature is its user’s to read', async () => {
  const app = await worker.open()
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const { timesheets, diaries } = worker.work
  const siteDiaryId = diaries.all()[0]!.id
  // The signature is on the site diary, and the timesheet is only linked to it afterwards.
  diaries.change(siteDiaryId, { client: { name: 'Voss', signature: 'data:1' } })
  const { id } = timesheets.find(({ userId, isApproved }) => userId === MIA && !isApproved)!
  timesheets.change(id, { siteDiaryId })
  // Calls `updateTimesheets` directly, without the look that `correctTimesheet` takes first, so
  // the refusal comes from sending.
  expect(await app.updateTimesheets({ id, comments: 'Rain' })).toMatchObject({ success: false })
  const { settings } = await vi.waitUntil(() => DialogStore.shown)
  expect(settings.title).toContain('The client has signed the site diary')
})
