/*
 * Gets the choices of a form's fields from a GraphQL server through an Apollo client of its own.
 * `get` finds the `List` for the field's type, which supplies the query, its variables and, where
 * needed, the mapping to options. `ask` sends it and lets the host's `onError` step in when that
 * fails. The client is bound to one endpoint and token; when either changes it is replaced, and
 * its cached answers go with it.
 */
import {
  ApolloClient,
  ApolloLink,
  gql,
  HttpLink,
  InMemoryCache,
  type TypedDocumentNode,
} from '@apollo/client'
import { SetContextLink } from '@apollo/client/link/context'
import type { EntityId } from '../stores/entityTypes'
import type { ChoiceRequest } from './AutocompleteFetch'
import { toNumber } from './dropahead'
import type { Option } from './Option'
import { contactLabel } from './searchContacts'

interface Row {
  label: string
  value: EntityId
  description?: string
  email?: string | null
  type?: string | null
}

interface Answer {
  data?: { Autocomplete: Row[] }
}

export interface GraphQLDataManagerProps {
  /** The address of a GraphQL server, and the token that it knows the user by. */
  endpoint: string
  token: string
  /** Told of a failed search. A promise takes its place, such as that of `retry` with a new token. */
  onError?: (error: unknown, retry: (props?: Partial<GraphQLDataManagerProps>) => Promise<Answer>) => unknown
}

/**
 * One way of searching. The query has to answer under `Autocomplete`, by an alias if the root
 * field has another name, because `get` reads nothing else. Without `toOption` the rows are handed
 * out as they come, so the query must then select `label` and `value` itself.
 */
interface List {
  query: TypedDocumentNode<{ Autocomplete: Row[] }>
  variables: (request: ChoiceRequest) => Record<string, unknown>
  toOption?: (row: Row, request: ChoiceRequest) => Option
}

const contacts: List = {
  query: gql`
    query AutocompleteContacts(
      $query: String
      $project_id: [Int]
      $client_id: [Int]
      $supplier_id: [Int]
      $has_email: Boolean
    ) {
      Autocomplete: AutocompleteContacts(
        query: $query
        project_id: $project_id
        client_id: $client_id
        supplier_id: $supplier_id
        has_email: $has_email
      ) {
        label
        value
        email
        type
      }
    }
  `,
  variables: ({ query, hasEmail = true, fieldData }) => {
    // These variables are lists of numbers: a chosen `'301'` is sent as `[301]`, and a record that
    // is not chosen as null.
    const only = (id: EntityId | null | undefined) => (id ? [toNumber(id)] : null)
    return {
      query,
      has_email: hasEmail,
      client_id: only(fieldData?.client),
      project_id: only(fieldData?.project),
      supplier_id: only(fieldData?.supplier),
    }
  },
  // A contact without an address gets the value null unless the field asks for ids.
  toOption: ({ label, value, email = null, type = '' }, { valueType }) => ({
    label: contactLabel({ label, email, type }),
    value: valueType === 'id' ? value : email,
  }),
}

const assetAttachments: List = {
  query: gql`
    query GetAssetAttachments($exact: AssetAttachment_Exact, $fuzzy: AssetAttachment_Fuzzy) {
      Autocomplete: AssetAttachments(exact: $exact, fuzzy: $fuzzy) {
        value: id
        label: name
        description
      }
    }
  `,
  variables: ({ tags, query }) => ({ exact: { tags_id: tags }, fuzzy: { name: query } }),
}

const forms: List = {
  query: gql`
    query AutoCompleteForms($fuzzy: Form_Fuzzy) {
      Autocomplete: Forms(fuzzy: $fuzzy) {
        value: id
        label: title
      }
    }
  `,
  variables: ({ query }) => ({ fuzzy: { title: query } }),
}

const records: List = {
  query: gql`
    query Autocomplete(
      $type: AutocompleteType!
      $query: String
      $tags: [Int!]
      $client: Int
      $project: Int
      $task: Int
    ) {
      Autocomplete(
        type: $type
        query: $query
        tags: $tags
        client_id: $client
        project_id: $project
        task_id: $task
      ) {
        label
        value
      }
    }
  `,
  // Records that are not chosen become undefined and so drop out of the JSON that is sent.
  variables: ({ type, query, tags, fieldData }) => ({
    type: ['worker', 'supervisor'].includes(type) ? 'user' : type,
    query,
    tags,
    client: toNumber(fieldData?.client),
    project: toNumber(fieldData?.project),
    task: toNumber(fieldData?.task),
  }),
}

const recordTypes = ['worker', 'supervisor', 'user', 'client', 'project', 'asset', 'supplier', 'task']
const lists: Record<string, List> = {
  contact: contacts,
  assetAttachment: assetAttachments,
  form: forms,
  ...Object.fromEntries(recordTypes.map((type) => [type, records])),
}

/** For hosts of the forms engine: choices from a GraphQL server of theirs. The app takes `AutocompleteFetch`. */
export class GraphQLDataManager {
  private client: ApolloClient
  private readonly typeHasData = new Map<string, boolean>()

  constructor(private props: GraphQLDataManagerProps) {
    this.client = createClient(props)
  }

  /**
   * Compares before it stores, since `this.props` still holds the old values at that point. The
   * new props replace the old ones whole, so an `onError` that is not passed again is gone. What
   * is known in `typeHasData` stays.
   */
  setProps(props: GraphQLDataManagerProps): void {
    const { endpoint, token } = this.props
    if (props.endpoint !== endpoint || props.token !== token) this.client = createClient(props)
    this.props = props
  }

  async get(request: ChoiceRequest): Promise<Option[]> {
    const { type, query, fieldData } = request
    const list = lists[type]
    if (!list) {
      console.error(`QueryParam type ${type} is not supported`)
      return []
    }
    // Contacts are only those of a chosen record.
    if (list === contacts && !fieldData?.client && !fieldData?.project && !fieldData?.supplier) return []
    const { data } = await this.ask(list, request)
    const rows = data?.Autocomplete ?? []
    // Reached only after a successful answer, so a failed search never marks a type as empty.
    if (query === '') this.typeHasData.set(type, rows.length > 0)
    return rows.map((row) => (list.toOption ? list.toOption(row, request) : row))
  }

  /** True until a search without a text has found nothing. */
  hasData(type: string): boolean {
    return this.typeHasData.get(type) ?? true
  }

  private async ask({ query, variables }: List, request: ChoiceRequest): Promise<Answer> {
    // Looks up `this.client` at each call, so a retry after `setProps` goes through the new client
    // and carries the new token.
    const send = () => this.client.query({ query, variables: variables(request) })
    try {
      return await send()
    } catch (error) {
      const instead = this.props.onError?.(error, (props) => {
        // Laid over the current props, so `retry({ token: 'second' })` keeps the endpoint and the
        // `onError`.
        if (props) this.setProps({ ...this.props, ...props })
        return send()
      })
      // Anything but a promise, also no return value at all, lets the original error through. A
      // retry runs outside the `try`, so if it fails too the caller gets that error and `onError`
      // is not called a second time.
      if (instead instanceof Promise) return instead
      throw error
    }
  }
}

/**
 * The token is fixed when the client is made, but the cookie is read for each request, so a
 * changed one is picked up without a new client. `HttpLink` ends the chain and has to come last,
 * after the headers are set.
 */
const createClient = ({ endpoint, token }: GraphQLDataManagerProps) =>
  new ApolloClient({
    cache: new InMemoryCache(),
    defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
    link: ApolloLink.from([
      new SetContextLink(({ headers }) => ({
        headers: { ...headers, Authorization: `Bearer ${token}`, 'X-CSRFToken': cookie('csrftoken') },
      })),
      new HttpLink({ uri: endpoint }),
    ]),
  })

/**
 * The `=` in the comparison keeps a longer name with the same beginning from matching.
 * `csrftoken=abc%3D` gives `abc=`, and a missing cookie gives an empty text.
 */
function cookie(name: string): string {
  const found = document.cookie.split('; ').find((entry) => entry.startsWith(`${name}=`))
  return decodeURIComponent(found?.slice(name.length + 1) ?? '')
}
