// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { playOlderWorker } from '#/testing/playOlderWorker'
import { encodeGlobalId } from '#/util/globalId'

const SAM = 12
const WES = 14
const worker = playOlderWorker()

afterEach(() => {
  vi.unstubAllEnvs()
  // The worker is shared by all tests in this file, so a server set to ignore write keys must not
  // leak into the next one.
  worker.platform.takesWriteKeys = true
})

/** The bridge's diary of today, and what the server has of it. */
async function openDiary({ takesWriteKeys = false } = {}) {
  vi.spyOn(console, 'error').mockReturnValue()
  worker.platform.takesWriteKeys = takesWriteKeys
  // The client's flag follows the server's, so both sides agree on whether write keys are in use.
  // It is stubbed before the modules below are imported.
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { saveSiteDiary } = await import('./saveSiteDiary')
  const { submitSiteDiary } = await import('./signoff/submitSiteDiary')
  const { refreshSiteDiary } = await import('./refreshSiteDiary')
  const { orders, diaries, materialTransactions, timesheets, activities, materials, roles } = worker.work
  const order = orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const date = worker.work.today()
  const identifier = { orderId: encodeGlobalId('Order', order.id)!, date }
  const diary = () => diaries.find((one) => one.orderId === order.id && one.date === date)!
  const materialId = encodeGlobalId('Material', materials.all()[0]!.id)!
  const activityId = encodeGlobalId('Activity', activities.all()[0]!.id)!
  const workerRoleId = roles.all()[0]!.id
  // sendOnce compares a later reading with the diary it finds in the dashboard cache, so the diary
  // is asked for before the first save.
  await refreshSiteDiary(identifier)
  const isOfDiary = ({ siteDiaryId }: { siteDiaryId: number | null }) => siteDiaryId === diary().id
  return {
    identifier,
    diary,
    submit: (signature: string) =>
      submitSiteDiary(identifier, { signatures: { signature }, weather: [], emails: ['voss@example.org'] }),
    save: async (input: SupervisorSaveSiteDiaryInput, draft?: object) =>
      (await saveSiteDiary(identifier, input, { draft })).success,
    sections: {
      note: {
        input: (amount: number) => ({ addNotes: [{ description: `${amount} pumps` }] }),
        // The amount is written into the text and read back from it, '3 pumps' giving 3, so that
        // all sections can be compared as plain lists of numbers.
        saved: () => diary().notes.map(({ description }) => parseInt(description!)),
      },
      'chargeable item': {
        input: (quantity: number) => ({ addMaterialTransactions: [{ materialId, quantity, comments: '' }] }),
        saved: () => materialTransactions.where(isOfDiary).map(({ quantity }) => quantity),
      },
      progress: {
        input: (amount: number) => ({ addOrderActivityActuals: [{ activityId, amount, comment: '' }] }),
        saved: () => diary().progress.map(({ amount }) => amount),
      },
      timesheet: {
        input: (amount: number) => ({
          addTimesheets: [{ date, workerId: WES, workerRoleId, comments: `${amount} hours` }],
        }),
        saved: () => timesheets.where(isOfDiary).map(({ comments }) => parseInt(comments)),
      },
    },
  }
}

const names = ['note', 'chargeable item', 'progress', 'timesheet'] as const
const servers = [{ takesWriteKeys: true }, { takesWriteKeys: false }]

test.each(servers)('keeps each record once when answers are lost ($takesWriteKeys)', async (server) => {
  const { save, sections } = await openDiary(server)
  // The server carries the operation out, but its answer never reaches the app; this happens for
  // one request, then all is normal again.
  const lose = (operation: string) => worker.platform.fail({ operation, noAnswer: 'lost', times: 1 })
  lose('saveSiteDiary')
  expect(await save({ manualWeather: 'WINDY' })).toBe(true)
  for (const name of names) {
    const { input, saved } = sections[name]
    const before = saved()
    // One draft per section carries what sendOnce remembers between tries. A success clears it,
    // which is why the second save of 1 below is a new record and not a repeat.
    const draft = {}
    // The diary tells it at once.
    lose('saveSiteDiary')
    expect([name, await save(input(1), draft), saved()]).toEqual([name, true, [...before, 1]])
    // The same words again are meant.
    expect([name, await save(input(1), draft), saved()]).toEqual([name, true, [...before, 1, 1]])
    // The diary can't be asked either.
    lose('saveSiteDiary')
    lose('getSupervisorSiteDiary')
    // The 2 is stored, yet with both answers lost nobody can tell, so the save reports failure and
    // the draft keeps it as unanswered.
    expect([name, await save(input(2), draft)]).toEqual([name, false])
    // The repeat reads the diary first, finds the 2 and succeeds without sending anything.
    expect([name, await save(input(2), draft), saved()]).toEqual([name, true, [...before, 1, 1, 2]])
    // Corrected before the next try, which fails as well.
    lose('saveSiteDiary')
    lose('getSupervisorSiteDiary')
    expect([name, await save(input(3), draft)]).toEqual([name, false])
    worker.platform.fail({ operation: 'saveSiteDiary', status: 503, times: 1 })
    // The diary now shows that 3 has arrived, so 4 is sent to take its place. The server refuses
    // with 503, and 3 stays.
    expect([name, await save(input(4), draft), saved()]).toEqual([name, false, [...before, 1, 1, 2, 3]])
    // The 4 never arrived, but the draft still holds 3 as its leftover, so 5 replaces 3 instead of
    // being added after it.
    expect([name, await save(input(5), draft), saved()]).toEqual([name, true, [...before, 1, 1, 2, 5]])
  }
})

test.each(servers)('signs a diary and mails it once ($takesWriteKeys)', async (server) => {
  const { save, submit, diary } = await openDiary(server)
  await save({ addNotes: [{ description: 'Done' }] })
  const mails = () => worker.platform.outbox.length
  const before = mails()
  worker.platform.fail({ operation: 'submitSiteDiary', noAnswer: 'lost', times: 1 })
  // The diary can't be read right after the lost answer, so the first try has to report failure
  // although the signature is stored and the mail is out.
  worker.platform.fail({ operation: 'getSupervisorSiteDiary', status: 503, times: 1 })
  expect([(await submit('data:1')).success, mails()]).toEqual([false, before + 1])
  // The second try finds the signature and adds no mail.
  expect([(await submit('data:1')).success, mails()]).toEqual([true, before + 1])
  expect(diary().submission).toMatchObject({ userId: SAM })
})

test('writes no second timesheet for a shift when its worker was quicker', async () => {
  const { identifier, save, diary } = await openDiary()
  const { addTimesheets } = await import('./timesheets/addTimesheets')
  const { allocations, shifts, orderRoles, timesheets } = worker.work
  // Today's allocations on this order that have no timesheet yet; the test needs at least two of
  // them.
  const crew = allocations.where(({ id, shiftId }) => {
    const { startAt, orderRoleId } = shifts.need(shiftId)
    const isFree = !timesheets.find(({ allocationId }) => allocationId === id)
    return (
      isFree &&
      startAt.startsWith(identifier.date) &&
      orderRoles.need(orderRoleId).orderId === diary().orderId
    )
  })
  const [first, second] = crew.map(({ id, userId }) => ({
    date: identifier.date,
    workerId: userId!,
    allocationId: encodeGlobalId('TrackingAllocation', id)!,
  }))
  await save({ addTimesheets: [first!] })
  const before = timesheets.all().length
  // The first worker's timesheet exists already, so the whole batch is refused: the second one
  // isn't written either until it is sent alone.
  expect(await addTimesheets(identifier, [first!, second!], {})).toEqual({
    success: false,
    error: '1 of your workers has already submitted their timesheet for this schedule',
  })
  expect(timesheets.all()).toHaveLength(before)
  expect(await addTimesheets(identifier, [second!], {})).toEqual({ success: true })
  expect(timesheets.all()).toHaveLength(before + 1)
})
