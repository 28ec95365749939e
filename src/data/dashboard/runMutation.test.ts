// @vitest-environment node
import type { DocumentNode } from '@apollo/client'
import { clear } from 'idb-keyval'
import { runInAction } from 'mobx'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../local-platform'
import type { Failure } from '../../../local-platform/failures'
import type { Repeatable } from '../clients/ApiClient'
import { openApp, type RunningApp } from '#/testing/appOnPlatform'

let platform: RunningPlatform
let app: RunningApp
beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
// The platform is reset and the default idb-keyval store emptied before the app opens, so that it
// can't start with what an earlier test left there.
beforeEach(async () => {
  platform.reset()
  await clear()
  app = await openApp(platform)
  await app.signIn()
})
afterEach(() => app.close())

/**
 * `runMutation` is imported at the call, after `beforeEach` has opened the app. The default
 * `sending` carries no key and is meant for a mutation without a registered service, which is sent
 * at once or fails.
 */
async function makeUploadUrl(sending: Repeatable = { isRepeatable: true }) {
  const { runMutation } = await import('./runMutation')
  return runMutation(app.documents.makeUploadUrl, {
    variables: { uploadType: 'leaveRequestAttachment', fileName: 'a.png', mimeType: 'image/png' },
    sending,
  })
}

it('gives what the server answers', async () => {
  const { success, data, error } = await makeUploadUrl()
  expect({ success, error }).toEqual({ success: true, error: undefined })
  expect(data?.makeFileUploadUrl?.url).toContain(platform.origin)
  const [request] = platform.arrived('makeUploadUrl')
  expect(request!.headers.authorization).toBe(`Bearer ${app.AppStore.rawToken}`)
})

// The first case has data as well, yet the error decides and its first message is given. In the
// second the only field is null, so no object is found in the data and the general "Error" text is
// returned.
it.each<[string, Failure, string | undefined]>([
  ['errors beside data', { errors: ['No room'] }, 'No room'],
  [
    'an answer without the expected field',
    { status: 200, body: { data: { makeFileUploadUrl: null } } },
    'Error',
  ],
  ['a server that fails', { status: 500 }, expect.stringContaining('500')],
  ['no answer', { noAnswer: 'lost' }, 'Request failed: No Internet Connection.'],
])('takes %s for a failure', async (_what, failure, message) => {
  platform.fail({ operation: 'makeUploadUrl', ...failure })
  const { success, error } = await makeUploadUrl()
  expect({ success, error }).toEqual({ success: false, error: message })
})

it.each(['getActivities', 'getDailyWorkerHours'] as const)(
  'lets no answer of %s into the next session',
  async (name) => {
    const options = { variables: { startAt: '2024-05-06' }, fetchPolicy: 'network-only' } as const
    // The answer is held back for 200 ms and the logout comes after about 100, so the session ends
    // while the question is still open.
    platform.fail({ path: '/graphql', delay: 200 })
    const answer = app.graphClient.query({ query: app.documents[name] as DocumentNode, ...options })
    await new Promise((resolve) => setTimeout(resolve, 100))
    runInAction(() => app.AppStore.logoutClear())
    await expect(answer).rejects.toThrow('The session has ended')
    // An empty extract shows that nothing of the old session's answer was written into the cache.
    expect(Object.keys(app.graphClient.cache.extract() as object)).toEqual([])
  },
)

it('sends nothing again in the name of who signs in while its answer is awaited', async () => {
  app.waitForAnswers()
  platform.fail({ operation: 'makeUploadUrl', delay: 200 })
  const answer = makeUploadUrl()
  // The logout has to wait until the request has arrived. Otherwise the session could end before
  // anything was sent, and the count below would prove nothing about a repeat.
  await vi.waitFor(() => expect(platform.arrived('makeUploadUrl')).toHaveLength(1))
  runInAction(() => app.AppStore.logoutClear())
  await app.signIn()
  expect(await answer).toMatchObject({ success: false })
  expect(platform.arrived('makeUploadUrl')).toHaveLength(1)
})

it('keeps a write that may wait for a connection, also one that its caller has named', async () => {
  const { registerMutationServices } = await import('./mutationServices')
  const service = { type: 'update', ownFields: [], getCacheId: () => 'Upload:1', apply: () => undefined }
  // Registration alone makes `send` treat this mutation as queued: without it, the offline check
  // would return `NOT_SENT` before the client is asked. The cast is needed because the name is not
  // one of `QueuedMutations`.
  registerMutationServices({ makeUploadUrl: service } as never)
  app.OfflineStore.setConnection('offline')
  // Success here means that the change is kept: there is no data yet, and for a queued mutation
  // `send` accepts that.
  expect(await makeUploadUrl({ isRepeatable: true, idempotencyKey: 'one' })).toMatchObject({ success: true })
  const waiting = app.service.getSnapshot().context.graphOperationServices
  // The id comes from the stub's `getCacheId`, which shows that the queue took the change through
  // the registered service.
  expect(waiting.map((change) => change.getSnapshot().context.cacheId)).toEqual(['Upload:1'])
})
