import type { People } from '../people'

/** The work of all tenants, seen and changed through both generations of the API. */
export interface World {
  people: People
}

/** Made anew at each start and reset, relative to now. */
export function createWorld(people: People): World {
  return { people }
}
