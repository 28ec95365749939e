/*
 * Turns the clients of the tenant's region into client, project and site records, and returns the
 * projects in the order of the table, on which the order maker relies. Points around a project are
 * worked out as small offsets from its one known position. A second entry point adds sites in
 * bulk, based on a project that is already there.
 */
import type { Coordinates, Project, Site } from '../types'
import type { Work } from '../Work'
import { places } from './places'

/**
 * Offsets are in degrees, and negative ones go south or west. Rounding to six decimals removes
 * floating-point noise.
 */
export const near = ({ latitude, longitude }: Coordinates, north: number, east: number): Coordinates => ({
  latitude: Number((latitude + north).toFixed(6)),
  longitude: Number((longitude + east).toFixed(6)),
})

/** Clients with their projects, and a site for each. */
export function makeSites(work: Work, supervisorIds: number[]): Project[] {
  const region = work.people.tenant(work.tenantId)!.region
  return places[region].flatMap(({ name, projects }) => {
    const clientId = work.clients.add({ name, isActive: true }).id
    // `i` starts again for each client, so each client's first project gets the supervisors.
    return projects.map(({ name, address, at: [latitude, longitude] }, i) => {
      const gate = { latitude, longitude }
      // North-west, north-east, south-east; the south-west corner is appended below. Keeping this
      // order walks round the square, while another could make its sides cross.
      const corners = [near(gate, 0.002, -0.002), near(gate, 0.002, 0.002), near(gate, -0.002, 0.002)]
      const project = work.projects.add({
        clientId,
        name,
        address,
        coordinates: gate,
        placesOfInterest: [
          { id: work.newId(), label: 'Site office', coordinates: near(gate, 0.0008, 0.0005) },
          { id: work.newId(), label: 'Muster point', coordinates: near(gate, -0.0006, 0.0011) },
        ],
        geofences: [{ id: work.newId(), boundary: [...corners, near(gate, -0.002, -0.002)] }],
        supervisorIds: i === 0 ? supervisorIds : [],
        documents: ['Traffic management plan', 'Safe work method statement'].map((label) => ({
          id: work.newId(),
          label,
          file: `demo/projects/${label.toLowerCase().replaceAll(' ', '-')}.pdf`,
        })),
      })
      addSite(work, project)
      return project
    })
  })
}

const addSite = (work: Work, { id, clientId, name, address }: Project): Site =>
  work.sites.add({ clientId, projectId: id, name, location: address })

/** Many more sites, for pickers and caches that must stay quick. */
export function addSites(work: Work, count: number) {
  // At least one client and one project must exist already.
  const clients = work.clients.all()
  const first = work.projects.all()[0]
  for (let i = 1; i <= count; i++) {
    // Lays the lots out as a grid, 200 to a column and 0.005 degrees apart: lot 1 lies 0.495 south
    // of the first project, lot 199 as far north, and lot 200 starts the next column to the east.
    const project = work.projects.add({
      ...first,
      clientId: clients[i % clients.length].id,
      name: `Service Lot ${i}`,
      address: `${i} Survey Road`,
      coordinates: near(first.coordinates!, ((i % 200) - 100) / 200, Math.floor(i / 200) / 200),
      placesOfInterest: [],
      geofences: [],
      supervisorIds: [],
      documents: [],
    })
    addSite(work, project)
  }
}
