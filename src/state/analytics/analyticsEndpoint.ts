import { askServer } from '#/device/askServer'
import { settings } from '#/util/settings'
import { queueOfflineEvent } from './offlineEventQueue'
import type { EventProperties, PageAnalytics } from './QuorvaneAnalytics'

let userId: string | undefined

async function post(record: Record<string, unknown>): Promise<void> {
  const body = JSON.stringify({ timestamp: new Date().toISOString(), userId, ...record })
  const { status } = await askServer(settings.VITE_ANALYTICS_URL!, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body,
    // The events of a day without a connection are more than a page may leave behind it.
    keepalive: !record.timestamp,
  })
  if (status >= 500) throw new Error(`The server answered with status ${status}`)
}

const ignore = () => undefined

const endpoint: PageAnalytics = {
  identify(id, traits) {
    userId = id
    post({ type: 'identify', traits }).catch(ignore)
  },
  track(name, properties, options: EventProperties = {}) {
    const { timestamp } = options
    post({ type: 'track', name, properties, ...(timestamp ? { timestamp } : {}) }).catch(() =>
      // The connection went before the app knew, or the server can't take it now.
      queueOfflineEvent({ name, payload: properties }, timestamp as string | undefined),
    )
  },
  page(name, properties) {
    post({ type: 'page', name, properties }).catch(ignore)
  },
  reset() {
    userId = undefined
  },
}

/** Takes the events where the build's settings name an address (VITE_ANALYTICS_URL); absent otherwise. */
export const analyticsEndpoint = settings.VITE_ANALYTICS_URL ? endpoint : undefined
