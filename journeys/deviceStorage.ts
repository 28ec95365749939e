/*
 * Reads and writes the app's key-value storage from within the page, straight through IndexedDB.
 * Both writers share `write` and differ only in whether it empties the store first. Databases
 * belong to an origin, so the page has to be on the app's before a call.
 */
import type { Page } from '@playwright/test'

/** Writes into the app's storage, beside what lies there. */
export const keep = (page: Page, items: Record<string, unknown>) => write(page, items, false)

/** Replaces all that the app's storage holds. */
export const keepOnly = (page: Page, items: Record<string, unknown>) => write(page, items, true)

function write(page: Page, items: Record<string, unknown>, isAll: boolean) {
  return page.evaluate(
    async ({ entries, isAll }) => {
      const request = indexedDB.open('keyval-store')
      // Runs only if the database does not exist yet; without the store, the transaction below
      // would throw.
      request.onupgradeneeded = () => request.result.createObjectStore('keyval')
      await new Promise((resolve, reject) => {
        request.onsuccess = resolve
        request.onerror = reject
      })
      const transaction = request.result.transaction('keyval', 'readwrite')
      const store = transaction.objectStore('keyval')
      // Clearing and writing share one transaction and run in this order, so the new entries
      // survive.
      if (isAll) store.clear()
      for (const [key, value] of entries) store.put(value, key)
      // `put` only queues a write. Waiting for the commit lets a caller reload at once.
      await new Promise((resolve) => (transaction.oncomplete = resolve))
      request.result.close()
    },
    { entries: Object.entries(items), isAll },
  )
}

/** Everything in the app's storage, by key. */
export const stored = (page: Page): Promise<Record<string, unknown>> =>
  page.evaluate(async () => {
    const request = indexedDB.open('keyval-store')
    await new Promise((resolve) => (request.onsuccess = resolve))
    const store = request.result.transaction('keyval').objectStore('keyval')
    // Both lists come in key order from one transaction, so equal places belong together. The
    // second request finishes last, hence the single wait.
    const [keys, values] = [store.getAllKeys(), store.getAll()]
    await new Promise((resolve) => (values.onsuccess = resolve))
    request.result.close()
    return Object.fromEntries(keys.result.map((key, place) => [String(key), values.result[place]]))
  })
