import type { NormalizedCacheObject } from '@apollo/client'
import { storageService } from '#/offline/storageService'

/** One long text is written and read several times faster than tens of thousands of records. */
export const writeSnapshot = (key: string, snapshot: NormalizedCacheObject): Promise<void> =>
  storageService.setItem(key, JSON.stringify(snapshot))

/** Records of the cache as they were stored; none when there are none, or when they can't be read. */
export async function readSnapshot(key: string): Promise<NormalizedCacheObject> {
  try {
    const text = await storageService.getItem<string>(key)
    return text ? JSON.parse(text) : {}
  } catch (error) {
    console.error(`[gt]: ${key} is unreadable and dropped:`, error)
    await storageService.removeItem(key).catch(console.error)
    return {}
  }
}
