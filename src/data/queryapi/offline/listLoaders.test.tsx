/*
 * Runs the real loaders against the storage, which is emptied before each test, and counts how
 * many of them reject. The first test has no connection, so `ask` fails before any request. The
 * second replaces `personalClient.query` with one that answers, refuses or fails depending on the
 * field.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { MessageService } from '#/util/MessageService'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { personalClient } from '../../clients/GraphQLBatchClient'
import { offlineLoaders } from './listLoaders'

const loadAll = async () => {
  const loads = await Promise.allSettled(offlineLoaders.map((load) => load()))
  return loads.filter(({ status }) => status === 'rejected').length
}

beforeEach(() => storageService.clearAll())

test('a refresh that loses the connection disturbs nobody, and takes no list for loaded', async () => {
  OfflineStore.setConnection('offline')
  expect(await loadAll()).toBe(offlineLoaders.length)
  expect(MessageService.getUnobservedMessages()).toEqual([])
})

test('only what had no answer is missing: neither what was refused, nor the pages that came before one failed', async () => {
  OfflineStore.setConnection('online')
  // Eleven rows are what one request asks for, `PAGE + 1`, and enough for `recent` to go on to
  // page 1, which fails below.
  const page = Array.from({ length: 11 }, (_, id) => ({ id }))
  vi.spyOn(personalClient, 'query').mockImplementation(async (payload) => {
    const { query, variables } = payload as { query: string; variables: { page?: number } }
    const [, field] = /\{\s*(\w+)/.exec(query)!
    const failed = { success: false, body: null } as const
    if (field === 'Materials') return { ...failed, status: 500, error: [{ message: 'Not yours' }] }
    if (field === 'Activities') return { ...failed, status: 503, error: 'Busy' }
    if (field === 'FormResults' && variables.page) return { ...failed, status: 500, error: 'Broken' }
    return { success: true, status: 200, body: { [field!]: field === 'FormResults' ? page : [] } as never }
  })
  // These are Activities and FormResults. Materials ends as `Refused`, which `allowRefusal` lets
  // pass.
  expect(await loadAll()).toBe(2)
  expect(await storageService.getOfflineData('formResults')).toHaveLength(11)
  expect(await storageService.getOfflineData('forms')).toEqual([])
})
