import { makeAutoObservable, observableShallow } from 'mobx'
import type { AutocompleteRow } from '../records'
import { defaultCacheFreshness, type EntityId } from './entityTypes'

/** The answers to the searches of choice fields, by the type of what is chosen. */
export class AutocompleteCache {
  pages = new Map<string, readonly string[]>()
  items = new Map<string, AutocompleteRow>()
  fetching = new Set<string>()
  private readonly fetchedAt = new Map<string, number>()

  constructor() {
    makeAutoObservable<this, 'fetchedAt'>(
      this,
      {
        pages: observableShallow,
        items: observableShallow,
        fetchedAt: false,
        getItem: false,
        getData: false,
        isFetching: false,
      },
      { autoBind: true },
    )
  }

  /** Forgets a page that has grown old. */
  hasData(type: string, pagedKey: unknown): boolean {
    const key = pageKey(type, pagedKey)
    const isOld = Date.now() - (this.fetchedAt.get(type) ?? Infinity) >= defaultCacheFreshness
    if (isOld) this.pages.delete(key)
    return this.pages.has(key)
  }

  getItem(type: string, value: EntityId | null | undefined): AutocompleteRow | undefined {
    return value ? this.items.get(itemKey(type, value)) : undefined
  }

  getData(type: string, pagedKey: unknown): AutocompleteRow[] {
    const values = this.pages.get(pageKey(type, pagedKey)) ?? []
    return values.flatMap((value) => this.getItem(type, value) ?? [])
  }

  /** What is known of each choice, whoever has told it. */
  setItems(type: string, items: readonly AutocompleteRow[]): void {
    for (const item of items) this.items.set(itemKey(type, item.value), item)
  }

  /** The server's answer. */
  setData(type: string, items: readonly AutocompleteRow[], pagedKey: unknown): void {
    this.fetchedAt.set(type, Date.now())
    this.setItems(type, items)
    this.pages.set(
      pageKey(type, pagedKey),
      items.map(({ value }) => String(value)),
    )
  }

  isFetching(type: string): boolean {
    return this.fetching.has(type)
  }

  setIsFetching(type: string, isFetching: boolean): void {
    if (isFetching) this.fetching.add(type)
    else this.fetching.delete(type)
  }

  flushCache(): void {
    this.items.clear()
    this.pages.clear()
  }
}

const pageKey = (type: string, pagedKey: unknown) => JSON.stringify({ type, pagedKey })
const itemKey = (type: string, value: EntityId) => `${type}:${value}`
