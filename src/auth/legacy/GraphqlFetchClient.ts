import type { TypedDocumentNode } from '@apollo/client'
import { print } from 'graphql'
import { ApiClient } from '#/data/clients/ApiClient'
import { failed, type ApiResult } from '#/data/clients/ApiResult'
import { reportApiError } from '#/data/clients/reportApiError'

interface GraphQLAnswer<Data> {
  data?: Data | null
  errors?: { message?: string }[]
}

/** Asks the dashboard API before anyone is signed in. */
export class GraphqlFetchClient extends ApiClient {
  constructor(region: string) {
    super('dashboard', false, false, region)
  }

  async query<Data, Variables>(
    document: TypedDocumentNode<Data, Variables>,
    variables: Variables,
  ): Promise<ApiResult<Data>> {
    const payload = { query: print(document), variables }
    const result = await this.request<GraphQLAnswer<Data>>({ method: 'POST', url: '/graphql', payload })
    if (!result.success) return result
    const { data, errors } = result.body ?? {}
    if (data && !errors) return { ...result, body: data }
    const error = new Error(errors?.[0]?.message ?? 'Graphql client received false data')
    void reportApiError({ error, message: result.body })
    return failed(500, result.body)
  }
}
