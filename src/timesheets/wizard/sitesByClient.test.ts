import { expect, it } from 'vitest'
import type { SiteEntityFragment } from '#/data/dashboard/documents'
import { sitesByClient } from './sitesByClient'

const site = (id: string, clientId: number, project?: string) =>
  ({ id, client: { clientId }, project: project ? { name: project } : null }) as SiteEntityFragment

it('offers the projects of each client, and a client without any once', () => {
  const sites = [site('a', 1, 'Bridge'), site('b', 1), site('c', 1, 'Wharf'), site('d', 2), site('e', 2)]
  const offered = sitesByClient(sites).map((group) => group.sites.map(({ id }) => id).join())
  expect(offered).toEqual(['a,c', 'd'])
  expect(sitesByClient([{ ...site('f', 3), client: null }])).toMatchObject([{ sites: [{ id: 'f' }] }])
})
