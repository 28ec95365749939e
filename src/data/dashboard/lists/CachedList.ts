import type { ApolloCache, DocumentNode, TypedDocumentNode } from '@apollo/client'
import { documentOperationName } from '../documentOperation'
import { type PageArguments, pageOf } from './pageOf'

export interface ListRecord {
  id: string
}
type Variables = Record<string, unknown>
type Test<Item> = (item: Item) => boolean

export interface ListRules<Item extends ListRecord> {
  /** The query of screens that this list answers; its answer is the field `field`, a page of `typeName` records. */
  query: DocumentNode
  field: string
  typeName: string
  /** Names the whole list in the cache; read and written there, never sent. */
  cacheQuery: TypedDocumentNode<Record<string, unknown>, Record<string, never>>
  /** Asks for what changed since a time. */
  syncQuery: TypedDocumentNode<{ offlineChanges: object | null }, { modifiedAfter?: string | null }>
  /** The texts that are searched. */
  texts(item: Item): (string | null | undefined)[]
  /** One text must hold the search as a whole, instead of each of its words. */
  isPhrase?: boolean
  searchOf?(variables: Variables): unknown
  /** By variable: what a record must fulfil while the variable is given; nothing when it tells nothing. */
  filters?: Record<string, (value: never, cache: ApolloCache) => Test<Item> | undefined>
  compare(a: Item, b: Item): number
  /** Also the first, whole answer is put in order. */
  isAlwaysSorted?: boolean
}

/** What happened to a list since a time. */
export interface ListChanges<Item extends ListRecord = ListRecord> {
  update: readonly Item[]
  remove: readonly ListRecord[]
}

interface Entry<Item> {
  item: Item
  texts: string[]
}

/** A reference list that the device keeps whole, so that its pickers page and search it without a connection. */
export class CachedList<Item extends ListRecord = ListRecord> {
  /** Where the whole list stands in the cache. */
  readonly cacheField: string
  /** What was last read, with its texts ready for a search: a keystroke must not read thousands of records anew. */
  private read: { of: readonly Item[]; entries: Entry<Item>[] } | undefined

  constructor(readonly rules: ListRules<Item>) {
    this.cacheField = `cached${rules.field[0]!.toUpperCase()}${rules.field.slice(1)}`
  }

  /** The sync time of the list stands under this name. */
  get name(): string {
    return documentOperationName(this.rules.cacheQuery)
  }

  get operationName(): string {
    return documentOperationName(this.rules.query)
  }

  /** The list after a sync. */
  merge(stored: readonly Item[] | undefined, { update, remove }: ListChanges<Item>): readonly Item[] {
    if (!stored) return this.rules.isAlwaysSorted ? update.toSorted(this.rules.compare) : update
    const items = new Map(stored.map((item) => [item.id, item]))
    for (const { id } of remove) items.delete(id)
    for (const item of update) items.set(item.id, item)
    return [...items.values()].sort(this.rules.compare)
  }

  /** The answer to a screen's query. */
  answer(items: readonly Item[], variables: Variables, cache: ApolloCache): Record<string, unknown> {
    const { field, typeName } = this.rules
    const tests = this.tests(variables, cache)
    const entries = this.entries(items)
    const found = tests.length > 0 ? entries.filter((entry) => tests.every((test) => test(entry))) : entries
    const page = pageOf(found, variables as PageArguments, typeName)
    const edges = page.edges.map((edge) => ({ ...edge, node: edge.node.item }))
    return { [field]: { __typename: `${typeName}Connection`, ...page, edges } }
  }

  private tests(variables: Variables, cache: ApolloCache): Test<Entry<Item>>[] {
    const { filters = {}, isPhrase, searchOf } = this.rules
    const tests = Object.entries(filters).flatMap(([name, makeTest]) => {
      const value = variables[name]
      const test = value == null ? undefined : makeTest(value as never, cache)
      return test ? [({ item }: Entry<Item>) => test(item)] : []
    })
    const search = String((searchOf ? searchOf(variables) : variables.search) ?? '').toLowerCase()
    const words = isPhrase ? [search] : search.split(' ').filter(Boolean)
    if (search) tests.push(({ texts }) => texts.some((text) => words.every((word) => text.includes(word))))
    return tests
  }

  private entries(items: readonly Item[]): Entry<Item>[] {
    if (this.read?.of !== items) {
      const entries = items.map((item) => ({
        item,
        texts: this.rules.texts(item).flatMap((text) => text?.toLowerCase() ?? []),
      }))
      this.read = { of: items, entries }
    }
    return this.read.entries
  }
}
