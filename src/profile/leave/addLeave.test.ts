// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()

afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

test.each([
  { servers: 'take idempotency keys', takesWriteKeys: true },
  { servers: 'have to be asked', takesWriteKeys: false },
])('leave without an answer is asked for once, when servers $servers', async ({ takesWriteKeys }) => {
  vi.spyOn(console, 'error').mockReturnValue()
  worker.platform.takesWriteKeys = takesWriteKeys
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  const { documents, graphClient } = await worker.open()
  const { addLeave } = await import('./addLeave')
  const { data } = await graphClient.query({ query: documents.leaveRequestTypes })
  const leaveTypeId = data!.leaveRequestTypes!.edges[0]!.node.id
  const leave = { leaveTypeId, startDate: '2030-05-03', endDate: '2030-05-04' }
  const count = () => worker.work.leaveRequests.all().length
  const before = count()

  worker.platform.fail({ operation: 'addWorkerLeaveRequest', noAnswer: 'unsent', times: 1 })
  expect([await addLeave(leave), count()]).toEqual([false, before])
  worker.platform.fail({ operation: 'addWorkerLeaveRequest', noAnswer: 'lost', times: 1 })
  expect([await addLeave(leave), count()]).toEqual([false, before + 1])
  expect([await addLeave(leave), count()]).toEqual([true, before + 1])
})
