/*
 * Finds the button of the app bar that a path belongs to, by trying the path against lists of
 * route patterns. appBarTab answers with the first list that has a match, so a page in none of the
 * lists has no bar at all.
 */
import { matchPattern } from '#/state/navigation/matchPattern'
import type { RoutePattern } from '#/state/navigation/routes'

/** The bar's button that a page belongs to; on "none" the bar shows without an active one. */
export type AppBarTab = 'home' | 'menu' | 'none'

/**
 * The Record type demands a list for each tab. A page that should keep the bar but belongs to
 * neither button goes under "none"; left out of the lists, it would lose the bar.
 */
const appBarRoutes: Record<AppBarTab, RoutePattern[]> = {
  home: [
    '/',
    '/shifts',
    '/allocations-two/:id',
    '/allocations-two/:id/team',
    '/allocations-two/:id/team/workers/:workerId',
    '/project-order/:id/:date',
  ],
  menu: [
    '/menu',
    '/myitems',
    '/myitems/documents/:search?',
    '/myitems/documents/:id/email',
    '/myitems/assets/:search?',
    '/myitems/asset/:id/:tab/:search?',
    '/myitems/asset/:id/document/:documentId/email',
    '/myitems/workers/:search?',
    '/myitems/worker/:id/:tab/:search?',
    '/myitems/contacts/:search?',
    '/myitems/orders/list/:search?',
    '/myitems/orders/:id/details',
    '/myitems/orders/create',
    '/myitems/orders/:id/shifts',
    '/myitems/orders/:id/shifts/:shiftId',
    '/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId',
    '/myitems/crewAllocations',
    '/myitems/addCrewTimesheets/:crewIds',
    '/dockets/:tab/:search?',
    '/forms/:tab/:search?',
    '/orders',
    '/orders/:orderId/worker-shift-requests',
  ],
  none: [
    '/profile/mydetails',
    '/profile/update/:type/:id',
    '/profile/request/:type',
    '/profile/compliance/induction',
    '/profile/compliance/competency',
    '/profile/leaveRequests/list/:tab',
    '/profile/leaveRequests/:id',
    '/profile/availability/addLeaveRequest',
    '/profile/availability',
    '/profile/updatePreference',
    '/profile/updatepassword',
    '/profile',
  ],
}

/** Nothing for a page without the bar. */
export function appBarTab(path: string | undefined): AppBarTab | undefined {
  // The keys come in the order written above, so "home" is tried before "menu" and "menu" before
  // "none".
  const tabs = Object.keys(appBarRoutes) as AppBarTab[]
  // A missing or empty path fails every pattern, so the result is undefined, not "none".
  return tabs.find((tab) => appBarRoutes[tab].some((pattern) => path && matchPattern(pattern, path)))
}
