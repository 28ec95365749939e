/*
 * Maps each screen pattern to a loader for its component and remembers the components that have
 * arrived. A loader is only a function, so building the table downloads nothing; loadScreen runs
 * one, stores the result in the shared map and hands it back. loadedScreen reads that map without
 * waiting, which lets a page be drawn at once when its code is present. Two callers in this module
 * fill the map ahead of need: loadFirstScreen for the address the app starts on, and the loop at
 * the foot, which queues a load for each pattern as soon as the module is evaluated. My Day is
 * imported statically and is in the map from the beginning.
 */
import type { ComponentType } from 'react'
import { MyDayScreen } from '#/home/MyDayScreen'
import { matchRoute, type RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { redirectOf } from '#/state/navigation/redirectOf'
import type { RoutePattern, ScreenPattern } from '#/state/navigation/routes'
import { loadWhenIdle } from '#/util/loadWhenIdle'

/**
 * The common type under which components of different routes share one map. Each loader yields a
 * component typed for the parameters of its own pattern, and such a component can't in general
 * stand for one that takes the props of whichever route comes, hence the cast in loadScreen. After
 * that cast the compiler no longer checks that component and match belong together. The caller
 * keeps that rule: RouteScreen looks the component up by match.path and passes it the very same
 * match. A component fetched for '/form/:id' but drawn with the match of
 * '/siteDiary/:id/note/:noteId' would compile and receive parameters it wasn't written for.
 */
export type ScreenComponent = ComponentType<RouteProps>
/**
 * A function and not a promise, so that the import begins when the entry is called and not while
 * the table is built. Pattern ties an entry to its key: the loader under '/form/:id' has to
 * resolve to a component that accepts the props of '/form/:id'. Since the table is mapped over
 * ScreenPattern, a pattern without an entry is a type error, and so is a key that is no pattern.
 * The export's name is checked as well, because screen() infers Name from its second argument and
 * requires the imported module to have a member of that name. Renaming a screen's export therefore
 * shows up here at compile time.
 */
type Loader<Pattern extends ScreenPattern> = () => Promise<ComponentType<RouteProps<Pattern>>>

/** `screen(() => import('#/home/MyDayScreen'), 'MyDayScreen')` */
const screen =
  <Name extends string, Component>(load: () => Promise<Record<Name, Component>>, name: Name) =>
  async () =>
    (await load())[name]

/** The code of each route's screen, loaded with the route. */
const screens: { [Pattern in ScreenPattern]: Loader<Pattern> } = {
  '/': screen(() => import('./menu/HomeRoute'), 'HomeRoute'),
  '/menu': screen(() => import('./menu/SecondaryMenu'), 'SecondaryMenu'),
  '/login': screen(() => import('#/auth/screens/Login'), 'Login'),
  '/legacyLogin/:loginId': screen(() => import('#/auth/screens/LegacyLogin'), 'LegacyLogin'),
  '/login/reset': screen(() => import('#/auth/screens/LoginScreen'), 'LoginScreen'),
  '/login/sso': screen(() => import('#/auth/screens/SingleSignOn'), 'SingleSignOn'),
  '/login/sso/:region/:token': screen(() => import('#/auth/screens/SingleSignOn'), 'SingleSignOn'),
  '/form/:id/allocation/:alloc_id': screen(
    () => import('#/forms/screens/AddAllocationFormResult'),
    'AddAllocationFormResult',
  ),
  '/form/:id': screen(() => import('#/forms/screens/AddFormResult'), 'AddFormResult'),
  '/form/:id/saved/:saved_id': screen(() => import('#/forms/screens/SavedForm'), 'SavedForm'),
  '/form/:id/inprogress/:form_result_id': screen(
    () => import('#/forms/screens/InProgressForm'),
    'InProgressForm',
  ),
  '/forms/:tab/:search?': screen(() => import('#/forms/lists/FormsScreen'), 'FormsScreen'),
  '/formresult/:id/:type?': screen(() => import('#/forms/view/FormResultView'), 'FormResultView'),
  '/form/:id/review/:savedId': screen(() => import('#/forms/screens/ReviewForm'), 'ReviewForm'),
  '/form/failed/:dead_letter_queue_id': screen(() => import('#/forms/screens/FailedForm'), 'FailedForm'),
  '/myitems/orders/:id/shifts': screen(() => import('#/orders/shifts/OrderShifts'), 'OrderShifts'),
  '/myitems/orders/:id/shifts/:shiftId': screen(
    () => import('#/orders/staffing/ShiftDetails'),
    'ShiftDetails',
  ),
  '/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId': screen(
    () => import('#/orders/signals/PlanningAllocationDetails'),
    'PlanningAllocationDetails',
  ),
  '/siteDiary/:id': screen(
    () => import('#/sitediary-orders/overview/ScheduledSiteDiary'),
    'ScheduledSiteDiary',
  ),
  '/siteDiary/:id/sign': screen(
    () => import('#/sitediary-orders/signing/SiteDiaryReviewAndSign'),
    'SiteDiaryReviewAndSign',
  ),
  '/siteDiary': screen(() => import('#/sitediary-orders/list/DailySiteReports'), 'DailySiteReports'),
  '/siteDiary/:id/orderTask/:orderTaskId/workers': screen(
    () => import('#/sitediary-orders/workers/OrderTaskCrewPicker'),
    'OrderTaskCrewPicker',
  ),
  '/siteDiary/:id/orderTask/:orderTaskId/times': screen(
    () => import('#/sitediary-orders/workers/times/OrderTaskWorkerTimes'),
    'OrderTaskWorkerTimes',
  ),
  '/siteDiary/:id/orderTask/:orderTaskId/allowances': screen(
    () => import('#/sitediary-orders/workers/allowances/OrderTaskAllowanceList'),
    'OrderTaskAllowanceList',
  ),
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds': screen(
    () => import('#/sitediary-orders/workers/bulk/WorkerTimesBulkApply'),
    'WorkerTimesBulkApply',
  ),
  '/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds': screen(
    () => import('#/sitediary-orders/workers/bulk/WorkerTimesBulkSelect'),
    'WorkerTimesBulkSelect',
  ),
  '/siteDiary/:id/additionalQuestions/add': screen(
    () => import('#/sitediary-orders/records/AddAdditionalQuestions'),
    'AddAdditionalQuestions',
  ),
  '/siteDiary/:id/chargeableItem/add': screen(
    () => import('#/sitediary-orders/records/SiteDiaryChargeableItem'),
    'SiteDiaryChargeableItem',
  ),
  '/siteDiary/:id/chargeableItem/:chargeableItemId': screen(
    () => import('#/sitediary-orders/records/SiteDiaryChargeableItem'),
    'SiteDiaryChargeableItem',
  ),
  '/siteDiary/:id/note/add': screen(
    () => import('#/sitediary-orders/records/SiteDiaryNoteForm'),
    'SiteDiaryNoteForm',
  ),
  '/siteDiary/:id/note/:noteId': screen(
    () => import('#/sitediary-orders/records/SiteDiaryNoteForm'),
    'SiteDiaryNoteForm',
  ),
  '/siteDiary/:id/quantities/actuals': screen(
    () => import('#/sitediary-orders/records/quantities/EditSiteDiaryQuantities'),
    'EditSiteDiaryQuantities',
  ),
  '/dockets/:tab/:search?': screen(() => import('#/dockets/list/Dockets'), 'Dockets'),
  '/docket/capture': screen(() => import('#/dockets/capture/DocketCapture'), 'DocketCapture'),
  '/digitaldocket/view/:id': screen(() => import('#/dockets/screens/DigitalDocketView'), 'DigitalDocketView'),
  '/docketTemplate/:id': screen(() => import('#/dockets/screens/DocketTemplatePage'), 'DocketTemplatePage'),
  '/docketTemplate/:id/allocation/:allocationId/:crewIds?': screen(
    () => import('#/dockets/screens/AllocationDocket'),
    'AllocationDocket',
  ),
  '/docketTemplate/:id/saved/:savedId': screen(() => import('#/dockets/screens/SavedDocket'), 'SavedDocket'),
  '/docketTemplate/:id/saved/:savedId/review': screen(
    () => import('#/dockets/review/DocketReview'),
    'DocketReview',
  ),
  '/digitaldocket/copy/:id': screen(() => import('#/dockets/screens/CopyDocket'), 'CopyDocket'),
  '/digitaldocket/failed/:queueId': screen(() => import('#/dockets/screens/FailedDocket'), 'FailedDocket'),
  '/allocations/:date': screen(() => import('#/allocations/week/Allocations'), 'Allocations'),
  '/allocation/:id/map/:markerId?': screen(() => import('#/allocations/map/ExpandMap'), 'ExpandMap'),
  '/assets/:id': screen(() => import('#/allocations/asset/AssetEntityDetails'), 'AssetEntityDetails'),
  '/allocation/:id': screen(() => import('#/allocations/detail/AllocationDetails'), 'AllocationDetails'),
  '/crewAllocation/:id': screen(
    () => import('#/allocations/detail/CrewAllocationDetails'),
    'CrewAllocationDetails',
  ),
  '/autodesk/view/bimProject/:bimProjectId/bimDocument/:bimDocId': screen(
    () => import('#/allocations/bim/DocumentView'),
    'DocumentView',
  ),
  '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?': screen(
    () => import('#/allocations/crew/AllocationDigitalDocketCrewSelection'),
    'AllocationDigitalDocketCrewSelection',
  ),
  '/allocation/:id/checkout': screen(
    () => import('#/allocations/checkout/CheckOutTimesheet'),
    'CheckOutTimesheet',
  ),
  '/allocation/:id/checkout/digitaldocket/:digital_doc_id': screen(
    () => import('#/allocations/checkout/CheckOutTimesheet'),
    'CheckOutTimesheet',
  ),
  '/allocation/:id/addtimesheet': screen(
    () => import('#/allocations/timesheets/AddTimesheet'),
    'AddTimesheet',
  ),
  '/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id': screen(
    () => import('#/allocations/timesheets/AddTimesheet'),
    'AddTimesheet',
  ),
  '/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?': screen(
    () => import('#/allocations/crew/AllocationCrewTimesheet'),
    'AllocationCrewTimesheet',
  ),
  '/allocation/:id/timesheetcrew': screen(
    () => import('#/allocations/crew/AllocationCrewSelection'),
    'AllocationCrewSelection',
  ),
  '/allocations-two/:id': screen(
    () => import('#/allocations/assignment/AssignmentDetails'),
    'AssignmentDetails',
  ),
  '/allocations-two/:id/team': screen(() => import('#/allocations/assignment/Team'), 'Team'),
  '/allocations-two/:id/team/workers/:workerId': screen(
    () => import('#/allocations/assignment/TeamWorker'),
    'TeamWorker',
  ),
  '/journals/:module/:identifier': screen(
    () => import('#/order-messages/journals/JournalListScreen'),
    'JournalListScreen',
  ),
  '/material/add/order/:orderId/orderTask/:orderTaskId?': screen(
    () => import('#/chargeable-items/NewMaterial'),
    'NewMaterial',
  ),
  '/material/edit/:id': screen(() => import('#/chargeable-items/EditMaterial'), 'EditMaterial'),
  '/project-order/:id/:date': screen(
    () => import('#/orders/supervised/ProjectSupervisorOrder'),
    'ProjectSupervisorOrder',
  ),
  '/orders': screen(() => import('#/orders/requests/Orders'), 'Orders'),
  '/orders/:orderId/worker-shift-requests': screen(
    () => import('#/orders/requests/ShiftRequests'),
    'ShiftRequests',
  ),
  '/pdf': screen(() => import('#/myitems/PdfViewerScreen'), 'PdfViewerScreen'),
  '/profile': screen(() => import('#/profile/MyProfile'), 'MyProfile'),
  '/profile/availability': screen(() => import('#/profile/availability/Availability'), 'Availability'),
  '/profile/availability/addLeaveRequest': screen(
    () => import('#/profile/availability/AddLeaveRequest'),
    'AddLeaveRequest',
  ),
  '/profile/compliance/competency': screen(
    () => import('#/profile/compliance/CompetencyList'),
    'CompetencyList',
  ),
  '/profile/compliance/induction': screen(
    () => import('#/profile/compliance/InductionList'),
    'InductionList',
  ),
  '/profile/request/:type': screen(
    () => import('#/profile/compliance/RequestCompliance'),
    'RequestCompliance',
  ),
  '/profile/update/:type/:id': screen(
    () => import('#/profile/compliance/UpdateCompliance'),
    'UpdateCompliance',
  ),
  '/profile/leaveRequests/list/:tab': screen(() => import('#/profile/leave/LeaveRequests'), 'LeaveRequests'),
  '/profile/leaveRequests/:id': screen(
    () => import('#/profile/leave/LeaveRequestsDetails'),
    'LeaveRequestsDetails',
  ),
  '/profile/mydetails': screen(() => import('#/profile/details/MyDetails'), 'MyDetails'),
  '/profile/updatePreference': screen(() => import('#/profile/UpdatePreferences'), 'UpdatePreferences'),
  '/profile/updatepassword': screen(() => import('#/profile/UpdatePassword'), 'UpdatePassword'),
  '/scanner': screen(() => import('#/myitems/QrScannerScreen'), 'QrScannerScreen'),
  '/dailyLog': screen(() => import('#/dailylog/feed/DailyLogScreen'), 'DailyLogScreen'),
  '/dailyLog/timesheets/review': screen(() => import('#/dailylog/review/ReviewDailyLog'), 'ReviewDailyLog'),
  // Most begin here: its code comes with the page itself.
  '/shifts': async () => MyDayScreen,
  '/siteDiary-next/:siteDiaryIdentifier/timesheets/bulk/': screen(
    () => import('#/sitediary/timesheets/bulk/SiteDiaryBulkTimesheets'),
    'SiteDiaryBulkTimesheets',
  ),
  '/siteDiary-next/:siteDiaryIdentifier/timesheets': screen(
    () => import('#/sitediary/timesheets/SiteDiaryTimesheetList'),
    'SiteDiaryTimesheetList',
  ),
  '/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId': screen(
    () => import('#/sitediary/timesheets/SiteDiaryTimesheetDetail'),
    'SiteDiaryTimesheetDetail',
  ),
  '/siteDiary-next/:siteDiaryIdentifier': screen(() => import('#/sitediary/overview/SiteDiary'), 'SiteDiary'),
  '/timesheets/add': screen(() => import('#/timesheets/legacy/form/AddNewTimesheet'), 'AddNewTimesheet'),
  '/timesheets/order/:orderId/add/docket/:search?': screen(
    () => import('#/timesheets/legacy/dockets/DocketResultsFromOrder'),
    'DocketResultsFromOrder',
  ),
  '/timesheets/:clientId/add/docket/:search?': screen(
    () => import('#/timesheets/legacy/dockets/DocketResultsFromClient'),
    'DocketResultsFromClient',
  ),
  '/timesheets/add/docket/:id/details': screen(
    () => import('#/timesheets/legacy/dockets/SingleDocketResult'),
    'SingleDocketResult',
  ),
  '/timesheets/:timesheetId/:clientId/add/docket/:search?': screen(
    () => import('#/timesheets/legacy/dockets/DigitalDocketResultsFromClient'),
    'DigitalDocketResultsFromClient',
  ),
  '/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly': screen(
    () => import('#/timesheets/legacy/dockets/DigitalDocketResult'),
    'DigitalDocketResult',
  ),
  '/timesheets/mytimesheets/:search?': screen(
    () => import('#/timesheets/legacy/list/LegacyTimesheetList'),
    'LegacyTimesheetList',
  ),
  '/timesheets/mytimesheets/:id/details': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetDetails'),
    'LegacyTimesheetDetails',
  ),
  '/timesheets/mytimesheets/:id/edit': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetEdit'),
    'LegacyTimesheetEdit',
  ),
  '/timesheets/mytimesheets/sign/:ids': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetSign'),
    'LegacyTimesheetSign',
  ),
  '/timesheets/supervisor/:search?': screen(
    () => import('#/timesheets/legacy/list/LegacyTimesheetList'),
    'LegacyTimesheetList',
  ),
  '/timesheets/supervisor/:id/edit': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetEdit'),
    'LegacyTimesheetEdit',
  ),
  '/timesheets/supervisor/crew/select': screen(
    () => import('#/timesheets/legacy/crew/CrewWorkerSelection'),
    'CrewWorkerSelection',
  ),
  '/timesheets/supervisor/crew/add/:userIds?': screen(
    () => import('#/timesheets/legacy/crew/NewCrewTimesheet'),
    'NewCrewTimesheet',
  ),
  '/timesheets/supervisor/:id/details': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetDetails'),
    'LegacyTimesheetDetails',
  ),
  '/timesheets/supervisor/sign/:ids': screen(
    () => import('#/timesheets/legacy/details/LegacyTimesheetSign'),
    'LegacyTimesheetSign',
  ),
  '/timesheet/failed/:dead_letter_queue_id': screen(
    () => import('#/timesheets/legacy/failed/FailedTimesheet'),
    'FailedTimesheet',
  ),
  '/timesheet/new/:id': screen(() => import('#/timesheets/pages/NewTimesheet'), 'NewTimesheet'),
  '/timesheet/new/site/:id': screen(() => import('#/timesheets/wizard/NewTimesheetSite'), 'NewTimesheetSite'),
  '/timesheet/new/role/:id': screen(() => import('#/timesheets/wizard/NewTimesheetRole'), 'NewTimesheetRole'),
  '/timesheet/new/asset/:id': screen(
    () => import('#/timesheets/wizard/NewTimesheetAsset'),
    'NewTimesheetAsset',
  ),
  '/timesheet/:id': screen(() => import('#/timesheets/pages/TimesheetDetails'), 'TimesheetDetails'),
  '/allocation/:alloc_id/asset/:id': screen(
    () => import('#/myitems/assets/AllocationAssets'),
    'AllocationAssets',
  ),
  '/myitems': screen(() => import('#/myitems/MyItemsMenu'), 'MyItemsMenu'),
  '/myitems/documents/:search?': screen(() => import('#/myitems/documents/MyDocuments'), 'MyDocuments'),
  '/myitems/assets/:search?': screen(() => import('#/myitems/assets/MyAssets'), 'MyAssets'),
  '/myitems/asset/:id/:tab/:search?': screen(() => import('#/myitems/assets/AssetDetails'), 'AssetDetails'),
  '/myitems/workers/:search?': screen(() => import('#/myitems/crew/MyCrew'), 'MyCrew'),
  '/myitems/contacts/:search?': screen(() => import('#/myitems/contacts/ContactSearch'), 'ContactSearch'),
  '/myitems/documents/:id/email': screen(
    () => import('#/myitems/documents/EmailDocumentAttachment'),
    'EmailDocumentAttachment',
  ),
  '/myitems/asset/:id/document/:documentId/email': screen(
    () => import('#/myitems/assets/EmailAssetDocumentAttachment'),
    'EmailAssetDocumentAttachment',
  ),
  '/myitems/worker/:id/:tab/:search?': screen(() => import('#/myitems/crew/CrewDetail'), 'CrewDetail'),
  '/myitems/orders/list/:search?': screen(() => import('#/myitems/orders/MyOrders'), 'MyOrders'),
  '/myitems/orders/create': screen(() => import('#/myitems/orders/CreateOrder'), 'CreateOrder'),
  '/myitems/orders/:id/details': screen(() => import('#/myitems/orders/OrderDetails'), 'OrderDetails'),
  '/myitems/crewAllocations': screen(
    () => import('#/myitems/crewAllocations/CrewAllocations'),
    'CrewAllocations',
  ),
  '/myitems/addCrewTimesheets/:crewIds': screen(
    () => import('#/myitems/crewAllocations/AddCrewTimesheets'),
    'AddCrewTimesheets',
  ),
}

/**
 * Keyed by pattern and not by address, so '/form/12' and '/form/15' would share the one entry
 * '/form/:id'. Two patterns with the same component still have an entry each: once '/login/sso' is
 * loaded, '/login/sso/:region/:token' stays undefined here until its own loader has run, though
 * the module behind both is the same. The seed for '/shifts' lets the first drawing of My Day find
 * its component without a loading page in between. The map is private to this module; loadScreen
 * adds to it and nothing takes entries out, so a screen that was once found here is found for as
 * long as the module lives.
 */
const loaded = new Map<RoutePattern, ScreenComponent>([['/shifts', MyDayScreen]])

/** The screen when its code is here. */
export const loadedScreen = (path: RoutePattern): ScreenComponent | undefined => loaded.get(path)

/**
 * The path has to be a key of the table, although the parameter type is wider and the cast keeps
 * the compiler quiet about it. For a pattern without a loader the lookup gives undefined and
 * calling it throws, which in an async function becomes a rejected promise and not an exception at
 * the call. Callers therefore follow a redirect first: loadFirstScreen asks redirectOf, and Pages
 * draws no RouteScreen while there is a redirect. A repeated call doesn't look in the map but runs
 * the loader again; an import that has already succeeded resolves to the same module, so this
 * costs little and changes nothing.
 */
export async function loadScreen(path: RoutePattern): Promise<ScreenComponent> {
  // Nobody stays on a route that only leads on.
  const component = (await screens[path as ScreenPattern]()) as ScreenComponent
  // Stored after the await, so a failed import never gets this far: the rejection goes to the
  // caller, loadedScreen keeps answering undefined, and the next call runs the loader again.
  // Storing the promise before it settled would keep a failure in the map. Calls for one path may
  // overlap, for example when loadFirstScreen and the idle loading both want '/profile'. Both then
  // store the same component, so it doesn't matter which ends first. The same holds for '/shifts',
  // which the loop also loads: its loader returns the MyDayScreen that is already here, and the
  // entry is replaced by an equal one.
  loaded.set(path, component)
  // Handed back as well as stored, because the map is a plain one that React doesn't watch: a new
  // entry alone redraws nothing. RouteScreen takes the component from this promise and puts it
  // into its own state, and that is what replaces the loading page. The idle loading and
  // loadFirstScreen have no use for the value; they call for the sake of the entry, which a
  // RouteScreen mounted later finds through loadedScreen. What comes back is the component itself
  // and not an element, so whoever keeps it in React state has to wrap it in a function, as
  // RouteScreen does.
  return component
}

/** The code that comes while the session is prepared; the screen itself tells when it can't be had. */
export function loadFirstScreen(): void {
  // An address that isn't known yet counts as '/', and one that matches no route gives undefined;
  // in both cases nothing is loaded early. For an address that matches '/form/:id', the code of
  // AddFormResult is fetched. Where the pattern leads on, the target's code is fetched instead,
  // since the pattern itself is never drawn and may have no loader. Nothing waits for this load,
  // so preparing the session isn't held up. The empty catch keeps a failure from becoming an
  // unhandled rejection; as a failed load leaves no entry, RouteScreen later starts its own
  // attempt and shows the outcome.
  const path = matchRoute(RouteStore.currentPath ?? '/')?.path
  // From the root most are led on to My Day, which is here.
  if (path && path !== '/') loadScreen(redirectOf(path) ?? path).catch(() => {})
}

// A worker who loses the connection can still open every screen.
for (const path of Object.keys(screens) as ScreenPattern[]) loadWhenIdle(() => loadScreen(path))
