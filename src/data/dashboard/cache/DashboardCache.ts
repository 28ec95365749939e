import {
  type Cache,
  type DocumentNode,
  InMemoryCache,
  type InMemoryCacheConfig,
  isReference,
  type NormalizedCacheObject,
  type Reference,
  type StoreObject,
} from '@apollo/client'
import { getFragmentQueryDocument } from '@apollo/client/utilities/internal'
import { define, isDefined } from '../documents/define'
import type { ListRecord } from '../lists/CachedList'
import { knownPart } from './known'
import { LatestAnswers } from './LatestAnswers'
import { type OwnChanges, ownChanges } from './ownChanges'
import { rawRecord } from './rawRecord'
import { versionsIn } from './serverVersions'

const versionQuery = define('query version { serverVersion }')

/**
 * The question for a fragment, always the same one. The client's own memory also keeps who has asked, and with them all
 * that was on the device before the last logout.
 */
function fragmentQuestions(): typeof getFragmentQueryDocument {
  const questions = new WeakMap<DocumentNode, Map<string | undefined, DocumentNode>>()
  return (fragment, name) => {
    const known = questions.get(fragment) ?? new Map<string | undefined, DocumentNode>()
    const question = known.get(name) ?? getFragmentQueryDocument(fragment, name)
    questions.set(fragment, known.set(name, question))
    return question
  }
}

/**
 * The dashboard's records on the device. An answer of the server never touches what the worker has changed and the
 * server can't know yet: those fields are put back in the same step, so that no screen ever sees them gone.
 */
export class DashboardCache extends InMemoryCache {
  /** Told when the app itself, not an answer, has changed something. */
  onOwnChange: () => void = () => undefined
  /** The reference lists as they were last read or written, by name. */
  readonly lists = new Map<string, readonly ListRecord[]>()
  private readonly latestAnswers = new LatestAnswers()
  private writing: OwnChanges | undefined
  private readonly alive: Cache.WatchOptions = {
    query: define('query alive { __typename }'),
    optimistic: false,
    callback: () => undefined,
  }

  constructor(config?: InMemoryCacheConfig) {
    super(config)
    Reflect.set(this, 'getFragmentDoc', fragmentQuestions())
    this.watch(this.alive)
  }

  /** Without a single watch the cache misses changes of reactive variables, and the next screen shows old values. */
  override reset(options?: Cache.ResetOptions): Promise<void> {
    this.lists.clear()
    this.latestAnswers.forget()
    const done = super.reset(options)
    this.watch(this.alive)
    return done
  }

  /**
   * Takes a snapshot for its own. The client's own way merges record by record into what is there, nothing, and takes
   * several times as long as reading the text did.
   */
  override restore(snapshot: NormalizedCacheObject): this {
    this.lists.clear()
    super.restore({})
    return this.add(snapshot)
  }

  /** Adds records that nothing has asked for yet; what is there already is younger. */
  add(snapshot: NormalizedCacheObject): this {
    const { __META } = snapshot
    delete snapshot.__META
    const store = Reflect.get(this, 'data') as { data: NormalizedCacheObject }
    for (const [id, record] of Object.entries(store.data)) snapshot[id] = { ...snapshot[id], ...record }
    store.data = snapshot
    for (const id of __META?.extraRootIds ?? []) this.retain(id)
    return this
  }

  /**
   * A list of the root with all that its records lead to, each made once. Read by the cache's rules, tens of thousands of
   * records would hold up the app for seconds, and be remembered one by one.
   */
  plainList(field: string): readonly unknown[] | undefined {
    const { data: records } = Reflect.get(this, 'data') as { data: Record<string, StoreObject | undefined> }
    const made = new Map<string, object>()
    const fill = (plain: Record<string, unknown>, stored: object) => {
      for (const [name, value] of Object.entries(stored)) plain[/^\w+/.exec(name)![0]] = toPlain(value)
      return plain
    }
    const toPlain = (value: unknown): unknown => {
      if (!value || typeof value !== 'object') return value
      if (Array.isArray(value)) return value.map(toPlain).filter((item) => item !== undefined)
      if (!isReference(value)) return fill({}, value)
      const record = records[value.__ref]
      const known = made.get(value.__ref)
      if (known || !record) return known
      const plain = {}
      made.set(value.__ref, plain)
      return fill(plain, record)
    }
    return toPlain(records.ROOT_QUERY?.[field]) as readonly unknown[] | undefined
  }

  override transformDocument(document: DocumentNode): DocumentNode {
    return isDefined(document) ? document : super.transformDocument(document)
  }

  /** What the worker's own version of a record is worth more than the server's. */
  get own(): OwnChanges {
    return this.writing ?? ownChanges(this)
  }

  override read<Answer>({ rootId, ...question }: Cache.ReadOptions<Answer>): Answer | null {
    const { result, missing } = this.diff<Answer>({ ...question, id: rootId, returnPartialData: true })
    return (
      knownPart(result, missing?.missing, !rootId || rootId === 'ROOT_QUERY' ? 'question' : 'fragment') ??
      null
    )
  }

  override write(options: Cache.WriteOptions): Reference | undefined {
    const askedAt = options.extensions?.fromServer
    if (typeof askedAt !== 'number') {
      const written = super.write(options)
      this.onOwnChange()
      return written
    }
    // The answer to a change tells what came of it, and so of a later moment than that of the question.
    const toldAt = options.dataId === 'ROOT_MUTATION' ? performance.now() : askedAt
    this.writing = ownChanges(this, askedAt)
    const kept = this.takeOwnFields(this.writing)
    try {
      return this.batch({
        update: () => {
          const written = this.takeNewest(toldAt, options.variables, () => {
            const ref = super.write(options)
            for (const [id, version] of versionsIn(options.result))
              if (!kept.has(id)) this.keepServerVersion(id, version)
            return ref
          })
          for (const [id, fields] of kept)
            super.modify({
              id,
              fields: (value, { storeFieldName }) =>
                storeFieldName in fields ? fields[storeFieldName] : value,
            })
          return written
        },
      })
    } finally {
      this.writing = undefined
    }
  }

  /** Whatever `write` puts into the store of an answer, without the fields of which a newer answer has told. */
  private takeNewest<Result>(toldAt: number, variables: object | undefined, write: () => Result): Result {
    const newestOf = this.latestAnswers.take(toldAt, variables)
    const store = Reflect.get(this, 'data') as { merge(id: string, record: StoreObject): void }
    const merge = store.merge.bind(store)
    store.merge = (id, record) => merge(id, newestOf(id, record))
    try {
      return write()
    } finally {
      Reflect.deleteProperty(store, 'merge')
    }
  }

  /** What the server has of a record, or will have from the queue, as the record here was made from it. */
  serverVersionOf(id: string): unknown {
    return rawRecord(this, id)?.serverVersion
  }

  keepServerVersion(id: string, serverVersion: unknown): void {
    const __typename = id.slice(0, id.indexOf(':'))
    super.write({ query: versionQuery, dataId: id, result: { __typename, serverVersion } })
  }

  override modify<Entity extends Record<string, unknown>>(options: Cache.ModifyOptions<Entity>): boolean {
    const isChanged = super.modify(options)
    if (isChanged) this.onOwnChange()
    return isChanged
  }

  private takeOwnFields(own: OwnChanges): Map<string, StoreObject> {
    const kept = new Map<string, StoreObject>()
    for (const [id, names] of own.fields) {
      const record = rawRecord(this, id)
      if (!record) continue
      const isOwn = ([name]: [string, unknown]) => names === 'all' || names.includes(name)
      kept.set(id, Object.fromEntries(Object.entries(record).filter(isOwn)))
    }
    return kept
  }
}
