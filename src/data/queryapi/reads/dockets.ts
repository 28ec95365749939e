/*
 * Builds the reads for digital dockets and their templates, each as a declaration handed to
 * `recordRead` or `listRead`, which gives back the function that callers use. In a list,
 * `variables` turns the caller's parameters into exact, fuzzy and range conditions plus options.
 * Dockets get `withModifiedTime` as their transform, one by one or row by row; templates go
 * without.
 */
import type { EntityId } from '../stores/entityTypes'
import { allRowsLimit, descending, given, queryApiPageSize } from '../fetching/ListQueryParams'
import { digitalDocketFragment, digitalDocketTemplateFragment } from '../records'
import { listRead, recordRead } from './read'
import { withModifiedTime, type DateBounds } from './withModifiedTime'

export const getDigitalDocket = recordRead({
  alias: 'DigitalDockets',
  fragment: digitalDocketFragment,
  store: 'digitalDockets',
  transform: withModifiedTime,
})

export const getDigitalDocketTemplate = recordRead({
  alias: 'DigitalDocketTemplates',
  fragment: digitalDocketTemplateFragment,
  store: 'digitalDocketTemplates',
  isSteady: true,
})

export interface DigitalDocketListParams {
  digital_docket_title?: string
  client?: { id: EntityId } | null
  project?: { id: EntityId } | null
  orderId?: EntityId
  ids?: EntityId[]
  docketTemplateId?: EntityId
  dateRange?: DateBounds
  /** With one more row than fits it when there is another. */
  page?: number
}

export const getDigitalDocketList = listRead({
  operation: 'getDigitalDocketList',
  field: 'DigitalDockets',
  declares: {
    options: 'DigitalDocket_Options',
    fuzzy: 'DigitalDocket_Fuzzy',
    exact: 'DigitalDocket_Exact',
    range: 'DigitalDocket_Range',
  },
  selects: digitalDocketFragment,
  store: 'digitalDockets',
  // A project counts only together with a client: with `client: null` and project 501, `client &&
  // project?.id` gives null, not 501. The test on `page` is against undefined, so page 0 is a page
  // too; without one, neither a limit nor the extra row is asked for.
  variables: ({ client, project, dateRange, page, ...params }: DigitalDocketListParams) => ({
    options: {
      order_by: descending('created_time'),
      ...(page !== undefined && { page, limit: queryApiPageSize, extra: true }),
    },
    exact: given({
      client_id: client?.id,
      project_id: client && project?.id,
      order_id: params.orderId,
      id: params.ids,
      docket_template_id: params.docketTemplateId,
    }),
    fuzzy: given({ digital_docket_title: params.digital_docket_title }),
    range: dateRange && { created_time: { from: dateRange[0] ?? undefined, to: dateRange[1] ?? undefined } },
  }),
  transform: (rows) => rows.map(withModifiedTime),
})

export const getDigitalDocketTemplateList = listRead({
  operation: 'getDigitalDocketTemplateList',
  field: 'DigitalDocketTemplates',
  declares: {
    exact: 'DigitalDocketTemplate_Exact',
    options: 'DigitalDocketTemplate_Options',
    fuzzy: 'DigitalDocketTemplate_Fuzzy',
  },
  selects: digitalDocketTemplateFragment,
  store: 'digitalDocketTemplates',
  // This list asks for a page in any case, 0 when none is named. Ids lift the limit to
  // `allRowsLimit`, so that a long list of them isn't cut at one page.
  variables: ({ title, page, ids }: { title?: string; page?: number; ids?: EntityId[] }) => ({
    options: {
      order_by: descending('created_time'),
      extra: true,
      page: page || 0,
      limit: ids ? allRowsLimit : queryApiPageSize,
    },
    fuzzy: given({ title }),
    exact: given({ id: ids }),
  }),
})
