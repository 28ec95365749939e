import { ApiClient, type FetchOptions, type Headers, type WriteOptions } from './ApiClient'
import type { ApiResult } from './ApiResult'
import type { EndpointKey } from '../endpoints/endpoints'

export class RestClient extends ApiClient {
  constructor(endpoint: EndpointKey, useAppToken = false, region?: string) {
    super(endpoint, useAppToken, false, region)
  }

  get<Body>(url: string, shouldReportError = true): Promise<ApiResult<Body>> {
    return this.request({ method: 'GET', url, shouldReportError })
  }

  put<Body>(
    url: string,
    payload?: unknown,
    shouldReportError = true,
    fetchOptions?: FetchOptions,
  ): Promise<ApiResult<Body>> {
    return this.request({ method: 'PUT', url, payload, shouldReportError, fetchOptions })
  }

  post<Body>(
    url: string,
    payload: unknown,
    shouldReportError: boolean,
    headers: Headers | undefined,
    fetchOptions: WriteOptions,
  ): Promise<ApiResult<Body>> {
    return this.request({ method: 'POST', url, payload, shouldReportError, headers, fetchOptions })
  }

  delete<Body>(url: string, payload?: unknown, shouldReportError = true): Promise<ApiResult<Body>> {
    return this.request({ method: 'DELETE', url, payload, shouldReportError })
  }

  create = this.post
  update = this.put
}
