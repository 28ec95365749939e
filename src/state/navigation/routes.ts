/** How a path is built: a missing required value is an error, a missing optional one drops out. */
export enum RouteParam {
  /**
   * resolveRoute throws for it when the value is undefined, null, an empty string, 0 or an empty
   * array, since all of these end as empty text.
   */
  Required = 1,
  /**
   * Only the value drops out and the slash before it stays: "/forms/:tab/:search?" with the tab
   * "forms" alone becomes "/forms/forms/".
   */
  Optional = 2,
}

/** The bottom bar's button that a page belongs to; on "none" the bar shows without an active one. */
export type AppBarTab = 'home' | 'menu' | 'none'

/**
 * What a row of the table may say. The redirect is a plain string here because RoutePattern is
 * itself derived from the table; it has to be spelled exactly like the key of another row.
 * RouteDefinition below narrows it.
 */
interface RouteRow {
  /** For analytics; names repeat, so look a route up by its pattern. */
  name?: string
  /** Without it the page has no bottom bar. */
  tab?: AppBarTab
  /** The pattern the user is sent on to; such a route has no screen. */
  redirect?: string
  /** Parameters whose values never leave the memory. */
  secretParams?: readonly string[]
  /** Where the "?" of the pattern says something else about building a path. */
  params?: Readonly<Record<string, RouteParam>>
}

/**
 * Every screen: its path, its name and its place in the app. The first pattern that covers a path wins, so a literal word stands before a
 * parameter in its place.
 */
const rows = {
  '/': { name: 'Home', tab: 'home' },
  '/menu': { name: 'Menu', tab: 'menu' },
  '/shifts': { name: 'MyDay', tab: 'home' },
  '/project-order/:id/:date': { name: 'ProjectSupervisorOrder', tab: 'home' },
  '/pdf': { name: 'Pdf' },
  '/scanner': { name: 'Scanner' },
  '/journals/:module/:identifier': { name: 'Journals' },
  '/autodesk/view/bimProject/:bimProjectId/bimDocument/:bimDocId': { name: 'BimDocument' },

  '/siteDiary': { name: 'DailySiteReports' },
  '/siteDiary/:id': { name: 'ScheduledSiteDiary' },
  '/siteDiary/:id/sign': { name: 'SiteDiaryReviewAndSign' },
  '/siteDiary/:id/orderTask/:orderTaskId/workers': { name: 'SiteDiaryOrderTaskWorkers' },
  '/siteDiary/:id/orderTask/:orderTaskId/times': { name: 'SiteDiaryOrderTaskWorkerTimes' },
  '/siteDiary/:id/orderTask/:orderTaskId/allowances': { name: 'SiteDiaryOrderTaskAllowances' },
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds': {
    name: 'SiteDiaryOrderTaskWorkerTimesBulkApply',
  },
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds': {
    name: 'SiteDiaryOrderTaskWorkerTimesBulkSelect',
  },
  '/siteDiary/:id/additionalQuestions/add': { name: 'AddAdditionalQuestions' },
  '/siteDiary/:id/chargeableItem/add': { name: 'AddSiteDiaryChargeableItem' },
  '/siteDiary/:id/chargeableItem/:chargeableItemId': { name: 'EditSiteDiaryChargeableItem' },
  '/siteDiary/:id/note/add': { name: 'AddSiteDiaryNote' },
  '/siteDiary/:id/note/:noteId': { name: 'EditSiteDiaryNote' },
  '/siteDiary/:id/quantities/actuals': { name: 'EditSiteDiaryQuantities' },

  '/forms/:tab/:search?': { name: 'Forms', tab: 'menu' },
  '/form/:id/allocation/:alloc_id': { name: 'AllocationForm' },
  '/form/:id': { name: 'NewForm' },
  '/form/:id/saved/:saved_id': { name: 'SavedForm' },
  '/formresult/:id/:type?': { name: 'FormResult' },
  '/form/:id/inprogress/:form_result_id': { name: 'InProgressForm' },
  '/form/:id/review/:savedId': { name: 'ReviewForm' },
  '/form/failed/:dead_letter_queue_id': { name: 'FormResult' },

  '/material/add/order/:orderId/orderTask/:orderTaskId?': {
    name: 'NewMaterial',
    params: { orderTaskId: RouteParam.Required },
  },
  '/material/edit/:id': { name: 'EditMaterial' },

  '/allocations/:date': { name: 'Allocations' },
  '/allocation/:id': { name: 'AllocationDetails' },
  '/allocation/:id/checkout': { name: 'AllocationCheckout' },
  '/allocation/:id/checkout/digitaldocket/:digital_doc_id': {
    name: 'AllocationDocketCheckout',
  },
  '/allocation/:id/addtimesheet': { name: 'NewAllocationTimesheet' },
  '/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id': {
    name: 'NewAllocationDocketTimesheet',
  },
  '/allocation/:alloc_id/asset/:id': { name: 'AllocationAssetDetails' },
  '/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?': {
    name: 'NewAllocationCrewTimesheet',
  },
  '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?': {
    name: 'AllocationDocketCrewSelection',
  },
  '/allocation/:id/map/:markerId?': { name: 'AllocationMapDetail' },
  '/allocation/:id/timesheetcrew': { name: 'AllocationCrewSelection' },
  '/crewAllocation/:id': { name: 'CrewAllocationDetails' },
  '/assets/:id': {},

  '/timesheets/add': { name: 'NewTimesheet' },
  '/timesheets/order/:orderId/add/docket/:search?': { name: 'TimesheetOrderDockets' },
  '/timesheets/:clientId/add/docket/:search?': { name: 'TimesheetClientDockets' },
  '/timesheets/add/docket/:id/details': { name: 'TimesheetDocketDetails' },
  '/timesheets/:timesheetId/:clientId/add/docket/:search?': {
    name: 'TimesheetClientDigitalDockets',
  },
  '/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly': {
    name: 'TimesheetDigitalDocketDetails',
  },
  '/timesheets/mytimesheets/:search?': { name: 'MyTimesheets' },
  '/timesheets/mytimesheets/:id/details': { name: 'TimesheetDetails' },
  '/timesheets/mytimesheets/:id/edit': { name: 'TimesheetEdit' },
  '/timesheets/mytimesheets/sign/:ids': { name: 'TimesheetSign' },
  '/timesheets/supervisor/:search?': { name: 'CrewTimesheets' },
  '/timesheets/supervisor/:id/edit': { name: 'CrewTimesheetEdit' },
  '/timesheets/supervisor/crew/select': { name: 'CrewTimesheetCrewSelection' },
  '/timesheets/supervisor/crew/add/:userIds?': { name: 'NewCrewTimesheet' },
  '/timesheets/supervisor/:id/details': { name: 'CrewTimesheetDetails' },
  '/timesheets/supervisor/sign/:ids': { name: 'CrewTimesheetSign' },
  '/timesheet/failed/:dead_letter_queue_id': { name: 'FailedTimesheet' },
  '/timesheet/new/:id': { name: 'NewTimesheet', params: { id: RouteParam.Optional } },
  '/timesheet/new/site/:id': { name: 'NewTimesheetSite' },
  '/timesheet/new/role/:id': { name: 'NewTimesheetRole' },
  '/timesheet/new/asset/:id': { name: 'NewTimesheetAsset' },
  '/timesheet/:id': { name: 'TimesheetDetails' },

  '/login': { name: 'Login' },
  '/legacyLogin/:loginId': { name: 'LegacyLogin' },
  '/login/sso': { name: 'SingleSignOn' },
  '/login/sso/:region/:token': { name: 'SingleSignOn', secretParams: ['token'] },
  '/login/reset': { name: 'ResetPassword' },

  '/profile': { name: 'Profile', tab: 'none' },
  '/profile/updatepassword': { name: 'UpdatePassword', tab: 'none' },
  '/profile/updatePreference': { name: 'UpdatePreferences', tab: 'none' },
  '/profile/availability': { name: 'Availability', tab: 'none' },
  '/profile/availability/addLeaveRequest': { name: 'NewLeaveRequest', tab: 'none' },
  '/profile/mydetails': { name: 'MyDetails', tab: 'none' },
  '/profile/compliance/competency': { name: 'Competencies', tab: 'none' },
  '/profile/compliance/induction': { name: 'Inductions', tab: 'none' },
  '/profile/request/:type': { name: 'RequestCompliance', tab: 'none' },
  '/profile/update/:type/:id': { name: 'UpdateCompliance', tab: 'none' },
  '/profile/leaveRequests/list/:tab': {
    name: 'LeaveRequests',
    params: { tab: RouteParam.Optional },
    tab: 'none',
  },
  '/profile/leaveRequests/:id': { name: 'LeaveRequestDetails', tab: 'none' },

  '/dockets/:tab/:search?': { name: 'Dockets', tab: 'menu' },
  '/docket/capture': { name: 'DocketCapture' },
  '/docketTemplate/:id': { name: 'NewDocket' },
  '/docketTemplate/:id/allocation/:allocationId/:crewIds?': { name: 'NewAllocationDocket' },
  '/docketTemplate/:id/saved/:savedId': { name: 'SavedDocket' },
  '/docketTemplate/:id/saved/:savedId/review': { name: 'DocketReview' },
  '/digitaldocket/view/:id': { name: 'DigitalDocket' },
  '/digitaldocket/copy/:id': { name: 'CopyDocket' },
  '/digitaldocket/failed/:queueId': { name: 'FailedDocket' },

  '/dailyLog': { name: 'DailyLog' },
  '/dailyLog/timesheets/review': { name: 'ReviewDailyLog' },
  '/dailyLog/allocation/:id': { name: 'DailyLogAllocationDetails', redirect: '/allocations-two/:id' },
  '/allocations-two/:id': { name: 'AssignmentDetails', tab: 'home' },
  '/dailyLog/allocation/:id/team': { name: 'DailyLogTeam', redirect: '/allocations-two/:id/team' },
  '/allocations-two/:id/team': { name: 'Team', tab: 'home' },
  '/dailyLog/allocation/:id/team/workers/:workerId': {
    name: 'DailyLogTeamWorker',
    redirect: '/allocations-two/:id/team/workers/:workerId',
  },
  '/allocations-two/:id/team/workers/:workerId': { name: 'TeamWorker', tab: 'home' },

  '/orders': { name: 'Orders', tab: 'menu' },
  '/orders/:orderId/worker-shift-requests': { name: 'ShiftRequests', tab: 'menu' },

  '/siteDiary-next/:siteDiaryIdentifier': { name: 'SiteDiary' },
  '/siteDiary-next/:siteDiaryIdentifier/timesheets': {},
  '/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId': {},
  '/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/': {},

  '/myitems': { name: 'MyItems', tab: 'menu' },
  '/myitems/documents/:search?': { name: 'MyDocuments', tab: 'menu' },
  '/myitems/documents/:id/email': { name: 'EmailDocument', tab: 'menu' },
  '/myitems/assets/:search?': { name: 'MyAssets', tab: 'menu' },
  '/myitems/asset/:id/:tab/:search?': { name: 'AssetDetails', tab: 'menu' },
  '/myitems/asset/:id/document/:documentId/email': { name: 'EmailAssetDocument', tab: 'menu' },
  '/myitems/workers/:search?': { name: 'MyCrew', tab: 'menu' },
  '/myitems/worker/:id/:tab/:search?': { name: 'CrewDetail', tab: 'menu' },
  '/myitems/contacts/:search?': { name: 'Contacts', tab: 'menu' },
  '/myitems/orders/list/:search?': { name: 'MyOrders', tab: 'menu' },
  '/myitems/orders/create': { name: 'CreateOrder', tab: 'menu' },
  '/myitems/orders/:id/details': { name: 'OrderDetails', tab: 'menu' },
  '/myitems/orders/:id/shifts': { name: 'OrderShifts', tab: 'menu' },
  '/myitems/orders/:id/shifts/:shiftId': { name: 'ShiftDetails', tab: 'menu' },
  '/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId': {
    name: 'PlanningAllocationDetails',
    tab: 'menu',
  },
  '/myitems/crewAllocations': { name: 'CrewAllocations', tab: 'menu' },
  '/myitems/addCrewTimesheets/:crewIds': { name: 'AddCrewTimesheets', tab: 'menu' },
} as const satisfies Record<`/${string}`, RouteRow>

/**
 * The types below read literal keys, redirects and parameter kinds from this one. They depend on
 * "as const satisfies" at the table, which checks the rows without widening them; an annotation
 * with the Record type would turn the patterns into arbitrary strings and lose which row has a
 * redirect.
 */
type Rows = typeof rows
/**
 * The union of the table's keys, so a new row is at once a valid argument for resolveRoute and a
 * removed one is a type error wherever its pattern is still written.
 */
export type RoutePattern = keyof Rows

/** The routes that show a screen of their own. */
export type ScreenPattern = {
  /**
   * Each pattern is mapped to itself or, with a redirect, to never; the index behind the braces
   * then unites the values, and never vanishes from a union. So "/dailyLog/allocation/:id" falls
   * out while its target "/allocations-two/:id" stays.
   */
  [Pattern in RoutePattern]: Rows[Pattern] extends { redirect: string } ? never : Pattern
}[RoutePattern]

/** "/forms/:tab/:search?" has "tab" and "search?". */
type MarkedNames<Path extends string> = Path extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer More}`
    ? Name | MarkedNames<`/${More}`>
    : Rest
  : never
/**
 * Works on each member of a union by itself: "tab" | "search?" becomes "tab" | "search".
 */
type Unmarked<Name extends string> = Name extends `${infer Plain}?` ? Plain : Name
/**
 * The names to which the row's own params table gives this kind. For "/timesheet/new/:id" and
 * Optional that is "id", for the same pattern and Required it is never, and a row without such a
 * table has never for both.
 */
type OfKind<Pattern extends RoutePattern, Kind> = Rows[Pattern] extends { params: infer Kinds }
  ? { [Name in keyof Kinds]: Kinds[Name] extends Kind ? Name : never }[keyof Kinds]
  : never
/**
 * Names with a "?" that the row does not declare required, together with those it declares
 * optional. For "/material/add/order/:orderId/orderTask/:orderTaskId?" the mark alone would give
 * "orderTaskId", but the row takes it out again, so nothing is left. This has to agree with the
 * merge in define, which decides the same thing at run time.
 */
type OptionalNames<Pattern extends RoutePattern> =
  | Exclude<Unmarked<Extract<MarkedNames<Pattern>, `${string}?`>>, OfKind<Pattern, RouteParam.Required>>
  | OfKind<Pattern, RouteParam.Optional>
/**
 * Whatever is not optional, so each name of a pattern lands in exactly one of the two groups. The
 * material pattern above has "orderId" and "orderTaskId" here, while "/timesheet/new/:id" has
 * none.
 */
type RequiredNames<Pattern extends RoutePattern> = Exclude<
  Unmarked<MarkedNames<Pattern>>,
  OptionalNames<Pattern>
>

/** A value for each parameter of one pattern; for a pattern known only at run time, of any. */
export type RouteParams<Pattern extends RoutePattern, Value> = RoutePattern extends Pattern
  ? Readonly<Record<string, Value>>
  : { readonly [Name in RequiredNames<Pattern>]: Value } & {
      /**
       * With no optional names this half is an empty object type and adds nothing to the
       * intersection. With no required names the other half is empty, so an empty object fits the
       * whole, and RouteArguments uses that to let callers leave the values out.
       */
      readonly [Name in OptionalNames<Pattern>]?: Value
    }

/**
 * A row as the code uses it at run time, completed by define. It tightens two fields of RouteRow:
 * the redirect must be a known pattern, and params is present even for a route that has none, as
 * an empty object, so that resolveRoute can loop over it without a check.
 */
export interface RouteDefinition extends RouteRow {
  /**
   * The row's own key, repeated in the value, so that code walking Object.values still knows which
   * pattern it holds.
   */
  path: RoutePattern
  /**
   * The narrower type rests on the cast in define; nothing compares the text with the table's keys
   * while the program runs.
   */
  redirect?: RoutePattern
  /** Every parameter of the pattern with its kind, in the pattern's order. */
  params: Readonly<Record<string, RouteParam>>
}

/**
 * Completes one row by reading the parameters out of its pattern. For "/forms/:tab/:search?" the
 * result has the row's name and tab, the path, and params with tab as Required and search as
 * Optional.
 */
function define(path: RoutePattern): RouteDefinition {
  // The rows have many different literal types, most without params or redirect, so the cast gives
  // them one shape to read. It also makes params look present where a row has none; the spread
  // below copes with that, as spreading undefined adds nothing.
  const row = rows[path] as Omit<RouteDefinition, 'path'>
  // A name is made of letters, digits and underscores and ends at the next slash or "?"; a hyphen
  // would cut it short. Without a "?" the second group is an empty string, which is falsy, so the
  // parameter counts as required. A name may stand only once in a pattern, because the pairs
  // become the keys of one object.
  const found = [...path.matchAll(/:(\w+)(\??)/g)].map(([, name, mark]) => [
    name,
    mark ? RouteParam.Optional : RouteParam.Required,
  ])
  // The order of the spreads matters. The row's params come after the found ones so that they win:
  // "/profile/leaveRequests/list/:tab" is found as Required and ends as Optional. Overwriting a
  // key keeps its place, so the pattern's order survives. The merged params must also follow the
  // row, or the row's partial table would replace them.
  return { ...row, path, params: { ...Object.fromEntries(found), ...row.params } }
}

/**
 * Built once, when the module loads. Object.keys and Object.fromEntries keep the order in which
 * the rows are written, and the rule that the first fitting pattern wins depends on it:
 * "/siteDiary/:id/note/add" has to come before "/siteDiary/:id/note/:noteId", or "add" would be
 * taken for a note's id. The casts give back the key types that both functions widen to string.
 */
export const routeDefinitions = Object.fromEntries(
  (Object.keys(rows) as RoutePattern[]).map((path) => [path, define(path)]),
) as Readonly<Record<RoutePattern, RouteDefinition>>
