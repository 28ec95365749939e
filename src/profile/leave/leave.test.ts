// @vitest-environment node
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'
import { encodeGlobalId } from '#/util/globalId'

const worker = playOlderWorker()
const requests = () => worker.work.leaveRequests.where(({ startAt }) => startAt.startsWith('2030-05'))

async function ask(description: string, type = 0) {
  const { addLeave } = await import('./addLeave')
  const leaveTypeId = encodeGlobalId('LeaveRequestType', worker.work.leaveTypes.all()[type]!.id)!
  const days = { startDate: '2030-05-03', endDate: '2030-05-04' }
  return addLeave({ leaveTypeId, description, ...days }, 'form')
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  worker.platform.takesWriteKeys = false
})
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

test('an approved leave is not withdrawn, though its request is sent again with more words', async () => {
  await worker.open()
  worker.platform.fail({ operation: 'addWorkerLeaveRequest', noAnswer: 'lost', times: 1 })
  expect(await ask('Wedding')).toBe(false)
  worker.work.leaveRequests.change(requests()[0]!.id, { status: 'APPROVED' })
  expect(await ask('My sister’s wedding')).toBe(true)
  expect(requests()).toMatchObject([{ status: 'APPROVED', description: 'Wedding' }])
})

test('leave of another kind is not told as taken when only the former kind is approved', async () => {
  await worker.open()
  worker.platform.fail({ operation: 'addWorkerLeaveRequest', noAnswer: 'lost', times: 1 })
  expect(await ask('Flu')).toBe(false)
  worker.work.leaveRequests.change(requests()[0]!.id, { status: 'APPROVED' })
  expect(await ask('Flu', 1)).toBe(false)
  expect(requests()).toMatchObject([{ status: 'APPROVED', typeId: worker.work.leaveTypes.all()[0]!.id }])
})

test('a request that is cancelled without an answer counts as cancelled', async () => {
  await worker.open()
  await ask('Wedding')
  const { readAnew } = await import('#/data/dashboard/readAnew')
  const { getLeaveRequest } = await import('#/data/dashboard/documents')
  const { cancelLeave } = await import('./cancelLeave')
  const id = encodeGlobalId('LeaveRequest', requests()[0]!.id)!
  const { leaveRequest } = await readAnew(getLeaveRequest, { id })
  worker.platform.fail({ operation: 'cancelWorkerLeaveRequest', noAnswer: 'lost', times: 1 })
  expect(await cancelLeave(leaveRequest!)).toMatchObject({ success: true })
  expect(requests()).toMatchObject([{ status: 'CANCELLED' }])
})
