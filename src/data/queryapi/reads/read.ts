import type { EntityId, EntityName, EntityRow } from '../stores/entityTypes'
import type { PagedName } from '../stores/PagedStore'
import { CreateFetch, type ListFetchOptions } from '../fetching/CreateFetch'
import type { ListQueryParams } from '../fetching/ListQueryParams'
import { FetchById, type RecordFetchOptions } from '../fetching/recordFetches'
import { graphqlString, type Fragment } from '../fragment'

type Variable = 'options' | 'exact' | 'fuzzy' | 'range'

interface ListDocument {
  /** The query's name. */
  operation: string
  /** The root field, and the name under which it answers when that is another. */
  field: string
  alias?: string
  /** The type of each variable. */
  declares: Partial<Record<Variable, string>>
  selects: Pick<Fragment<unknown>, 'name' | 'raw'> | string
}

interface ListRead<Params, Name extends PagedName>
  extends ListDocument, Omit<ListFetchOptions<EntityRow<Name>>, 'selects' | 'transform'> {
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

function listDocument({ operation, field, alias, declares, selects }: ListDocument): string {
  const declared = Object.entries(declares).map(([name, type]) => `$${name}: ${type}`)
  const passed = Object.keys(declares).map((name) => `${name}: $${name}`)
  const root = `${alias ? `${alias}: ` : ''}${field}(${passed.join(', ')})`
  const [selection, fragments] =
    typeof selects === 'string' ? [selects, ''] : [`...${selects.name}`, selects.raw]
  return graphqlString`query ${operation}(${declared.join(', ')}) { ${root} { ${selection} } } ${fragments}`
}

/** Makes the function that reads one list of the query API. Its page lies in `PagedStore` under its parameters. */
export function listRead<Params extends object, Name extends PagedName>(read: ListRead<Params, Name>) {
  const query = listDocument(read)
  const { store, alias = read.field, variables, transform, key = (params: Params) => params } = read
  return (...[params = {} as Params, manner]: Given<Params>): Promise<EntityRow<Name>[] | null> =>
    CreateFetch(alias, store, variables(params), query, key(params), {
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
  return (id?: EntityId | null, manner?: Manner): Promise<EntityRow<Name> | null> =>
    FetchById({ ...options, ...manner }, store, id, transform)
}
