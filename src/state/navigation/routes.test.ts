/*
 * Checks the route table together with the functions that read it. Values go through resolveRoute
 * into a path and come back through matchRoute or matchPattern, so building and matching are held
 * to each other. Fixed paths then cover what a round trip cannot show: loose spelling, refused
 * paths, missing values and redaction.
 */
import { describe, expect, test } from 'vitest'
import { matchPattern } from './matchPattern'
import { matchRoute } from './matchRoute'
import { redactPath } from './redactPath'
import { resolveRoute, type RouteValues } from './resolveRoute'
import { routeDefinitions, type RoutePattern } from './routes'

test('every route is reached by its own path, whatever stands before it in the table', () => {
  for (const { path, params } of Object.values(routeDefinitions)) {
    // Numbered values, value0 and value1, would reveal two parameters that swapped places.
    const values = Object.fromEntries(Object.keys(params).map((name, index) => [name, `value${index}`]))
    expect(matchRoute(resolveRoute(path, values))).toMatchObject({ path, params: values })
  }
})

describe('a path finds', () => {
  // Upper case, a closing slash and a lone "%", which is no valid encoding, are all accepted.
  test.each<[path: string, pattern: RoutePattern, params: Record<string, string>]>([
    ['/siteDiary/5/note/add', '/siteDiary/:id/note/add', { id: '5' }],
    ['/siteDiary/5/note/9', '/siteDiary/:id/note/:noteId', { id: '5', noteId: '9' }],
    ['/timesheets/order/7/add/docket', '/timesheets/order/:orderId/add/docket/:search?', { orderId: '7' }],
    ['/Forms/submitted/', '/forms/:tab/:search?', { tab: 'submitted' }],
    ['/myitems/orders/list/details', '/myitems/orders/list/:search?', { search: 'details' }],
    ['/profile/leaveRequests/list/', '/profile/leaveRequests/list/:tab', {}],
    ['/timesheet/new', '/timesheet/new/:id', {}],
    ['/forms/forms/100%', '/forms/:tab/:search?', { tab: 'forms', search: '100%' }],
  ])('%s → %s', (path, pattern, params) => {
    expect(matchRoute(path)).toMatchObject({ path: pattern, params })
  })

  test('nothing where no pattern covers it whole', () => {
    // In turn: an unknown word, too many segments, no leading slash, a doubled slash, and an empty
    // required tab.
    for (const path of ['/nowhere', '/form/1/2/3/4', 'shifts', '/shifts//', '/forms//x']) {
      expect(matchRoute(path), path).toBeUndefined()
    }
  })
})

describe('values of parameters', () => {
  test.each(['20T/25T', 'x/email', 'why? #3', ' two  words ', '100% & $& more', 'Größe ✓', 'a,b', ':id'])(
    '"%s" comes back as typed',
    (search) => {
      const path = resolveRoute('/forms/:tab/:search?', { tab: 'forms', search })
      expect(matchPattern('/forms/:tab/:search?', path)).toEqual({ tab: 'forms', search })
      // The URL parser must leave the encoded path unchanged, as it stands in the address after
      // the "#".
      expect(new URL(`http://x/#${path}`).hash).toBe(`#${path}`)
    },
  )

  test.each<[RoutePattern, RouteValues, string]>([
    ['/forms/:tab/:search?', { tab: 'forms', search: '' }, '/forms/forms/'],
    ['/myitems/addCrewTimesheets/:crewIds', { crewIds: [3, 4] }, '/myitems/addCrewTimesheets/3,4'],
  ])('%s with %o gives %s', (pattern, values, path) => {
    expect(resolveRoute(pattern, values)).toBe(path)
  })

  test('a required one must not be missing, empty or zero', () => {
    // An empty array is truthy, but String([]) is empty, so it fails like the others.
    for (const id of [undefined, '', 0, []]) {
      expect(() => resolveRoute('/form/:id', { id })).toThrow('Missing parameter "id" on path "/form/:id"')
    }
    // The pattern marks orderTaskId with "?", yet its row makes it required.
    expect(() =>
      resolveRoute('/material/add/order/:orderId/orderTask/:orderTaskId?', { orderId: 1 }),
    ).toThrow()
  })
})

// The query goes too, being part of the replaced last segment.
test('a login token is never given out', () => {
  expect(redactPath('/login/sso/aus/eyJh.bGci?x=1')).toBe('/login/sso/aus/:token')
  expect(redactPath('/form/7?x=1')).toBe('/form/7?x=1')
})
