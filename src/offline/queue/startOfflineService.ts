import type { ConnectionState, OfflineService } from '../OfflineStore'

/** Makes and starts the queue. It restores what is stored once it hears `GRAPH_CLIENT_INITIALISED`. */
export function startOfflineService(_mode: ConnectionState): OfflineService {
  throw new Error('Not wired yet')
}
