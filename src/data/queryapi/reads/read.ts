import { queryText, type Question } from '../askRows'
import type { EntityId, EntityName, EntityRow } from '../stores/entityTypes'
import type { PagedName } from '../stores/PagedStore'
import { CreateFetch, type ListFetchOptions } from '../fetching/CreateFetch'
import type { ListQueryParams } from '../fetching/ListQueryParams'
import { FetchById, readRecordAnew, type RecordFetchOptions } from '../fetching/recordFetches'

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

/**
 * Makes the function that reads one record of the query API by its id, into `DataStore`. Its `anew` gives the record as the
 * server has it now, and fails when that can't be had: for whoever compares before they write.
 */
export function recordRead<Name extends EntityName>({ store, transform, ...options }: RecordRead<Name>) {
  type Row = EntityRow<Name>
  type Wanted = Pick<RecordFetchOptions, 'isQuiet' | 'isNewest'>
  const read = (id?: EntityId | null, manner?: Wanted): Promise<Row | null> =>
    FetchById({ ...options, ...manner }, store, id, transform)
  const anew = async (id: EntityId): Promise<Row | undefined> => {
    const row = await readRecordAnew<Name>(options, id)
    return row && transform ? transform(row) : row
  }
  return Object.assign(read, { anew })
}
