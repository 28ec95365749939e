import { isAssociative, Map as PersistentMap } from 'immutable'
import type { FieldPath } from './FieldDefinition'
import type { FieldId } from './FieldMetadata'

type Listener = () => void

/** A map or a list. */
interface Branch {
  get(id: FieldId): unknown
  set(id: FieldId, part: unknown): Branch
}

/** Those who watch one place of the tree, and the watched places beneath it. */
class Watched {
  readonly listeners = new Set<Listener>()
  readonly parts = new Map<FieldId, Watched>()

  at([id, ...rest]: FieldPath): Watched {
    if (id === undefined) return this
    let part = this.parts.get(id)
    if (!part) this.parts.set(id, (part = new Watched()))
    return part.at(rest)
  }

  /** Persistent values that are the same object hold no difference: whole branches are passed by. */
  tellDifference(before: unknown, after: unknown): void {
    if (Object.is(before, after)) return
    for (const [id, part] of this.parts) part.tellDifference(partOf(before, id), partOf(after, id))
    for (const listener of this.listeners) listener()
  }
}

/** One persistent value whose every part can be watched by itself. */
export class WatchedTree<Tree extends PersistentMap<FieldId, unknown>> {
  private readonly watched = new Watched()

  constructor(private tree: Tree) {}

  get value(): Tree {
    return this.tree
  }

  read(path: FieldPath): unknown {
    return readPart(this.tree, path)
  }

  write(path: FieldPath, part: unknown): void {
    this.replace(withPart(this.tree, path, part) as Tree)
  }

  replace(tree: Tree): void {
    const before = this.tree
    this.tree = tree
    this.watched.tellDifference(before, tree)
  }

  watch(path: FieldPath, listener: Listener): () => void {
    const { listeners } = this.watched.at(path)
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
}

export const readPart = (tree: unknown, path: FieldPath): unknown => path.reduce<unknown>(partOf, tree)

/** What was never answered on the way there becomes a map. */
export function withPart(tree: unknown, [id, ...rest]: FieldPath, part: unknown): unknown {
  if (id === undefined) return part
  const branch: Branch = isBranch(tree) ? tree : PersistentMap<FieldId, unknown>()
  return branch.set(id, withPart(branch.get(id), rest, part))
}

const isBranch = (tree: unknown): tree is Branch => isAssociative(tree)

function partOf(tree: unknown, id: FieldId): unknown {
  return isBranch(tree) ? tree.get(id) : undefined
}
