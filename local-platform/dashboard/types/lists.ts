/*
 * Serves the lists that the app picks from: assets, sites, materials and suppliers, and what
 * changed since the app last asked. Each list is filtered by a text search and other conditions,
 * sorted where order matters, and only then cut into pages by `connection`. Sites can also be
 * measured from a given point, which adds a distance to each record.
 */
import type { SitesQueryInput } from '#/data/dashboard/documents'
import type { Activity, Asset, Coordinates, Project, Role, Site } from '../../world'
import { instant, received } from '../../world/times'
import { connection, type Page } from '../connection'
import { address, fields, type TypeSet } from '../context'
import { databaseIds } from '../ids'
import { search } from '../search'

/**
 * Assets to leave out can be named by global id, by database id or by both together.
 */
interface AssetArgs extends Page {
  search?: string
  roleId?: number
  assetGlobalIds?: string[]
  excludeAssetGlobalIds?: string[]
  excludeAssetIds?: number[]
}

/**
 * The distance is there only if the query gave a point to measure from.
 */
interface NearSite extends Site {
  distance?: { value: number; unit: string }
}

export const listTypes: TypeSet = {
  queries: {
    offlineChanges: (_, { modifiedAfter }: { modifiedAfter?: string }, { work }) => {
      const since = modifiedAfter ? instant(received(modifiedAfter, work.timeZone)) : undefined
      // Each list is a function, which `readRecord` calls only for a field that was asked for, so
      // the others cost nothing.
      return {
        activities: () => work.activities.changesSince(since),
        allowances: () => work.allowances.changesSince(since),
        assets: () => work.assets.changesSince(since),
        forms: () => work.forms.changesSince(since),
        sites: () => work.sites.changesSince(since),
        workerRoles: () => work.roles.changesSince(since),
      }
    },
    assets: (_, args: AssetArgs, { work }) => {
      const fits = search(args.search)
      // Without a role, or with one that lists no assets, this is empty and the role does not
      // narrow the result.
      const ofRole = work.roles.get(args.roleId)?.assetIds ?? []
      const wanted = args.assetGlobalIds && databaseIds(args.assetGlobalIds, 'Asset')
      // Both kinds of id end up in one list of database ids, and an asset in it is dropped even if
      // it is also wanted.
      const unwanted = [...databaseIds(args.excludeAssetGlobalIds, 'Asset'), ...(args.excludeAssetIds ?? [])]
      const assets = work.assets.where(
        ({ id, name, description }) =>
          !unwanted.includes(id) &&
          (!wanted || wanted.includes(id)) &&
          (!ofRole.length || ofRole.includes(id)) &&
          fits(`${name} ${description}`),
      )
      return connection(
        assets.sort((a, b) => a.name.localeCompare(b.name)),
        args,
      )
    },
    sites: (_, { input, ...page }: Page & { input?: SitesQueryInput }, { work }) => {
      const fits = search(input?.search)
      const { fromCoordinates: from, distanceLessThan: limit = null, orderBy } = input ?? {}
      // Filters and maps in one pass: an empty list drops the site, a list of one keeps it.
      const sites = work.sites.all().flatMap((site): NearSite[] => {
        const project = work.projects.get(site.projectId)
        const client = work.clients.need(site.clientId)
        // The words may be spread over location, project and client, so a place and a client's
        // name together find the site.
        if (!fits(`${site.location} ${project?.name ?? ''} ${client.name}`)) return []
        if (!from) return [site]
        // A site whose project has no coordinates counts as infinitely far away, so any limit
        // drops it.
        const metres = project?.coordinates ? metresBetween(from, project.coordinates) : Infinity
        // The limit itself is excluded, and the exact distance is compared: with a limit of 500,
        // 499.7 metres passes and is shown as 500.
        if (limit !== null && metres >= limit) return []
        return [{ ...site, distance: { value: Math.round(metres), unit: 'm' } }]
      })
      // The client comes before the project, which keeps the projects of one client together.
      const nameOf = ({ clientId, projectId }: NearSite) =>
        `${work.clients.need(clientId).name}\n${work.projects.get(projectId)?.name ?? ''}`
      // Sorting by distance needs a starting point; with one, every site left has a distance.
      // Otherwise names decide.
      sites.sort((a, b) =>
        orderBy && from ? a.distance!.value - b.distance!.value : nameOf(a).localeCompare(nameOf(b)),
      )
      return connection(sites, page)
    },
    materials: (_, args: Page & { search?: string }, { work }) => {
      const fits = search(args.search)
      return connection(
        work.materials.where(({ name }) => fits(name)),
        args,
      )
    },
    supplierSummaries: (_, args: Page & { search?: string }, { work }) => {
      const fits = search(args.search)
      return connection(
        work.suppliers.where(({ name }) => fits(name)),
        args,
      )
    },
  },
  types: {
    Activity: fields<Activity>({
      unitOfMeasureLabel: ({ unitOfMeasure }) => unitOfMeasure,
      projects: ({ projectIds }, _, { work }) => projectIds.map((id) => work.projects.need(id)),
    }),
    Asset: fields<Asset>({
      avatarUrl: ({ picture }, _, context) => address(context, picture),
      // Without a picture the whole image is empty, not an object without a URL.
      image: ({ picture }, _, context) => picture && { url: address(context, picture) },
      suppliers: ({ supplierIds }, _, { work }) => supplierIds.map((id) => work.suppliers.need(id)),
    }),
    WorkerRole: fields<Role>({
      requirements: ({ requires }) => requires,
      assets: ({ assetIds }, _, { work }) => connection(assetIds.map((id) => work.assets.need(id))),
    }),
    SupplierSummary: fields<{ name: string }>({ label: ({ name }) => name }),
    Site: fields<NearSite>({
      client: ({ clientId }, _, { work }) => work.clients.need(clientId),
      project: ({ projectId }, _, { work }) => work.projects.get(projectId),
    }),
    Project: fields<Project>({ supervisors: ({ supervisorIds }) => supervisorIds }),
  },
}

/**
 * The great-circle distance by the haversine formula, on a sphere with a radius of 6,371,000
 * metres. Two points on one meridian, one degree apart, are about 111,195 metres from each other.
 */
function metresBetween(a: Coordinates, b: Coordinates): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const north = radians(b.latitude - a.latitude)
  const east = radians(b.longitude - a.longitude)
  // The cosines shrink the east-west part away from the equator: at 60 degrees latitude a degree
  // of longitude is about half as long.
  const half =
    Math.sin(north / 2) ** 2 +
    Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(east / 2) ** 2
  return 2 * 6_371_000 * Math.asin(Math.sqrt(half))
}
