// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import { eventually, playOlderWorker } from '#/testing/playOlderWorker'

/**
 * The last test finds the server's copy of the result by this creator.
 */
const MIA = 11
const worker = playOlderWorker()

/** A worker whose day is on the device, with a shift that asks for a form. */
async function open() {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  // These modules are asked for only once `worker.open()` has finished, not at the top of the
  // file.
  const [saving, submission, { getPendingRequiredForms }, { createSavedId }] = await Promise.all([
    import('../results/saveFormResult'),
    import('../results/submitFormResult'),
    import('../required/allocationForms'),
    import('#/offline/SavedItemsStore'),
  ])
  const query = app.documents.getWorkerDayByDate
  const variables = { date: DateTime.now().toISODate() }
  const fetchDay = () => app.graphClient.query({ query, variables, fetchPolicy: 'network-only' })
  // The day has to be in the cache first: `shift` reads it from there without a request, and the
  // non-null assertions would fail on an empty cache.
  await fetchDay()
  const shift = () =>
    app.graphClient.cache
      .readQuery({ query, variables })!
      .workerDay!.trackingAllocations!.find(({ requiredForms }) => requiredForms?.length)!
  const { trackingAllocationId: id, requiredForms } = shift()
  const form = { id: requiredForms![0]!.formId, title: 'Daily prestart' }
  return {
    ...app,
    ...saving,
    ...submission,
    fetchDay,
    answers: (value: string) => ({
      form,
      result_data: [{ field_id: 1, value }],
      allocation: { id },
      order_resource_date_id: id,
    }),
    newId: createSavedId(),
    // Pairs of status name and id, in the order of the cached list.
    listed: () => shift().myFormResults!.map(({ status, formResultDbId }) => [status!.name, formResultDbId]),
    /** What the worker would be asked for before a timesheet. */
    pending: () =>
      getPendingRequiredForms(shift().requiredForms!, shift().myFormResults!, id).map(
        ({ formResult }) => formResult?.id ?? 'new',
      ),
  }
}

test('a shift shows at once how far its form is, and once the server has told of it too', async () => {
  const app = await open()
  // No result means a `formResult` of null, which `pending` shows as 'new'.
  expect([app.listed(), app.pending()]).toEqual([[], ['new']])
  const { id } = await app.saveFormResult({ ...app.answers('Yes'), id: app.newId })
  // Online, the entry goes by the id that the save returned, which need not be the `newId` it was
  // given.
  expect(app.listed()).toEqual([['quorvane-in-progress', Number(id)]])
  expect(app.pending()).toEqual([Number(id)])
  await app.submitFormResultRecord({ ...app.answers('Yes'), id })
  expect([app.listed(), app.pending()]).toEqual([[['SUBMITTED', Number(id)]], []])
  // The server's answer is written over the cached day. Still having exactly one entry shows that
  // the one written on the device doesn't remain as a duplicate beside the server's.
  await app.fetchDay()
  expect([app.listed(), app.pending()]).toEqual([[['SUBMITTED', Number(id)]], []])
})

test('a form that waits for a connection is not asked for again, whatever the server tells meanwhile', async () => {
  const app = await open()
  app.goOffline()
  // Offline the entry carries the id made on the device, and being submitted is enough to take the
  // form off the pending ones.
  await app.submitFormResultRecord({ ...app.answers('Yes'), id: app.newId })
  expect([app.listed(), app.pending()]).toEqual([[['SUBMITTED', Number(app.newId)]], []])

  // The first send fails, and late, so the day fetched next is meant to come while the server
  // still lacks the result. The form must not become pending again through that answer.
  worker.platform.fail({ path: '/form-results', delay: 1500, times: 1 })
  app.goOnline()
  await app.fetchDay()
  expect(app.pending()).toEqual([])
  await app.settled()
  const { id } = worker.work.formResults.all().findLast(({ createdBy }) => createdBy === MIA)!
  // By now the entry must have changed from the device's id to the server's. That may follow a
  // little after the work has settled, hence the repeated look.
  await eventually(() => expect(app.listed()).toEqual([['SUBMITTED', id]]))
  await app.fetchDay()
  expect([app.listed(), app.pending()]).toEqual([[['SUBMITTED', id]], []])
})
