import {
  ApolloClient,
  CombinedGraphQLErrors,
  HttpLink,
  InMemoryCache,
  type OperationVariables,
} from '@apollo/client'
import { LocalState } from '@apollo/client/local-state'
import type { TypedDocumentNode } from '@apollo/client'
import type { OperationDefinitionNode } from 'graphql'
import possibleTypes from '#/data/dashboard/generated/possibleTypes'
import type { Platform } from '../platform'

/** Leaves out what lives on the device. */
class NothingLocal extends LocalState {
  override execute: LocalState['execute'] = async ({ remoteResult }) => remoteResult as never
}

/** Sends documents as someone's app does, for tests: with type names, and without what lives on the device. */
export function appOf(platform: Platform, userId: number, tenantId = 'ridgeline') {
  const { region } = platform.people.tenant(tenantId)!
  return async <Data, Variables extends OperationVariables>(
    document: TypedDocumentNode<Data, Variables>,
    variables: Variables,
  ): Promise<{ data?: Data; errors?: string[] }> => {
    const client = new ApolloClient({
      link: new HttpLink({
        uri: `${platform.serviceAddress(region, 'dashboard')}/graphql`,
        headers: { Authorization: `Bearer ${await platform.tokenOf(tenantId, userId)}` },
      }),
      cache: new InMemoryCache(possibleTypes),
      localState: new NothingLocal(),
      defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
    })
    const options = { variables, fetchPolicy: 'no-cache', errorPolicy: 'all' } as const
    const { operation } = document.definitions[0] as OperationDefinitionNode
    const { data, error } =
      operation === 'query'
        ? await client.query({ query: document, ...options } as never)
        : await client.mutate({ mutation: document, ...options } as never)
    if (error && !CombinedGraphQLErrors.is(error)) throw error
    return { data: data as Data, errors: error?.errors.map(({ message }) => message) }
  }
}
