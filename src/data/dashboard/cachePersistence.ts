import type { ApolloCache, ApolloClient, DocumentNode, WatchQueryFetchPolicy } from '@apollo/client'

/** Brings the stored cache back; called before anything is queried. */
export async function loadDashboardCache(_client: ApolloClient): Promise<void> {}

export async function saveDashboardCache(_cache: ApolloCache): Promise<void> {}

/** Forgets the cache in memory and on the device. The screens must be gone before. */
export async function resetDashboardCache(_client: ApolloClient): Promise<void> {}

/** How the daily log asks: from the device when offline, from the server when the last answer is old. */
export function getFetchPolicy(
  _document: DocumentNode,
): Extract<WatchQueryFetchPolicy, 'cache-only' | 'network-only' | 'cache-first'> {
  throw new Error('Not wired yet')
}
