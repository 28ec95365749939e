import { clear } from 'idb-keyval'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { OfflineStore } from '../OfflineStore'
import { storageService } from '../storageService'
import { NoAnswer, Refused } from './outcome'
import type { OfflineAction } from './queuedChange'
import { queueOfflineAction, rekeyOfflineActions } from './queueOfflineAction'
import { queueHost, type Uploader } from './queueHost'
import type { OfflineService } from './running'
import { startOfflineService } from './startOfflineService'

const mia = { tenantId: 'ridgeline', userId: 11 }
let owner = mia
let service: OfflineService
let upload: ReturnType<typeof vi.fn<Uploader>>

const queue = () => service.getSnapshot().context.operationServices
const records = () => queue().map((change) => change.getSnapshot().context)
const states = () => queue().map((change) => change.getSnapshot().value)
const sent = () => upload.mock.calls.map(([{ action, entityId }]) => `${action} ${entityId}`)
const isIn = (state: string) => vi.waitFor(() => expect(service.getSnapshot().matches(state)).toBe(true))
const change = (action: OfflineAction, entityId: string | number = 1) =>
  queueOfflineAction({ action, entityId: String(entityId), title: action })

async function start(isOnline: boolean) {
  OfflineStore.setConnection(isOnline ? 'online' : 'offline')
  service = startOfflineService({ syncInterval: 0 })
  OfflineStore.setOfflineService(service)
  service.send({ type: 'GRAPH_CLIENT_INITIALISED' })
  await vi.waitFor(() => expect(service.getSnapshot().matches('initialising')).toBe(false))
}

beforeEach(async () => {
  await clear()
  owner = mia
  upload = vi.fn<Uploader>(async () => undefined)
  Object.assign(queueHost, { owner: () => owner, sessionReady: () => true, upload })
})
afterEach(() => service.send({ type: 'LOGOUT' }))

it.each<[made: OfflineAction[], left: OfflineAction[]]>([
  [['formCreate', 'formUpdate'], ['formCreate']],
  [['formCreate', 'formSubmit', 'formUpdate'], ['formSubmit']],
  [['timesheetCreate', 'timesheetUpdate'], ['timesheetCreate']],
  [['allocationConfirm', 'allocationDecline', 'allocationConfirm'], ['allocationConfirm']],
  [
    ['allocationCheckin', 'allocationCheckout', 'allocationCheckin'],
    ['allocationCheckin', 'allocationCheckout'],
  ],
  [
    ['allocationCheckin', 'formSubmit'],
    ['allocationCheckin', 'formSubmit'],
  ],
])('of the changes %j of one record it sends %j', async (made, left) => {
  await start(false)
  made.forEach((action) => change(action))
  expect(records().map(({ action }) => action)).toEqual(left)
  OfflineStore.setConnection('online')
  await isIn('online')
  expect(sent()).toEqual(left.map((action) => `${action} 1`))
})

it('marks what replaces a create as made on the device', async () => {
  await start(false)
  change('formCreate')
  change('formSubmit')
  expect(records()).toMatchObject([{ action: 'formSubmit', createdOffline: true, owner: mia }])
})

describe('the changes of one record', () => {
  it('go out one after another, and none passes one that failed', async () => {
    await start(false)
    change('allocationCheckin', 7)
    change('allocationCheckout', 7)
    change('allocationCheckin', 8)
    upload.mockImplementation(async ({ action, entityId }) => {
      if (action === 'allocationCheckin' && entityId === '7') throw new Refused(['Too early'])
    })
    OfflineStore.setConnection('online')
    await isIn('online')
    expect(sent()).toEqual(['allocationCheckin 7', 'allocationCheckin 8'])
    expect(states()).toEqual(['failed', 'pending'])

    upload.mockReset()
    queue()[0]!.send({ type: 'RETRY' })
    await vi.waitFor(() => expect(queue()).toEqual([]))
    expect(sent()).toEqual(['allocationCheckin 7', 'allocationCheckout 7'])
  })

  it('wait for a create that is on its way, and go by the id that it brings', async () => {
    await start(true)
    let finish = () => {}
    upload.mockImplementationOnce(() => new Promise<void>((resolve) => (finish = resolve)))
    change('timesheetCreate', 1700000000000)
    await vi.waitFor(() => expect(states()).toEqual(['syncing']))
    change('timesheetUpdate', 1700000000000)
    expect(states()).toEqual(['syncing', 'pending'])
    rekeyOfflineActions('timesheet', 1700000000000, 42)
    finish()
    await vi.waitFor(() => expect(sent()).toEqual(['timesheetCreate 1700000000000', 'timesheetUpdate 42']))
  })
})

it('asks again by itself under the same id when there was no answer', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await start(true)
  upload.mockRejectedValueOnce(new NoAnswer('Failed to fetch'))
  change('formCreate')
  await vi.waitFor(() => expect(records()).toMatchObject([{ sent: true, unanswered: 1 }]))
  expect(states()).toEqual(['pending'])
  await vi.advanceTimersByTimeAsync(6000)
  await vi.waitFor(() => expect(queue()).toEqual([]))
  const [first, second] = upload.mock.calls.map(([{ queueId }]) => queueId)
  expect(second).toBe(first)
  vi.useRealTimers()
})

it('keeps the copy of a failed record that has left its list', async () => {
  await storageService.setOfflineData('timesheets', [{ id: 1, comments: 'Mine' }])
  await start(true)
  upload.mockRejectedValue(new Error('Refused'))
  change('timesheetCreate')
  const payload = { failedPayload: { id: 1, comments: 'Mine' } }
  await vi.waitFor(() => expect(records()).toMatchObject([payload]))
  await storageService.setOfflineData('timesheets', [])
  queue()[0]!.send({ type: 'SYNC' })
  await vi.waitFor(() => expect(upload).toHaveBeenCalledTimes(2))
  await vi.waitFor(() => expect(states()).toEqual(['failed']))
  expect(records()).toMatchObject([payload])
})

it('ends a replay when the worker logs out in the middle of it', async () => {
  await start(false)
  change('formCreate')
  upload.mockReturnValue(new Promise(() => {}))
  OfflineStore.setConnection('online')
  await vi.waitFor(() => expect(states()).toEqual(['syncing']))
  service.send({ type: 'LOGOUT' })
  await isIn('online')
  expect(queue()).toEqual([])
})

describe('on the device', () => {
  const stored = () => storageService.getItem('offline.queue', [])

  it('keeps the changes of another worker for their owner', async () => {
    await start(false)
    change('formCreate')
    await vi.waitFor(async () => expect(await stored()).toHaveLength(1))
    owner = { ...mia, userId: 12 }
    await start(false)
    service.send({ type: 'SESSION_READY' })
    change('formCreate', 2)
    expect(records()).toMatchObject([{ entityId: '2' }])
    const owners = async () => (await stored()).map(({ owner }) => owner?.userId)
    await vi.waitFor(async () => expect(await owners()).toEqual([11, 12]))
    service.send({ type: 'LOGOUT' })
    expect(records()).toEqual([])
    change('formCreate', 3)
    await service.written()
    expect(await owners()).toEqual([11, 12, 12])
  })

  it('keeps the work of a worker who left the device to another one, and sends it when they are back', async () => {
    const send = vi.fn(async () => undefined)
    Object.assign(queueHost, { graph: { ...queueHost.graph, send } })
    await start(false)
    const operation = { operationName: 'saveDailyLogTimesheet', variables: {} }
    const data = { queueId: 'Graph:1', owner, operation, cacheId: 'Timesheet:1' }
    service.send({ type: 'ADD_GRAPH_OPERATION_SERVICE', data })
    change('timesheetCreate')
    await service.written()

    service.send({ type: 'OWNER_CHANGED' })
    await service.written()
    owner = { ...mia, userId: 12 }
    service.send({ type: 'SESSION_READY' })
    OfflineStore.setConnection('online')
    await isIn('online')
    expect(service.getSnapshot().context).toEqual({ operationServices: [], graphOperationServices: [] })

    service.send({ type: 'OWNER_CHANGED' })
    await service.written()
    owner = mia
    service.send({ type: 'SESSION_READY' })
    await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ queueId: 'Graph:1' })))
    await vi.waitFor(async () => expect(await storageService.getItem('offline.graphQueue')).toEqual([]))
    await vi.waitFor(async () => expect(await stored()).toEqual([]))
    expect(sent()).toEqual(['timesheetCreate 1'])
  })

  it('gives the changes of an earlier version to the worker who signs in first', async () => {
    await storageService.setItem('offline.queue', [{ queueId: '1', entityId: '1', action: 'formCreate' }])
    await start(false)
    service.send({ type: 'SESSION_READY' })
    await service.written()
    expect(await stored()).toMatchObject([{ queueId: '1', owner: mia }])
  })

  it('writes nothing over changes that could not be read', async () => {
    await start(false)
    change('formCreate')
    await vi.waitFor(async () => expect(await stored()).toHaveLength(1))
    const read = vi.spyOn(storageService, 'getItem').mockRejectedValueOnce(new Error('Busy'))
    vi.spyOn(console, 'error').mockReturnValue()
    await start(false)
    read.mockRestore()
    expect(queue()).toEqual([])
    change('formCreate', 2)
    await vi.waitFor(async () => expect((await stored()).map(({ entityId }) => entityId)).toEqual(['1', '2']))
  })
})
