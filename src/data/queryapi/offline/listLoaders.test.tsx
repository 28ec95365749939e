import { expect, test } from 'vitest'
import { MessageService } from '#/util/MessageService'
import { OfflineStore } from '#/offline/OfflineStore'
import { offlineLoaders } from './listLoaders'

test('a refresh that loses the connection disturbs nobody', async () => {
  OfflineStore.setConnection('offline')
  await Promise.all(offlineLoaders.map((load) => load()))
  expect(MessageService.getUnobservedMessages()).toEqual([])
})
