/*
 * Runs the lock manager on a fake clock against mocked lock requests, and checks when it warns,
 * puts the user out, takes a lock anew and gives it back. The mocks grant a lock of three minutes
 * unless a test says otherwise. Banners are collected in `shown`, and removing one calls the
 * shared `dispose`. The manager is a single instance for all tests, so each has to end with
 * `forget`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createLock, refreshLock, unlock } from '#/data/queryapi/writes/formLocks'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService, type BannerMessage } from '#/util/MessageService'
import { FormLockManager as manager } from './FormLockManager'

vi.mock('#/data/queryapi/writes/formLocks')

const form = { id: 602, title: 'Toolbox talk' }
const talk = { id: 7, form, visit: 1 }
/**
 * The time is cut to whole seconds and loses its zone mark, which fits the manager, as it reads
 * `expired_time` as UTC.
 */
const lockOf = (id: number, minutes = 3) => ({
  id,
  form_result_id: id,
  locked_by: 11,
  locked_time: '',
  expired_time: new Date(Date.now() + minutes * 60_000).toISOString().slice(0, 19),
})
/**
 * The async variant lets promises settle between timers; the refreshes, which wait for their
 * answers, depend on that.
 */
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)
const shown: BannerMessage[] = []
const dispose = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  shown.length = 0
  dispose.mockClear()
  OfflineStore.setConnection('online')
  vi.mocked(createLock)
    .mockReset()
    .mockImplementation(async (id) => ({ lock: lockOf(Number(id)), isRefused: false }))
  vi.mocked(refreshLock)
    .mockReset()
    .mockImplementation(async (id) => ({ lock: lockOf(Number(id)), isRefused: false }))
  vi.mocked(unlock).mockReset().mockResolvedValue()
  vi.spyOn(MessageService, 'addMessage').mockImplementation((message) => {
    shown.push(message)
    return { dispose, replace: () => undefined }
  })
})
afterEach(async () => {
  // Clears the manager's intervals while the fake clock that made them is still in place, and
  // gives it a new queue, so that nothing left waiting holds up the next test.
  manager.forget()
  vi.useRealTimers()
})

it('keeps who answers something now and then, and warns the others before they are put out', async () => {
  RouteStore.push('/form/:id', { id: 602 })
  const leave = vi.fn()
  RouteStore.registerLeaveGuard({ actionId: RouteStore.actionId, leave })
  await manager.createCurrentUsersLock(talk)
  // Time runs out after 5 minutes and the warning comes in the last one, so 3.9 minutes stay just
  // below it. Four rounds make 15.6 minutes without a message.
  for (let step = 0; step < 4; step++) {
    await minutes(3.9)
    manager.restartUsersLockTimer()
  }
  expect([shown, leave.mock.calls.length]).toEqual([[], 0])
  await minutes(4.1)
  expect(shown).toMatchObject([{ variant: 'warning' }])
  // Answers at the last moment.
  manager.restartUsersLockTimer()
  expect(dispose).toHaveBeenCalledOnce()
  // This passes a second warning as well, which is why the text is looked up in the last message.
  await minutes(5.1)
  expect(leave).toHaveBeenCalledOnce()
  expect(shown.at(-1)!.text).toBe('Toolbox talk became inactive, tap here to continue your form.')
})

it('goes on without an answer, takes an old lock anew, tells when others could have it, and ends when one has', async () => {
  const onGap = vi.fn()
  // Neither a lock nor a refusal: the server hasn't answered, and the lock is kept until its own
  // time is over.
  vi.mocked(refreshLock).mockResolvedValue({ isRefused: false })
  await manager.createCurrentUsersLock(talk, onGap)
  await minutes(2)
  // The lock lasts 3 minutes: at 2 it still holds, at 4 it has run out and been created a second
  // time, which counts as a gap.
  expect([manager.currentUsersLock?.form_result_id, onGap.mock.calls.length]).toEqual([7, 0])
  await minutes(2)
  // It had run out: as long as nobody was faster, it is this user's again.
  expect(createLock).toHaveBeenCalledTimes(2)
  expect([manager.currentUsersLock?.form_result_id, onGap.mock.calls.length]).toEqual([7, 1])
  vi.mocked(refreshLock).mockResolvedValue({ isRefused: true })
  vi.mocked(createLock).mockResolvedValue({ isRefused: true })
  await minutes(1)
  expect([manager.currentUsersLock, onGap.mock.calls.length]).toEqual([null, 2])
})

it('gives a lock back before it takes it again, and never takes that of the next page with it', async () => {
  let answer!: () => void
  vi.mocked(unlock).mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  await manager.createCurrentUsersLock(talk)
  // Not awaited: the unlock hangs until `answer` is called, and the new request has to queue
  // behind it.
  void manager.cleanUp(1)
  const again = manager.createCurrentUsersLock(talk)
  await minutes(0.1)
  expect(createLock).toHaveBeenCalledTimes(1)
  answer()
  expect([await again, manager.currentUsersLock?.form_result_id]).toEqual(['held', 7])

  // The next page is open before the former one has slid out, perhaps with the same form.
  await manager.createCurrentUsersLock({ ...talk, visit: 2 })
  await manager.cleanUp(1)
  expect(manager.currentUsersLock?.form_result_id).toBe(7)
  await manager.createCurrentUsersLock({ id: 8, form, visit: 3 })
  await manager.cleanUp(2)
  // The first unlock is from leaving visit 1, the second from opening result 8, which gives back 7
  // by itself. The late clean-ups of visits 1 and 2 add none.
  expect(vi.mocked(unlock).mock.calls).toEqual([[7], [7]])
  expect(manager.currentUsersLock?.form_result_id).toBe(8)
})

it('keeps no lock that arrives after its user has left', async () => {
  let answer!: (given: Awaited<ReturnType<typeof createLock>>) => void
  vi.mocked(createLock).mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  const taking = manager.createCurrentUsersLock(talk)
  // Lets the queued request start, since `answer` is set only once `createLock` is called.
  await minutes(0.01)
  void manager.cleanUp(1)
  answer({ lock: lockOf(7), isRefused: false })
  await taking
  expect([manager.currentUsersLock, vi.mocked(unlock).mock.calls]).toEqual([null, [[7]]])
})
