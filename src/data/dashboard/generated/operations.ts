import { define } from '../documents/define'
import type * as types from './types'
import * as fragments from './fragments'
export const getTrackingAllocationById = /* @__PURE__ */ define<
  types.GetTrackingAllocationByIdQuery,
  types.GetTrackingAllocationByIdQueryVariables
>(
  'query getTrackingAllocationById($id:ID!){trackingAllocation(id:$id){...trackingAllocation}}',
  fragments.trackingAllocation,
)
export const confirmDailyLogTrackingAllocation = /* @__PURE__ */ define<
  types.ConfirmDailyLogTrackingAllocationMutation,
  types.ConfirmDailyLogTrackingAllocationMutationVariables
>(
  'mutation confirmDailyLogTrackingAllocation($id:ID!){confirmTrackingAllocation(id:$id){trackingAllocation{id status{id name}}}}',
)
export const declineDailyLogTrackingAllocation = /* @__PURE__ */ define<
  types.DeclineDailyLogTrackingAllocationMutation,
  types.DeclineDailyLogTrackingAllocationMutationVariables
>(
  'mutation declineDailyLogTrackingAllocation($id:ID!){declineTrackingAllocation(id:$id){trackingAllocation{id status{id name}}}}',
)
export const getDailyLog = /* @__PURE__ */ define<types.GetDailyLogQuery, types.GetDailyLogQueryVariables>(
  'query getDailyLog($startAt:Date$endAt:Date){dailyLogs(startAt:$startAt endAt:$endAt){...dailyLog}}',
  fragments.dailyLog,
)
export const getPayableHours = /* @__PURE__ */ define<
  types.GetPayableHoursQuery,
  types.GetPayableHoursQueryVariables
>(
  'query getPayableHours($startAt:Date$endAt:Date){dailyLogs(startAt:$startAt endAt:$endAt){...dailyLog}}',
  fragments.dailyLog,
)
export const getWorkerDayByDate = /* @__PURE__ */ define<
  types.GetWorkerDayByDateQuery,
  types.GetWorkerDayByDateQueryVariables
>('query getWorkerDayByDate($date:Date!){workerDay(date:$date){...workerDay}}', fragments.workerDay)
export const getDailyWorkerHours = /* @__PURE__ */ define<
  types.GetDailyWorkerHoursQuery,
  types.GetDailyWorkerHoursQueryVariables
>(
  'query getDailyWorkerHours($startAt:Date!){dailyWorkerHours(startAt:$startAt){...dailyWorkerHours}}',
  fragments.dailyWorkerHours,
)
export const getWorkerCalendarByDateRange = /* @__PURE__ */ define<
  types.GetWorkerCalendarByDateRangeQuery,
  types.GetWorkerCalendarByDateRangeQueryVariables
>(
  'query getWorkerCalendarByDateRange($startDate:Date!$endDate:Date!){workerCalendar(startDate:$startDate endDate:$endDate){...workerCalendar}}',
  fragments.workerCalendar,
)
export const makeUploadUrl = /* @__PURE__ */ define<
  types.MakeUploadUrlMutation,
  types.MakeUploadUrlMutationVariables
>(
  'mutation makeUploadUrl($uploadType:FileUploadType!$fileName:String!$mimeType:String!){makeFileUploadUrl(uploadType:$uploadType fileName:$fileName mimeType:$mimeType){filePath url}}',
)
export const workerLeaveRequests = /* @__PURE__ */ define<
  types.WorkerLeaveRequestsQuery,
  types.WorkerLeaveRequestsQueryVariables
>(
  'query workerLeaveRequests($timeFilter:TimeFilterEnum$before:String$after:String$first:Int$last:Int){workerLeaveRequests(timeFilter:$timeFilter before:$before after:$after first:$first last:$last){edges{node{...LeaveRequest}}pageInfo{hasNextPage startCursor endCursor}}}',
  fragments.LeaveRequest,
)
export const leaveRequestTypes = /* @__PURE__ */ define<
  types.LeaveRequestTypesQuery,
  types.LeaveRequestTypesQueryVariables
>(
  'query leaveRequestTypes($before:String$after:String$first:Int$last:Int){leaveRequestTypes(before:$before after:$after first:$first last:$last){edges{node{...LeaveRequestType}}pageInfo{hasNextPage startCursor endCursor}}}',
  fragments.LeaveRequestType,
)
export const getLeaveRequest = /* @__PURE__ */ define<
  types.GetLeaveRequestQuery,
  types.GetLeaveRequestQueryVariables
>('query getLeaveRequest($id:ID!){leaveRequest(id:$id){...LeaveRequestDetail}}', fragments.LeaveRequestDetail)
export const addWorkerLeaveRequest = /* @__PURE__ */ define<
  types.AddWorkerLeaveRequestMutation,
  types.AddWorkerLeaveRequestMutationVariables
>(
  'mutation addWorkerLeaveRequest($input:AddLeaveRequestInput!){addLeaveRequest(input:$input){leaveRequest{...LeaveRequest}}}',
  fragments.LeaveRequest,
)
export const editLeaveRequest = /* @__PURE__ */ define<
  types.EditLeaveRequestMutation,
  types.EditLeaveRequestMutationVariables
>(
  'mutation editLeaveRequest($id:ID!$input:UpdateLeaveRequestInput!){updateLeaveRequest(id:$id input:$input){leaveRequest{...LeaveRequestDetail}}}',
  fragments.LeaveRequestDetail,
)
export const cancelWorkerLeaveRequest = /* @__PURE__ */ define<
  types.CancelWorkerLeaveRequestMutation,
  types.CancelWorkerLeaveRequestMutationVariables
>(
  'mutation cancelWorkerLeaveRequest($id:ID!){cancelLeaveRequest(id:$id){leaveRequest{...LeaveRequest}}}',
  fragments.LeaveRequest,
)
export const getActivities = /* @__PURE__ */ define<
  types.GetActivitiesQuery,
  types.GetActivitiesQueryVariables
>(
  'query getActivities($first:Int$after:String$search:String$projectId:ID$excludeProjectId:ID$activityIds:[ID!]$excludeActivityIds:[ID!]){activities(first:$first after:$after search:$search projectId:$projectId excludeProjectId:$excludeProjectId activityIds:$activityIds excludeActivityIds:$excludeActivityIds){edges{cursor node{...activityEntity}}pageInfo{hasNextPage endCursor}}}',
  fragments.activityEntity,
)
export const activityCache = /* @__PURE__ */ define<
  types.ActivityCacheQuery,
  types.ActivityCacheQueryVariables
>('query activityCache{cachedActivities{...activityEntity}}', fragments.activityEntity)
export const activityChanges = /* @__PURE__ */ define<
  types.ActivityChangesQuery,
  types.ActivityChangesQueryVariables
>(
  'query activityChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){activities{update{...activityEntity}remove{...activityEntity}}}}',
  fragments.activityEntity,
)
export const getAllowances = /* @__PURE__ */ define<
  types.GetAllowancesQuery,
  types.GetAllowancesQueryVariables
>(
  'query getAllowances($search:String$first:Int$after:String){allowances(search:$search first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...allowanceEntity}}}}',
  fragments.allowanceEntity,
)
export const allowanceCache = /* @__PURE__ */ define<
  types.AllowanceCacheQuery,
  types.AllowanceCacheQueryVariables
>('query allowanceCache{cachedAllowances{...allowanceEntity}}', fragments.allowanceEntity)
export const allowanceChanges = /* @__PURE__ */ define<
  types.AllowanceChangesQuery,
  types.AllowanceChangesQueryVariables
>(
  'query allowanceChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){allowances{update{...allowanceEntity}remove{...allowanceEntity}}}}',
  fragments.allowanceEntity,
)
export const getAssets = /* @__PURE__ */ define<types.GetAssetsQuery, types.GetAssetsQueryVariables>(
  'query getAssets($search:String$roleId:Int$first:Int$after:String$assetGlobalIds:[String]$excludeAssetGlobalIds:[String]){assets(search:$search roleId:$roleId first:$first after:$after assetGlobalIds:$assetGlobalIds excludeAssetGlobalIds:$excludeAssetGlobalIds){pageInfo{hasNextPage endCursor}edges{node{...assetEntity}}}}',
  fragments.assetEntity,
)
export const assetCache = /* @__PURE__ */ define<types.AssetCacheQuery, types.AssetCacheQueryVariables>(
  'query assetCache{cachedAssets{...assetEntity}}',
  fragments.assetEntity,
)
export const assetChanges = /* @__PURE__ */ define<types.AssetChangesQuery, types.AssetChangesQueryVariables>(
  'query assetChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){assets{update{...assetEntity}remove{...assetEntity}}}}',
  fragments.assetEntity,
)
export const getForms = /* @__PURE__ */ define<types.GetFormsQuery, types.GetFormsQueryVariables>(
  'query getForms($first:Int$after:String$search:String$formIds:[ID!]$excludeFormIds:[ID!]){forms(first:$first after:$after search:$search formIds:$formIds excludeFormIds:$excludeFormIds){pageInfo{hasNextPage endCursor}edges{node{...formEntity}}}}',
  fragments.formEntity,
)
export const formCache = /* @__PURE__ */ define<types.FormCacheQuery, types.FormCacheQueryVariables>(
  'query formCache{cachedForms{...formEntity}}',
  fragments.formEntity,
)
export const formChanges = /* @__PURE__ */ define<types.FormChangesQuery, types.FormChangesQueryVariables>(
  'query formChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){forms{update{...formEntity}remove{...formEntity}}}}',
  fragments.formEntity,
)
export const getWorkerRoles = /* @__PURE__ */ define<
  types.GetWorkerRolesQuery,
  types.GetWorkerRolesQueryVariables
>(
  'query getWorkerRoles($first:Int$after:String$input:WorkerRolesInput){workerRoles(first:$first after:$after input:$input){edges{node{...workerRoleEntity}}pageInfo{hasNextPage endCursor}}}',
  fragments.workerRoleEntity,
)
export const workerRoleCache = /* @__PURE__ */ define<
  types.WorkerRoleCacheQuery,
  types.WorkerRoleCacheQueryVariables
>('query workerRoleCache{cachedWorkerRoles{...workerRoleEntity}}', fragments.workerRoleEntity)
export const workerRoleChanges = /* @__PURE__ */ define<
  types.WorkerRoleChangesQuery,
  types.WorkerRoleChangesQueryVariables
>(
  'query workerRoleChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){workerRoles{update{...workerRoleEntity}remove{...workerRoleEntity}}}}',
  fragments.workerRoleEntity,
)
export const getSites = /* @__PURE__ */ define<types.GetSitesQuery, types.GetSitesQueryVariables>(
  'query getSites($first:Int$after:String$input:SitesQueryInput){sites(first:$first after:$after input:$input){edges{node{...siteEntity}}pageInfo{endCursor hasNextPage hasPreviousPage}}}',
  fragments.siteEntity,
)
export const siteCache = /* @__PURE__ */ define<types.SiteCacheQuery, types.SiteCacheQueryVariables>(
  'query siteCache{cachedSites{...siteEntity}}',
  fragments.siteEntity,
)
export const siteChanges = /* @__PURE__ */ define<types.SiteChangesQuery, types.SiteChangesQueryVariables>(
  'query siteChanges($modifiedAfter:DateTime){offlineChanges(modifiedAfter:$modifiedAfter){sites{update{...siteEntity}remove{...siteEntity}}}}',
  fragments.siteEntity,
)
export const getProjectActivities = /* @__PURE__ */ define<
  types.GetProjectActivitiesQuery,
  types.GetProjectActivitiesQueryVariables
>(
  'query getProjectActivities($projectId:ID){projectActivities(projectId:$projectId)@client{...activityEntity}}',
  fragments.activityEntity,
)
export const getActivitiesWithUnitOfMeasure = /* @__PURE__ */ define<
  types.GetActivitiesWithUnitOfMeasureQuery,
  types.GetActivitiesWithUnitOfMeasureQueryVariables
>(
  'query getActivitiesWithUnitOfMeasure{activitiesWithUnitOfMeasure@client{...activityEntity}}',
  fragments.activityEntity,
)
export const getNearbySites = /* @__PURE__ */ define<
  types.GetNearbySitesQuery,
  types.GetNearbySitesQueryVariables
>(
  'query getNearbySites($first:Int$input:SitesQueryInput){sites(first:$first input:$input){edges{node{...siteEntity distance{value unit}}}}}',
  fragments.siteEntity,
)
export const getMaterials = /* @__PURE__ */ define<types.GetMaterialsQuery, types.GetMaterialsQueryVariables>(
  'query getMaterials($search:String$first:Int$after:String){materials(search:$search first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...materialEntity}}}}',
  fragments.materialEntity,
)
export const getSuppliers = /* @__PURE__ */ define<types.GetSuppliersQuery, types.GetSuppliersQueryVariables>(
  'query getSuppliers($search:String$first:Int$after:String){supplierSummaries(search:$search first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...supplierEntity}}}}',
  fragments.supplierEntity,
)
export const getOrderAttachment = /* @__PURE__ */ define<
  types.GetOrderAttachmentQuery,
  types.GetOrderAttachmentQueryVariables
>('query getOrderAttachment($id:ID!){orderAttachment(id:$id){id url}}')
export const getOrderProjectDocument = /* @__PURE__ */ define<
  types.GetOrderProjectDocumentQuery,
  types.GetOrderProjectDocumentQueryVariables
>(
  'query getOrderProjectDocument($projectDocumentId:ID!$orderId:ID!){orderProjectDocument(projectDocumentId:$projectDocumentId orderId:$orderId){id label url}}',
)
export const getOrderMessages = /* @__PURE__ */ define<
  types.GetOrderMessagesQuery,
  types.GetOrderMessagesQueryVariables
>(
  'query getOrderMessages($orderId:Int!){orderJournals(identifier:$orderId){edges{node{...OrderJournal}}}}',
  fragments.OrderJournal,
)
export const addOrderMessage = /* @__PURE__ */ define<
  types.AddOrderMessageMutation,
  types.AddOrderMessageMutationVariables
>(
  'mutation addOrderMessage($input:AddOrderJournalInput!){addOrderJournal(input:$input){journal{...OrderJournal}}}',
  fragments.OrderJournal,
)
export const workerOrdersByDate = /* @__PURE__ */ define<
  types.WorkerOrdersByDateQuery,
  types.WorkerOrdersByDateQueryVariables
>(
  'query workerOrdersByDate($date:Date!$after:String$first:Int){workerOrders(date:$date after:$after first:$first){edges{node{...workerOrderDetails}}pageInfo{hasNextPage endCursor}}}',
  fragments.workerOrderDetails,
)
export const workerOrderShifts = /* @__PURE__ */ define<
  types.WorkerOrderShiftsQuery,
  types.WorkerOrderShiftsQueryVariables
>(
  'query workerOrderShifts($orderId:ID!$after:String$first:Int){workerOrderShifts(orderId:$orderId after:$after first:$first){edges{node{...workerOrderShiftDetails}}pageInfo{hasNextPage endCursor}}}',
  fragments.workerOrderShiftDetails,
)
export const workerRequestShift = /* @__PURE__ */ define<
  types.WorkerRequestShiftMutation,
  types.WorkerRequestShiftMutationVariables
>('mutation workerRequestShift($shiftId:ID!){requestShift(shiftId:$shiftId){shift{id}}}')
export const getOrderProgress = /* @__PURE__ */ define<
  types.GetOrderProgressQuery,
  types.GetOrderProgressQueryVariables
>(
  'query getOrderProgress($orderId:ID!$progressAsOf:Date!){orderProgress(orderId:$orderId progressAsOf:$progressAsOf){edges{node{...orderActivityProgress}}}}',
  fragments.orderActivityProgress,
)
export const getOrderQuantities = /* @__PURE__ */ define<
  types.GetOrderQuantitiesQuery,
  types.GetOrderQuantitiesQueryVariables
>(
  'query getOrderQuantities($dbId:Int$date:Date){order(dbId:$dbId){id orderId quantities{output{...OutputQuantity}}}}',
  fragments.OutputQuantity,
)
export const getSiteDiary = /* @__PURE__ */ define<types.GetSiteDiaryQuery, types.GetSiteDiaryQueryVariables>(
  'query getSiteDiary($id:Int$date:Date){siteDiary(dbId:$id){order{orderId quantities{output{...OutputQuantity}}}outputActual{amount percentage comment progress{amount percentage}images{id url}}}}',
  fragments.OutputQuantity,
)
export const SiteDiaryActualQuantities = /* @__PURE__ */ define<
  types.SiteDiaryActualQuantitiesMutation,
  types.SiteDiaryActualQuantitiesMutationVariables
>(
  'mutation SiteDiaryActualQuantities($input:SaveSiteDiaryActualQuantitiesInput!$siteDiaryIdentifier:SaveNewSiteDiaryIdentifier$siteDiaryId:ID){saveSiteDiaryActualQuantities(input:$input newSiteDiaryIdentifier:$siteDiaryIdentifier siteDiaryId:$siteDiaryId){siteDiary{siteDiaryDbId}}}',
)
export const getOrderShifts = /* @__PURE__ */ define<
  types.GetOrderShiftsQuery,
  types.GetOrderShiftsQueryVariables
>(
  'query getOrderShifts($orderDbId:Int){order(dbId:$orderDbId){...shiftsOrder}shifts(orderDbId:$orderDbId){...orderShift}}',
  fragments.shiftsOrder,
  fragments.orderShift,
)
export const getShiftDetails = /* @__PURE__ */ define<
  types.GetShiftDetailsQuery,
  types.GetShiftDetailsQueryVariables
>(
  'query getShiftDetails($shiftId:ID$allocationsFirst:Int$allocationsAfter:String){shifts(shiftId:$shiftId){id startAt endAt orderRoleId workerRole{id workerRoleId requirements}allocations(first:$allocationsFirst after:$allocationsAfter){edges{node{__typename ...on WorkerAllocation{...workerAllocationFields}...on AssetAllocation{...assetAllocationFields}...on OperatorAllocation{...operatorAllocationFields}}}pageInfo{endCursor hasNextPage}}}}',
  fragments.workerAllocationFields,
  fragments.assetAllocationFields,
  fragments.operatorAllocationFields,
)
export const recommendedWorkersForShift = /* @__PURE__ */ define<
  types.RecommendedWorkersForShiftQuery,
  types.RecommendedWorkersForShiftQueryVariables
>(
  'query recommendedWorkersForShift($shiftDateTimeRanges:[DateTimeRangeInput]!$orderRoleId:ID!$first:Int$after:String){recommendedWorkers(shiftDateTimeRanges:$shiftDateTimeRanges orderRoleId:$orderRoleId first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...ConstrainedWorker}}}}',
  fragments.ConstrainedWorker,
)
export const otherWorkers = /* @__PURE__ */ define<types.OtherWorkersQuery, types.OtherWorkersQueryVariables>(
  'query otherWorkers($excludeWorkerIds:[Int]$first:Int$after:String){workers(excludeWorkerIds:$excludeWorkerIds first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...OtherWorker}}}}',
  fragments.OtherWorker,
)
export const recommendedAssetsForShift = /* @__PURE__ */ define<
  types.RecommendedAssetsForShiftQuery,
  types.RecommendedAssetsForShiftQueryVariables
>(
  'query recommendedAssetsForShift($shiftDateTimeRanges:[DateTimeRangeInput]!$orderRoleId:ID!$first:Int$after:String){recommendedAssets(shiftDateTimeRanges:$shiftDateTimeRanges orderRoleId:$orderRoleId first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...ConstrainedAsset}}}}',
  fragments.ConstrainedAsset,
)
export const otherAssets = /* @__PURE__ */ define<types.OtherAssetsQuery, types.OtherAssetsQueryVariables>(
  'query otherAssets($excludeAssetIds:[Int]$first:Int$after:String){assets(excludeAssetIds:$excludeAssetIds first:$first after:$after){pageInfo{hasNextPage endCursor}edges{node{...OtherAsset}}}}',
  fragments.OtherAsset,
)
export const pushOrderShifts = /* @__PURE__ */ define<
  types.PushOrderShiftsMutation,
  types.PushOrderShiftsMutationVariables
>(
  'mutation pushOrderShifts($orderId:ID$pushDate:Date!){pushOrderShiftsFromDate(orderId:$orderId pushDate:$pushDate){orderId}}',
)
export const allocateResources = /* @__PURE__ */ define<
  types.AllocateResourcesMutation,
  types.AllocateResourcesMutationVariables
>(
  'mutation allocateResources($input:AllocateResourcesToShiftInput!){allocateResourcesToShift(input:$input){allocations{__typename ...on WorkerAllocation{...workerAllocationFields}...on AssetAllocation{...assetAllocationFields}...on OperatorAllocation{...operatorAllocationFields}}}}',
  fragments.workerAllocationFields,
  fragments.assetAllocationFields,
  fragments.operatorAllocationFields,
)
export const deleteMultipleAllocations = /* @__PURE__ */ define<
  types.DeleteMultipleAllocationsMutation,
  types.DeleteMultipleAllocationsMutationVariables
>('mutation deleteMultipleAllocations($ids:[Int!]!){deleteAllocations(ids:$ids){ids}}')
export const requestPasswordReset = /* @__PURE__ */ define<
  types.RequestPasswordResetMutation,
  types.RequestPasswordResetMutationVariables
>(
  'mutation requestPasswordReset($clientId:String!$username:String!){requestPasswordReset(clientId:$clientId username:$username){success}}',
)
export const getAllocationDetails = /* @__PURE__ */ define<
  types.GetAllocationDetailsQuery,
  types.GetAllocationDetailsQueryVariables
>(
  'query getAllocationDetails($id:ID!){planningAllocation(id:$id){id allocation{...on PlanningWorkerAllocation{...planningWorkerAllocationSignalDetails}...on PlanningOperatorAllocation{...planningOperatorAllocationSignalDetails}...on PlanningAssetAllocation{...planningAssetAllocationSignalDetails}}}}',
  fragments.planningWorkerAllocationSignalDetails,
  fragments.planningOperatorAllocationSignalDetails,
  fragments.planningAssetAllocationSignalDetails,
)
export const getSupervisorSiteDiary = /* @__PURE__ */ define<
  types.GetSupervisorSiteDiaryQuery,
  types.GetSupervisorSiteDiaryQueryVariables
>(
  'query getSupervisorSiteDiary($siteDiaryIdentifier:SiteDiaryIdentifier!$oneDayBefore:Date!$includeAssetTrackingAllocations:Boolean){supervisorTimesheets(siteDiaryIdentifier:$siteDiaryIdentifier){timesheets{...supervisorTimesheet}}supervisorTrackingAllocations(siteDiaryIdentifier:$siteDiaryIdentifier includeAsset:$includeAssetTrackingAllocations){trackingAllocations{...supervisorTrackingAllocation}}supervisorSiteDiary(siteDiaryIdentifier:$siteDiaryIdentifier){...supervisorSiteDiary}}',
  fragments.supervisorTimesheet,
  fragments.supervisorTrackingAllocation,
  fragments.supervisorSiteDiary,
)
export const getSupervisorTimesheetById = /* @__PURE__ */ define<
  types.GetSupervisorTimesheetByIdQuery,
  types.GetSupervisorTimesheetByIdQueryVariables
>(
  'query getSupervisorTimesheetById($id:String!){supervisorTimesheet(id:$id)@client{...supervisorTimesheet}}',
  fragments.supervisorTimesheet,
)
export const saveSiteDiary = /* @__PURE__ */ define<
  types.SaveSiteDiaryMutation,
  types.SaveSiteDiaryMutationVariables
>(
  'mutation saveSiteDiary($siteDiaryIdentifier:SiteDiaryIdentifier!$input:SupervisorSaveSiteDiaryInput!){supervisorSaveSiteDiary(siteDiaryIdentifier:$siteDiaryIdentifier input:$input){id newNoteIds newMaterialTransactionIds newTimesheetIds newOrderActivityActualsImages{orderActivityActualId newImages{id filePath}}}}',
)
export const submitSiteDiary = /* @__PURE__ */ define<
  types.SubmitSiteDiaryMutation,
  types.SubmitSiteDiaryMutationVariables
>(
  'mutation submitSiteDiary($siteDiaryIdentifier:SiteDiaryIdentifier!$completedAt:DateTime!$supervisorSignature:String$clientName:String$clientSignature:String$weather:[SiteDiaryWeatherInput]$emails:[String]){supervisorSubmitSiteDiary(siteDiaryIdentifier:$siteDiaryIdentifier completedAt:$completedAt supervisorSignature:$supervisorSignature clientName:$clientName clientSignature:$clientSignature weather:$weather emails:$emails){id}}',
)
export const deleteSD = /* @__PURE__ */ define<types.DeleteSDMutation, types.DeleteSDMutationVariables>(
  'mutation deleteSD($siteDiaryId:ID!){deleteSiteDiary(siteDiaryId:$siteDiaryId){siteDiaryId}}',
)
export const initialiseSiteDiaryEntry = /* @__PURE__ */ define<
  types.InitialiseSiteDiaryEntryMutation,
  types.InitialiseSiteDiaryEntryMutationVariables
>(
  'mutation initialiseSiteDiaryEntry($date:Date!$orderDbId:Int!){initialiseSiteDiary(date:$date orderDbId:$orderDbId){siteDiary{id siteDiaryDbId}}}',
)
export const supervisorShifts = /* @__PURE__ */ define<
  types.SupervisorShiftsQuery,
  types.SupervisorShiftsQueryVariables
>(
  'query supervisorShifts($date:Date!){supervisorOrders(date:$date){edges{node{id orderId name client{name}project{name address coordinates{latitude longitude}placesOfInterest{label coordinates{latitude longitude}}geofences{boundary{latitude longitude}}supervisors}locationOne{location coordinates{latitude longitude}}siteDiaries(date:$date){edges{node{...shiftSiteDiary}}}orderRoles{edges{node{id shifts(startDate:$date endDate:$date){edges{node{startAt endAt}}}}}}}}}}',
  fragments.shiftSiteDiary,
)
export const supervisorOrdersByDate = /* @__PURE__ */ define<
  types.SupervisorOrdersByDateQuery,
  types.SupervisorOrdersByDateQueryVariables
>(
  'query supervisorOrdersByDate($date:Date!$search:String){supervisorOrders(date:$date search:$search){edges{node{...supervisorOrderDetails}}}}',
  fragments.supervisorOrderDetails,
)
export const getPendingSubmissionTimesheets = /* @__PURE__ */ define<
  types.GetPendingSubmissionTimesheetsQuery,
  types.GetPendingSubmissionTimesheetsQueryVariables
>(
  'query getPendingSubmissionTimesheets{pendingSubmissionTimesheets@client{...timesheet}}',
  fragments.timesheet,
)
export const getInProgressTimesheetById = /* @__PURE__ */ define<
  types.GetInProgressTimesheetByIdQuery,
  types.GetInProgressTimesheetByIdQueryVariables
>(
  'query getInProgressTimesheetById($id:String!){inProgressTimesheet(id:$id)@client{...timesheet}}',
  fragments.timesheet,
)
export const getCaptureDocket = /* @__PURE__ */ define<
  types.GetCaptureDocketQuery,
  types.GetCaptureDocketQueryVariables
>('query getCaptureDocket($id:ID!){capturedDocket(id:$id){url}}')
export const getDefaultActivity = /* @__PURE__ */ define<
  types.GetDefaultActivityQuery,
  types.GetDefaultActivityQueryVariables
>(
  'query getDefaultActivity($projectId:ID$orderId:Int){defaultActivity(projectId:$projectId orderId:$orderId)@client{...activityEntity}}',
  fragments.activityEntity,
)
export const getSystemBreakActivity = /* @__PURE__ */ define<
  types.GetSystemBreakActivityQuery,
  types.GetSystemBreakActivityQueryVariables
>('query getSystemBreakActivity{systemBreakActivity@client{...activityEntity}}', fragments.activityEntity)
export const saveDailyLogTimesheet = /* @__PURE__ */ define<
  types.SaveDailyLogTimesheetMutation,
  types.SaveDailyLogTimesheetMutationVariables
>(
  'mutation saveDailyLogTimesheet($input:AddTimesheetInput!){addTimesheet(input:$input){timesheet{id timesheetId}}}',
)
export const updateDailyLogTimesheet = /* @__PURE__ */ define<
  types.UpdateDailyLogTimesheetMutation,
  types.UpdateDailyLogTimesheetMutationVariables
>(
  'mutation updateDailyLogTimesheet($timesheetId:ID!$input:UpdateTimesheetInput!){updateTimesheet(timesheetId:$timesheetId input:$input){timesheet{id}}}',
)
export const submitDailyLogTimesheets = /* @__PURE__ */ define<
  types.SubmitDailyLogTimesheetsMutation,
  types.SubmitDailyLogTimesheetsMutationVariables
>(
  'mutation submitDailyLogTimesheets($timesheetIds:[ID!]!$input:SubmitTimesheetsInput!){submitTimesheets(timesheetIds:$timesheetIds input:$input){timesheets{...timesheet}}}',
  fragments.timesheet,
)
export const workers = /* @__PURE__ */ define<types.WorkersQuery, types.WorkersQueryVariables>(
  'query workers($excludeWorkerIds:[Int]$first:Int$after:String$search:String){workers(excludeWorkerIds:$excludeWorkerIds first:$first after:$after search:$search){pageInfo{hasNextPage endCursor}edges{node{...Worker}}}}',
  fragments.Worker,
)
export const getMyWorkerDetails = /* @__PURE__ */ define<
  types.GetMyWorkerDetailsQuery,
  types.GetMyWorkerDetailsQueryVariables
>('query getMyWorkerDetails($id:ID!){worker(id:$id){...myWorker}}', fragments.myWorker)
