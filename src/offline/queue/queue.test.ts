import { clear } from 'idb-keyval'
import { runInAction } from 'mobx'
import { beforeEach, expect, it, vi } from 'vitest'
import { OfflineStore } from '../OfflineStore'
import { storageService } from '../storageService'
import { registerUploaders } from './operationKinds'
import { NoAnswer, Refused } from './outcome'
import type { QueuedOperation } from './queuedChange'
import { connectQueue } from './queueHost'
import { stateOf } from './running'
import { startOfflineService } from './startOfflineService'

beforeEach(async () => {
  await clear()
})

it('works', async () => {
  runInAction(() => OfflineStore.setConnection('online'))
  connectQueue({ sessionReady: () => true, owner: () => ({ tenantId: 't', userId: 1 }) })
  const sent: string[] = []
  registerUploaders({ allocationCheckin: async (o) => sent.push(o.entityId) })
  const service = startOfflineService({ syncInterval: 0 })
  OfflineStore.setOfflineService(service)
  service.send({ type: 'GRAPH_CLIENT_INITIALISED' })
  await vi.waitFor(() => expect(service.getSnapshot().matches('online')).toBe(true))
  service.send({
    type: 'ADD_OPERATION_SERVICE',
    data: { action: 'allocationCheckin', entityId: '7', title: 'x' },
  })
  await vi.waitFor(() => expect(sent).toEqual(['7']))
  await vi.waitFor(() => expect(service.getSnapshot().context.operationServices).toEqual([]))
  await new Promise((r) => setTimeout(r, 50))
  expect(await storageService.getItem('offline.queue')).toEqual([])
})
