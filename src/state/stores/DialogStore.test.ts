import { expect, test, vi } from 'vitest'
import { SessionOver } from '#/util/sessionEnd'
import { DialogStoreClass } from './DialogStore'

const titles = (store: DialogStoreClass) => store.settings?.rawTitle

test('a dialog with a Cancel button gives way, a message waits to be read', async () => {
  const store = new DialogStoreClass()
  const onCancelClick = vi.fn()
  const question = store.open({ rawTitle: 'question', hasCancel: true, onCancelClick })
  const message = store.open({ rawTitle: 'message' })
  expect(await question).toBe(false)
  expect(onCancelClick).toHaveBeenCalledOnce()

  const kept = store.open({ rawTitle: 'kept', hasCancel: true, keepOpen: true })
  expect(titles(store)).toBe('message')
  await store.confirm(store.shown!)
  expect(await message).toBe(true)

  void store.open({ rawTitle: 'last' })
  expect(titles(store)).toBe('kept')
  store.cancel(store.shown!)
  expect(await kept).toBe(false)
  expect(titles(store)).toBe('last')
})

test('a dialog opened by a running action takes the place, and the action ends as it would', async () => {
  const store = new DialogStoreClass()
  const onCancelClick = vi.fn()
  const outer = store.open({
    rawTitle: 'outer',
    hasCancel: true,
    keepOpen: true,
    onCancelClick,
    onSuccessClick: () => store.open({ rawTitle: 'inner' }),
  })
  const confirmed = store.confirm(store.shown!)
  expect([titles(store), store.isWaiting]).toEqual(['inner', false])

  await store.confirm(store.shown!)
  await confirmed
  expect(await outer).toBe(true)
  expect(onCancelClick).not.toHaveBeenCalled()
  expect(store.shown).toBeUndefined()
})

test('an error that comes while the action ends stays to be read', async () => {
  const store = new DialogStoreClass()
  const outer = store.open({ onSuccessClick: () => void store.open({ rawTitle: 'error' }) })
  await store.confirm(store.shown!)
  expect(await outer).toBe(true)
  expect(titles(store)).toBe('error')
})

test('a failed action closes its dialog and says why', async () => {
  const store = new DialogStoreClass()
  const answer = store.open({ onSuccessClick: () => Promise.reject(new Error('No room left')) })
  await store.confirm(store.shown!)
  expect(await answer).toBe(false)
  expect(store.settings).toMatchObject({ title: 'Error', rawBody: 'No room left' })
})

test('nobody is told of an action that ended with the session of somebody else', async () => {
  const store = new DialogStoreClass()
  const answer = store.open({ onSuccessClick: () => Promise.reject(new SessionOver()) })
  await store.confirm(store.shown!)
  expect([await answer, store.shown]).toEqual([false, undefined])
})
