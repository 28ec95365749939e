import { onceLoaded } from '../onceLoaded'

export const PullToRefresh = onceLoaded(async () => (await import('./Refresher')).Refresher)
