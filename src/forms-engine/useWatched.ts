import type { Map as PersistentMap } from 'immutable'
import { useCallback, useSyncExternalStore } from 'react'
import type { FieldPath } from './FieldDefinition'
import type { FieldId } from './FieldMetadata'
import type { WatchedTree } from './WatchedTree'

/** One part of a form's answers or messages. The path must stay the same object from one render to the next. */
export function useWatched(tree: WatchedTree<PersistentMap<FieldId, unknown>>, path: FieldPath): unknown {
  const watch = useCallback((listener: () => void) => tree.watch(path, listener), [tree, path])
  return useSyncExternalStore(watch, () => tree.read(path))
}
