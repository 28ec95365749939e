import { DateTime } from 'luxon'
import type { People } from '../people'
import { makeDemoWork } from './demo'
import { Work } from './Work'

export * from './types'
export { Work } from './Work'
export { addSites } from './demo/sites'

/**
 * The work of all tenants, seen and changed through both generations of the API. It is made for a tenant when someone
 * first looks at it, around the time of that look.
 */
export class World {
  private readonly tenants = new Map<string, Work>()

  constructor(
    private readonly people: People,
    /** Of all sites. Devices compare their own clock with a shift's, so a test with another zone sets it first. */
    public timeZone: string = DateTime.local().zoneName,
  ) {}

  of(tenantId: string): Work {
    const known = this.tenants.get(tenantId)
    if (known) return known
    const work = new Work(this.people, tenantId, this.timeZone)
    this.tenants.set(tenantId, work)
    makeDemoWork(work)
    return work
  }
}

/** Made anew at each start and reset. */
export const createWorld = (people: People): World => new World(people)
