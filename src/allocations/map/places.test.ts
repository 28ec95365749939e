/*
 * Checks which places a project yields, in what order and with which labels, then how the box and
 * the centre follow from a map's points.
 */
import { expect, it } from 'vitest'
import { boundsCorners, centreOfPoints, mapPoints, placesOfInterest } from './places'

type Project = Parameters<typeof placesOfInterest>[0]

const gate = { id: 3, label: 'Gate', geolocation: { latitude: -33.9, longitude: 151.1 } }
/**
 * Starts from an empty project, so a case names just the fields it is about; the cast lets the
 * rest of the record be absent.
 */
const project = (more: object) =>
  ({
    address: null,
    address_geolocation: null,
    geofences: [],
    geo_markers: [],
    ...more,
  }) as unknown as Project
const at = (latitude: number) => ({ latitude, longitude: 151.3 })

// Id and label are joined into one text: '-1 1 Wharf St' is the address place -1 labelled '1 Wharf
// St'. Without an address, the label is the translated fallback.
it.each([
  { is: 'nothing', places: [] },
  { is: project({}), places: [] },
  {
    is: project({ geo_markers: [gate, { id: 4, label: 'Unplaced', geolocation: null }] }),
    places: ['3 Gate'],
  },
  { is: project({ address_geolocation: at(0), geo_markers: [gate] }), places: ['3 Gate'] },
  { is: project({ address_geolocation: at(-33.8) }), places: ['-1 Location 1 for project'] },
  {
    is: project({
      address: { full_address: '1 Wharf St' },
      address_geolocation: at(-33.8),
      geo_markers: [gate],
    }),
    places: ['-1 1 Wharf St', '3 Gate'],
  },
])('the places are $places', ({ is, places }) => {
  // The word 'nothing' stands for a null project and keeps the table readable.
  const found = placesOfInterest(is === 'nothing' ? null : (is as Project))
  expect(found.map(({ id, label }) => `${id} ${label}`)).toEqual(places)
})

it('a map shows boundary and places as a whole, and none without any', () => {
  // One point comes from the boundary and one from a place, so the corners are right only if both
  // are taken in.
  const points = mapPoints([{ boundary: [gate.geolocation] }], [{ ...gate, geolocation: at(-33.8) }])
  expect(boundsCorners(points)).toEqual([
    [-33.9, 151.1],
    [-33.8, 151.1],
    [-33.8, 151.3],
    [-33.9, 151.3],
  ])
  // Rounded, since halving sums of decimals need not give exact values.
  expect(centreOfPoints(points)!.map((part) => part?.toFixed(2))).toEqual(['-33.85', '151.20'])
  expect([boundsCorners([]), centreOfPoints([])]).toEqual([undefined, undefined])
})
