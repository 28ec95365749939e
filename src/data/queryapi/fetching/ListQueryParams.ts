export interface SortKey {
  field: string
  direction: 'ascending' | 'descending'
  values?: object
}

export interface ListOptions {
  /** From 0. */
  page?: number
  limit?: number
  order_by?: readonly SortKey[] | null
  /** How the `fuzzy` texts combine; `exact` and `range` always hold. */
  where_format?: 'and' | 'or'
  /** Groups of fields of which any may hold the text. */
  matches_any?: readonly (readonly string[])[]
  /** One row more than the limit tells whether there is another page. */
  extra?: boolean
}

/** The variables of every list of the query API. */
export interface ListQueryParams {
  exact?: Readonly<Record<string, unknown>>
  /** Texts of which a field holds a part. */
  fuzzy?: Readonly<Record<string, unknown>>
  range?: Readonly<Record<string, { from?: string; to?: string }>>
  options?: ListOptions
  /** Asks for the timesheets of the crew. */
  supervisor?: boolean
}

export const queryApiPageSize = 25
/** The limit that asks for every row. */
export const allRowsLimit = -69

export const ascending = (...fields: string[]): SortKey[] =>
  fields.map((field) => ({ field, direction: 'ascending' }))
export const descending = (...fields: string[]): SortKey[] =>
  fields.map((field) => ({ field, direction: 'descending' }))

/** The fields that have a value: neither empty nor 0 nor false. Nothing when there is none. */
export function given(fields: Readonly<Record<string, unknown>>): Record<string, unknown> | undefined {
  const entries = Object.entries(fields).filter(([, value]) => !!value)
  return entries.length > 0 ? Object.fromEntries(entries) : undefined
}

export interface SearchParams {
  query?: string
  page?: number
  limit?: number
}

export const pageOf = ({ page, limit }: SearchParams) => ({
  page: page || 0,
  limit: limit || queryApiPageSize,
})

/** The page of a search that finds a text in any of the fields. */
export const searchIn = (fields: readonly string[], { query, ...page }: SearchParams, order: SortKey[]) => ({
  options: { order_by: order, extra: true, ...pageOf(page), ...(query && { matches_any: [fields] }) },
  fuzzy: query ? Object.fromEntries(fields.map((field) => [field, query])) : undefined,
})

/** Looks for a text in code or label. Callers add conditions of their own. */
export const codeLabelSearchParams = ({ search }: { search?: string | null }): ListQueryParams => ({
  fuzzy: { code: search, label: search },
  exact: {},
  options: { order_by: null, matches_any: [['code', 'label']] },
})
