import type { SiteEntityFragment } from '#/data/dashboard/documents'

interface ClientSites {
  client: SiteEntityFragment['client']
  /** Those of its projects; of a client without any, the first one stands for the client itself. */
  sites: SiteEntityFragment[]
}

/** Sites that come in the order of their clients, each client once. */
export function sitesByClient(sites: readonly SiteEntityFragment[]): ClientSites[] {
  const groups: SiteEntityFragment[][] = []
  for (const site of sites) {
    const last = groups.at(-1)
    if (last && last[0]!.client?.clientId === site.client?.clientId) last.push(site)
    else groups.push([site])
  }
  return groups.map((group) => {
    const projects = group.filter(({ project }) => project)
    return { client: group[0]!.client, sites: projects.length > 0 ? projects : [group[0]!] }
  })
}
