import type { ApolloCache, DocumentNode, TypedDocumentNode } from '@apollo/client'
import { cacheId } from '../cacheId'
import { documentOperationName } from '../documentOperation'
import * as documents from '../documents'
import { CachedList, type ListRecord, type ListRules } from './CachedList'

type Text = string | null | undefined
const { compare } = new Intl.Collator(undefined, { sensitivity: 'accent' })
const byText = (a: Text, b: Text) => compare(a ?? '', b ?? '')
const byNumber = (a: number | null, b: number | null) => (a ?? 0) - (b ?? 0)

interface Sorted {
  sortOrder: number | null
  name: string
}
const bySortOrder = (a: Sorted, b: Sorted) => byNumber(a.sortOrder, b.sortOrder) || byText(a.name, b.name)

const isIn = (ids: readonly string[]) => {
  const wanted = new Set(ids)
  return ({ id }: ListRecord) => wanted.has(id)
}
const isNotIn = (ids: readonly string[]) => {
  const isUnwanted = isIn(ids)
  return (item: ListRecord) => !isUnwanted(item)
}

const isOfProject = (projectId: string) => (activity: documents.ActivityEntityFragment) =>
  !!activity.projects?.some(({ id }) => id === projectId)

const searchOfInput = ({ input }: Record<string, unknown>): unknown => Object(input).search

/** A role that names its assets is worked with these only. */
function isUsedBy(roleId: number, cache: ApolloCache) {
  const role = cache.readFragment({
    id: cacheId('WorkerRole', roleId),
    fragment: documents.fragments.workerRoleEntity as TypedDocumentNode<documents.WorkerRoleEntityFragment>,
    fragmentName: 'workerRoleEntity',
  })
  const assets = role?.assets?.edges.map(({ node }) => node.id)
  return assets?.length ? isIn(assets) : undefined
}

/** The lists differ in their records; whoever has them in a row needs no more than the ids. */
const list = <Item extends ListRecord>(rules: ListRules<Item>) =>
  new CachedList(rules as unknown as ListRules<ListRecord>)

export const cachedListQueries: readonly CachedList[] = [
  list<documents.ActivityEntityFragment>({
    query: documents.getActivities,
    field: 'activities',
    typeName: 'Activity',
    cacheQuery: documents.activityCache,
    syncQuery: documents.activityChanges,
    texts: ({ name }) => [name],
    isPhrase: true,
    filters: {
      projectId: isOfProject,
      excludeProjectId: (id: string) => (activity: documents.ActivityEntityFragment) =>
        !isOfProject(id)(activity),
      activityIds: isIn,
      excludeActivityIds: isNotIn,
    },
    compare: bySortOrder,
  }),
  list<documents.WorkerRoleEntityFragment>({
    query: documents.getWorkerRoles,
    field: 'workerRoles',
    typeName: 'WorkerRole',
    cacheQuery: documents.workerRoleCache,
    syncQuery: documents.workerRoleChanges,
    texts: ({ name }) => [name],
    isPhrase: true,
    searchOf: searchOfInput,
    // By character codes, not in the language's order.
    compare(a, b) {
      const [one, other] = [(a.name ?? '').toLowerCase(), (b.name ?? '').toLowerCase()]
      return one === other ? 0 : one < other ? -1 : 1
    },
  }),
  list<documents.SiteEntityFragment>({
    query: documents.getSites,
    field: 'sites',
    typeName: 'Site',
    cacheQuery: documents.siteCache,
    syncQuery: documents.siteChanges,
    // Each word may stand in another one of the three.
    texts: ({ location, project, client }) => [[location, project?.name, client?.name].join('\n')],
    searchOf: searchOfInput,
    compare: (a, b) =>
      byText(a.client?.name, b.client?.name) ||
      byNumber(b.client?.clientId ?? null, a.client?.clientId ?? null) ||
      byText(a.project?.name, b.project?.name),
  }),
  list<documents.AssetEntityFragment>({
    query: documents.getAssets,
    field: 'assets',
    typeName: 'Asset',
    cacheQuery: documents.assetCache,
    syncQuery: documents.assetChanges,
    texts: ({ name, description, registrationNumber, make, model }) => [
      name,
      description,
      registrationNumber,
      make,
      model,
    ],
    filters: { roleId: isUsedBy, assetGlobalIds: isIn, excludeAssetGlobalIds: isNotIn },
    compare: (a, b) => byText(a.name, b.name),
  }),
  list<documents.AllowanceEntityFragment>({
    query: documents.getAllowances,
    field: 'allowances',
    typeName: 'Allowance',
    cacheQuery: documents.allowanceCache,
    syncQuery: documents.allowanceChanges,
    texts: ({ name }) => [name],
    compare: bySortOrder,
  }),
  list<documents.FormEntityFragment>({
    query: documents.getForms,
    field: 'forms',
    typeName: 'Form',
    cacheQuery: documents.formCache,
    syncQuery: documents.formChanges,
    texts: ({ title }) => [title],
    filters: { formIds: isIn, excludeFormIds: isNotIn },
    compare: (a, b) => byText(a.title, b.title),
    isAlwaysSorted: true,
  }),
]

/** The list that answers a screen's query. */
export const findCachedListQuery = (document: DocumentNode): CachedList | undefined => {
  const name = documentOperationName(document)
  return cachedListQueries.find((list) => list.operationName === name)
}
