import type { NormalizedCacheObject } from '@apollo/client'
import { storageService } from '#/offline/storageService'

type SnapshotKey = 'graph_cache' | 'graph_cache_lists'

/** One long text is written and read several times faster than tens of thousands of records. */
export const writeSnapshot = (key: SnapshotKey, snapshot: NormalizedCacheObject): Promise<void> =>
  storageService.setItem(key, JSON.stringify(snapshot))

/** Records of the cache as they were stored; none when there are none, or when they can't be read. */
export async function readSnapshot(key: SnapshotKey): Promise<NormalizedCacheObject> {
  try {
    return (await storageService.getItem(key, {})) as NormalizedCacheObject
  } catch (error) {
    console.error(`[gt]: Unable to read ${key}:`, error)
    return {}
  }
}
