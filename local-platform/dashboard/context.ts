import { Refusal } from '../http'
import type { Caller } from '../caller'
import type { Mail } from '../platform'
import type { ObjectStorage } from '../storage'
import type { Work } from '../world'

/** What every resolver gets besides its record: who asks, and their tenant's work. */
export interface Context {
  caller: Caller
  work: Work
  storage: ObjectStorage
  isPlain: boolean
  send(mail: Mail): void
}

/** Answers one field of a type whose records are `Source`; fields without one are read from the record. */
export type Resolver<Source> = (source: Source, args: never, context: Context) => unknown

export type Fields<Source> = Record<string, Resolver<Source>>

export const fields = <Source>(resolvers: Fields<Source>): Fields<Source> => resolvers

/** The answers of one theme. */
export interface TypeSet {
  queries?: Fields<unknown>
  mutations?: Fields<unknown>
  /** By type, the fields that are not read from its records as they are */
  types?: Record<string, Fields<never>>
  /** Tells the type of a record where a field may hold several. */
  kinds?: Record<string, (record: never, context: Context) => string>
}

/** An address for a stored file; pictures inside the data themselves are their own address. */
export const address = ({ storage }: Context, path: string | null | undefined): string | null =>
  path ? (path.startsWith('data:') ? path : storage.address(path)) : null

/** Nobody may name a file that is not there or lies with another tenant. */
export function storedFile({ storage, caller }: Context, path: string): string {
  const isOwn = path.startsWith(`${caller.tenantId}/`) || path.startsWith('demo/')
  if (!isOwn || !storage.has(path)) throw new Refusal(400, `There is no uploaded file "${path}"`)
  return path
}
