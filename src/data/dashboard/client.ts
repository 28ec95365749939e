import type { ApolloClient } from '@apollo/client'

/** Builds the dashboard client, hands it to `AppStore` and brings back the cache kept on the device. */
export async function createDashboardClient(): Promise<ApolloClient> {
  throw new Error('Not wired yet')
}

/** Fills the cache for work without a connection; done when the days around today are there. */
export async function prefetchOfflineData(): Promise<void> {}
