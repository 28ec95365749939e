import { queryText, type Question } from '../askRows'
import type { EntityId, EntityName, EntityRow } from '../stores/entityTypes'
import type { PagedName } from '../stores/PagedStore'
import { CreateFetch, type ListFetchOptions } from '../fetching/CreateFetch'
import type { ListQueryParams } from '../fetching/ListQueryParams'
import { FetchById, type RecordFetchOptions } from '../fetching/recordFetches'

interface ListRead<Params, Name extends PagedName>
  extends Question, Omit<ListFetchOptions<EntityRow<Name>>, 'selects' | 'transform'> {
  store: Name
  variables: (params: Params) => ListQueryParams
  transform?: (rows: EntityRow<Name>[], params: Params) => EntityRow<Name>[]
  /** Under what the page is kept, when not under the caller's parameters. */
  key?: (params: Params) => object
}

/** How one caller wants it. */
type Manner = Pick<ListFetchOptions<unknown>, 'isQuiet'>
type Given<Params> = object extends Params
  ? [params?: Params, manner?: Manner]
  : [params: Params, manner?: Manner]

/** Makes the function that reads one list of the query API. Its page lies in `PagedStore` under its parameters. */
export function listRead<Params extends object, Name extends PagedName>(read: ListRead<Params, Name>) {
  const { store, alias = read.field, variables, transform, key = (params: Params) => params } = read
  return (...[params = {} as Params, manner]: Given<Params>): Promise<EntityRow<Name>[] | null> =>
    CreateFetch(alias, store, variables(params), queryText(read), key(params), {
      ...read,
      ...manner,
      transform: transform && ((rows) => transform(rows, params)),
    })
}

interface RecordRead<Name extends EntityName> extends RecordFetchOptions {
  store: Name
  transform?: (record: EntityRow<Name>) => EntityRow<Name>
}

/** Makes the function that reads one record of the query API by its id, into `DataStore`. */
export function recordRead<Name extends EntityName>({ store, transform, ...options }: RecordRead<Name>) {
  type Wanted = Pick<RecordFetchOptions, 'isQuiet' | 'isNewest'>
  return (id?: EntityId | null, manner?: Wanted): Promise<EntityRow<Name> | null> =>
    FetchById({ ...options, ...manner }, store, id, transform)
}
