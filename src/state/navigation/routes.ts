/** How a path is built: a missing required value is an error, a missing optional one drops out. */
export enum RouteParam {
  Required = 1,
  Optional = 2,
}

interface RouteRow {
  /** For analytics; names repeat, so look a route up by its pattern. */
  name?: string
  /** The pattern the user is sent on to; such a route has no screen. */
  redirect?: string
  /** Parameters whose values never leave the memory. */
  secretParams?: readonly string[]
  /** Where the "?" of the pattern says something else about building a path. */
  params?: Readonly<Record<string, RouteParam>>
}

/**
 * Every screen's address. The first pattern that covers a path wins, so a literal word stands before a
 * parameter in its place.
 */
const rows = {
  '/': { name: 'Home' },
  '/menu': { name: 'Menu' },
  '/shifts': { name: 'MyDay' },
  '/project-order/:id/:date': { name: 'ProjectSupervisorOrder' },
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

  '/forms/:tab/:search?': { name: 'Forms' },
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
  '/allocation/:id/checkout/digitaldocket/:digital_doc_id': { name: 'AllocationDocketCheckout' },
  '/allocation/:id/addtimesheet': { name: 'NewAllocationTimesheet' },
  '/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id': { name: 'NewAllocationDocketTimesheet' },
  '/allocation/:alloc_id/asset/:id': { name: 'AllocationAssetDetails' },
  '/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?': {
    name: 'NewAllocationCrewTimesheet',
  },
  '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?': { name: 'AllocationDocketCrewSelection' },
  '/allocation/:id/map/:markerId?': { name: 'AllocationMapDetail' },
  '/allocation/:id/timesheetcrew': { name: 'AllocationCrewSelection' },
  '/crewAllocation/:id': { name: 'CrewAllocationDetails' },
  '/assets/:id': {},

  '/timesheets/add': { name: 'NewTimesheet' },
  '/timesheets/order/:orderId/add/docket/:search?': { name: 'TimesheetOrderDockets' },
  '/timesheets/:clientId/add/docket/:search?': { name: 'TimesheetClientDockets' },
  '/timesheets/add/docket/:id/details': { name: 'TimesheetDocketDetails' },
  '/timesheets/:timesheetId/:clientId/add/docket/:search?': { name: 'TimesheetClientDigitalDockets' },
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

  '/profile': { name: 'Profile' },
  '/profile/updatepassword': { name: 'UpdatePassword' },
  '/profile/updatePreference': { name: 'UpdatePreferences' },
  '/profile/availability': { name: 'Availability' },
  '/profile/availability/addLeaveRequest': { name: 'NewLeaveRequest' },
  '/profile/mydetails': { name: 'MyDetails' },
  '/profile/compliance/competency': { name: 'Competencies' },
  '/profile/compliance/induction': { name: 'Inductions' },
  '/profile/request/:type': { name: 'RequestCompliance' },
  '/profile/update/:type/:id': { name: 'UpdateCompliance' },
  '/profile/leaveRequests/list/:tab': { name: 'LeaveRequests', params: { tab: RouteParam.Optional } },
  '/profile/leaveRequests/:id': { name: 'LeaveRequestDetails' },

  '/dockets/:tab/:search?': { name: 'Dockets' },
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
  '/allocations-two/:id': { name: 'AssignmentDetails' },
  '/dailyLog/allocation/:id/team': { name: 'DailyLogTeam', redirect: '/allocations-two/:id/team' },
  '/allocations-two/:id/team': { name: 'Team' },
  '/dailyLog/allocation/:id/team/workers/:workerId': {
    name: 'DailyLogTeamWorker',
    redirect: '/allocations-two/:id/team/workers/:workerId',
  },
  '/allocations-two/:id/team/workers/:workerId': { name: 'TeamWorker' },

  '/orders': { name: 'Orders' },
  '/orders/:orderId/worker-shift-requests': { name: 'ShiftRequests' },

  '/siteDiary-next/:siteDiaryIdentifier': { name: 'SiteDiary' },
  '/siteDiary-next/:siteDiaryIdentifier/timesheets': {},
  '/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId': {},
  '/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/': {},

  '/myitems': { name: 'MyItems' },
  '/myitems/documents/:search?': { name: 'MyDocuments' },
  '/myitems/documents/:id/email': { name: 'EmailDocument' },
  '/myitems/assets/:search?': { name: 'MyAssets' },
  '/myitems/asset/:id/:tab/:search?': { name: 'AssetDetails' },
  '/myitems/asset/:id/document/:documentId/email': { name: 'EmailAssetDocument' },
  '/myitems/workers/:search?': { name: 'MyCrew' },
  '/myitems/worker/:id/:tab/:search?': { name: 'CrewDetail' },
  '/myitems/contacts/:search?': { name: 'Contacts' },
  '/myitems/orders/list/:search?': { name: 'MyOrders' },
  '/myitems/orders/create': { name: 'CreateOrder' },
  '/myitems/orders/:id/details': { name: 'OrderDetails' },
  '/myitems/orders/:id/shifts': { name: 'OrderShifts' },
  '/myitems/orders/:id/shifts/:shiftId': { name: 'ShiftDetails' },
  '/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId': { name: 'PlanningAllocationDetails' },
  '/myitems/crewAllocations': { name: 'CrewAllocations' },
  '/myitems/addCrewTimesheets/:crewIds': { name: 'AddCrewTimesheets' },
} as const satisfies Record<`/${string}`, RouteRow>

export type RoutePattern = keyof typeof rows

export interface RouteDefinition extends RouteRow {
  path: RoutePattern
  redirect?: RoutePattern
  /** Every parameter of the pattern with its kind, in the pattern's order. */
  params: Readonly<Record<string, RouteParam>>
}

function define(path: RoutePattern): RouteDefinition {
  const row = rows[path] as Omit<RouteDefinition, 'path'>
  const found = [...path.matchAll(/:(\w+)(\??)/g)].map(([, name, mark]) => [
    name,
    mark ? RouteParam.Optional : RouteParam.Required,
  ])
  return { ...row, path, params: { ...Object.fromEntries(found), ...row.params } }
}

export const routeDefinitions = Object.fromEntries(
  (Object.keys(rows) as RoutePattern[]).map((path) => [path, define(path)]),
) as Readonly<Record<RoutePattern, RouteDefinition>>
