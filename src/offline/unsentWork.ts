/** Whose data the storage holds, as `session_owner` tells it. */
export const sessionOwner = (tenantId: string, userId: number | string) => `${tenantId}/${userId}`

/** Form drafts that an update took off the list because they belong on the server, until it has them. */
export const HANDED_OVER_DRAFTS = 'offline.formDraftsToSend'

/** Work of those who left the device to somebody else, by owner. */
export const LEFT_WORK = 'offline.leftWork'

/** The list of ids that the server has given to records whose change is not through yet. */
export const ADOPTIONS = 'adoptions'

/** The records of the dashboard that were last changed here, and so those of all unsent changes. */
export const RECENT_RECORDS = 'graph_cache_recent'

/** Whatever a worker has made and the server does not have yet: nothing but its owner's own logout removes it. */
export const unsentWorkKeys = [
  // Whose it is.
  'session_owner',
  'offline.queue',
  'offline.graphQueue',
  'graph_cache',
  RECENT_RECORDS,
  'forms_multisave',
  'dockets_multisave',
  'crew_timesheets_multisave',
  'allocation_timesheets',
  HANDED_OVER_DRAFTS,
  LEFT_WORK,
] as const
