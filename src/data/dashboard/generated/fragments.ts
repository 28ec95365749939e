/*
 * Declares the GraphQL fragments of the dashboard API, each as a typed document that define makes
 * from a one-line text. Nothing is parsed at import: a text is read when the definitions of its
 * document are first asked for, and the documents passed after the text supply the fragments that
 * it spreads. A constant must be initialised before it is passed on, so a fragment stands below
 * those it uses. The PURE marks let a bundler drop the documents that nothing refers to.
 */
import { define } from '../documents/define'
import type * as types from './types'
export const contact = /* @__PURE__ */ define<types.ContactFragment>(
  'fragment contact on Contact{id firstName lastName officePhone mobilePhone email}',
)
export const orderAttachment = /* @__PURE__ */ define<types.OrderAttachmentFragment>(
  'fragment orderAttachment on OrderAttachment{id name size}',
)
/**
 * Asks a project for its two ids only. A project that came with an activity alone therefore lacks
 * the name, coordinates and address that the fragment `project` reads.
 */
export const activityProject = /* @__PURE__ */ define<types.ActivityProjectFragment>(
  'fragment activityProject on Project{id projectId __typename}',
)
/**
 * The spread in the text and the argument belong together: the text only names activityProject,
 * and the argument brings its definition. With the spread alone the document would name an unknown
 * fragment and be invalid.
 */
export const activityEntity = /* @__PURE__ */ define<types.ActivityEntityFragment>(
  'fragment activityEntity on Activity{__typename id name activityId sortOrder isPayable isSystem unitOfMeasureLabel externalId projects{...activityProject}}',
  activityProject,
)
/**
 * Only direct spreads are passed, as each brings its own. The definitions come out as order,
 * contact, orderAttachment, activityEntity and activityProject, the last one by way of
 * activityEntity.
 */
export const order = /* @__PURE__ */ define<types.OrderFragment>(
  'fragment order on Order{id name orderId externalJobNumber contacts{edges{node{...contact}}}attachments{edges{node{...orderAttachment}}}projectDocuments{edges{node{id label}}}locationOne{location coordinates{latitude longitude}}locationTwo{location coordinates{latitude longitude}}poNumber comments orderActivities{edges{node{activity{...activityEntity}}}}}',
  contact,
  orderAttachment,
  activityEntity,
)
export const client = /* @__PURE__ */ define<types.ClientFragment>(
  'fragment client on Client{__typename id clientId name isActive}',
)
export const project = /* @__PURE__ */ define<types.ProjectFragment>(
  'fragment project on Project{__typename id projectId name coordinates{latitude longitude}address}',
)
/**
 * Reads more of the project than siteEntity does: places of interest, geofences and supervisors. A
 * site that was fetched through siteEntity alone cannot fill this fragment. The field `project`
 * and the fragment `project` share a name without conflict, since a spread is marked by its dots.
 */
export const siteForTrackingAllocation = /* @__PURE__ */ define<types.SiteForTrackingAllocationFragment>(
  'fragment siteForTrackingAllocation on Site{__typename id name location client{...client}project{...project placesOfInterest{id label coordinates{latitude longitude}}geofences{id boundary{latitude longitude}}supervisors}}',
  client,
  project,
)
export const workerRole = /* @__PURE__ */ define<types.WorkerRoleFragment>(
  'fragment workerRole on WorkerRole{id workerRoleId name requirements}',
)
/**
 * The small part of a timesheet that trackingAllocation reads through its local `timesheet` field.
 * It cannot be the whole `timesheet` fragment, because that one spreads trackingAllocation and
 * GraphQL forbids fragments that lead back to themselves. The activities are picked by hand and
 * lack the projects, unit label and external id of activityEntity.
 */
export const activitiesAndCompletedAt = /* @__PURE__ */ define<types.ActivitiesAndCompletedAtFragment>(
  'fragment activitiesAndCompletedAt on Timesheet{id completedAt activities{...on Labour{id timesheetTimeId startAt endAt activity{__typename id name activityId sortOrder isPayable isSystem}}...on Break{id timesheetTimeId startAt endAt minutes activity{__typename id name activityId sortOrder isPayable isSystem}}}}',
)
export const form = /* @__PURE__ */ define<types.FormFragment>(
  'fragment form on Form{id formId title collaborative}',
)
/**
 * The people who created, modified or locked a result are read with the same three fields. Of past
 * versions only the creator is read, and neither they nor the lock are asked for an id.
 */
export const formResult = /* @__PURE__ */ define<types.FormResultFragment>(
  'fragment formResult on FormResult{id formResultDbId form{...form}createdAt createdBy{id workerId fullName}modifiedAt modifiedBy{id workerId fullName}status{id name label}pastVersions{createdBy{id workerId fullName}}lock{lockedBy{id workerId fullName}expireAt}}',
  form,
)
/**
 * Here `form` arrives twice, directly and through formResult. A document keeps its definitions
 * once they are parsed, so both are the same object and the set in define leaves one: own, form,
 * formResult. The fragment asks for trackingAllocationId but not for `id`; the two fragments that
 * spread it, trackingAllocation and supervisorTrackingAllocation, ask for `id` themselves.
 */
export const trackingAllocationFormResults =
  /* @__PURE__ */ define<types.TrackingAllocationFormResultsFragment>(
    'fragment trackingAllocationFormResults on TrackingAllocation{trackingAllocationId requiredForms{...form}nonRequiredForms{...form}myFormResults{...formResult}collaborativeOrderFormResults{...formResult}}',
    form,
    formResult,
  )
/**
 * The allocations of the team's workers are picked by hand with few fields. Spreading
 * trackingAllocation here would close a circle, since that fragment spreads team. The size given
 * to avatarUrl is part of the request: asking for avatarUrl without it in the same selection would
 * conflict unless one of them had an alias.
 */
export const team = /* @__PURE__ */ define<types.TeamFragment>(
  'fragment team on Team{workers{worker{id fullName contactPhone email avatarUrl(size:THUMBNAIL)}trackingAllocations{id status{id name}asset{__typename id assetId}workerRole{id workerRoleId name}startAt endAt}}assets{__typename id assetId}}',
)
export const trackingAllocation = /* @__PURE__ */ define<types.TrackingAllocationFragment>(
  'fragment trackingAllocation on TrackingAllocation{id status{id name color}trackingAllocationId asset{__typename id name assetId}order{...order}site{...siteForTrackingAllocation}shift{id startAt endAt description orderRoleId workerRole{...workerRole isSupervisor}}checkedInAt checkedInAtTz checkedInCoordinates{latitude longitude}checkedOutAt checkedOutAtTz checkedOutCoordinates{latitude longitude}timesheetGlobalId timesheet@client{...activitiesAndCompletedAt}showInFeed@client allocationTimesheetId:timesheetId ...trackingAllocationFormResults team{...team}}',
  order,
  siteForTrackingAllocation,
  workerRole,
  activitiesAndCompletedAt,
  trackingAllocationFormResults,
  team,
)
export const allocationStatus = /* @__PURE__ */ define<types.AllocationStatusFragment>(
  'fragment allocationStatus on AllocationStatus{id name color}',
)
/**
 * The lighter reading of a site, used for timesheets and site diaries. A record filled by
 * siteForTrackingAllocation has all of these fields, but not the other way round.
 */
export const siteEntity = /* @__PURE__ */ define<types.SiteEntityFragment>(
  'fragment siteEntity on Site{__typename id name location client{...client}project{...project}}',
  client,
  project,
)
export const assetTime = /* @__PURE__ */ define<types.AssetTimeFragment>(
  'fragment assetTime on TimesheetAssetTime{id timesheetTimeId useTimesheetTime startAt endAt asset{__typename id name assetId}}',
)
/**
 * Has the same fields as supervisorLabour. The two are separate texts, so a field added to one
 * does not reach the other.
 */
export const labour = /* @__PURE__ */ define<types.LabourFragment>(
  'fragment labour on Labour{id timesheetTimeId startAt endAt activity{...activityEntity}}',
  activityEntity,
)
/**
 * `break` is a reserved word and cannot name a constant, hence the underscore. GraphQL has no such
 * restriction, so the fragment itself is called break and is spread under that name.
 */
const break_ = /* @__PURE__ */ define<types.BreakFragment>(
  'fragment break on Break{id timesheetTimeId startAt endAt minutes activity{...activityEntity}}',
  activityEntity,
)
/**
 * An exported name may be a reserved word, which lets others write `fragments.break`.
 */
export { break_ as break }
export const capturedDocket = /* @__PURE__ */ define<types.CapturedDocketFragment>(
  'fragment capturedDocket on CapturedDocket{id number filePath}',
)
export const timesheet = /* @__PURE__ */ define<types.TimesheetFragment>(
  'fragment timesheet on Timesheet{id timesheetId date payableHours startAt endAt statusV2@client isApproved completedAt signature signatureName clientSignature clientSignatureName breakMinutes activityCount@client breakCount@client location coordinates{latitude longitude}site{...siteEntity}siteDiary{isClientApproved createdBy{fullName}}workerRole{...workerRole}asset{__typename id assetId name}assetTimes{...assetTime}activities{...on Labour{...labour}...on Break{...break}}allowances{id name allowanceId}comments trackingAllocation{...trackingAllocation}capturedDocket{...capturedDocket}digitalDocket{id digitalDocketDbId docket{id docketId title}}modifiedBy{id userId fullName}createdBy{id userId fullName}}',
  siteEntity,
  workerRole,
  assetTime,
  labour,
  break_,
  trackingAllocation,
  capturedDocket,
)
/**
 * A day has no id of its own in this reading: its date is asked for twice, once under the alias
 * `id`, so 2024-05-01 comes as both `id` and `date`. The feed mixes timesheets and allocations,
 * and `__typename` tells them apart. trackingAllocation also comes with timesheet, and the repeats
 * are dropped.
 */
export const dailyLog = /* @__PURE__ */ define<types.DailyLogFragment>(
  'fragment dailyLog on DailyLog{id:date date payableHours@client feed{__typename ...on Timesheet{...timesheet}...on TrackingAllocation{...trackingAllocation}}}',
  timesheet,
  trackingAllocation,
)
/**
 * Uses the date as `id` just as dailyLog does, but keeps allocations and timesheets in two lists
 * of one type each, so no branches are needed.
 */
export const workerDay = /* @__PURE__ */ define<types.WorkerDayFragment>(
  'fragment workerDay on WorkerDay{id:date date trackingAllocations{...trackingAllocation}timesheets{...timesheet}}',
  trackingAllocation,
  timesheet,
)
/**
 * Unlike dailyLog and workerDay, this has the date under its own name only and asks for no `id`.
 */
export const dailyWorkerHours = /* @__PURE__ */ define<types.DailyWorkerHoursFragment>(
  'fragment dailyWorkerHours on DailyWorkerHours{date submittedHours hasTimesheetInProgress}',
)
/**
 * Here trackingAllocations has no selection of its own, which GraphQL allows only for leaf values.
 * It does not hold the objects that the fragment trackingAllocation reads.
 */
export const workerCalendar = /* @__PURE__ */ define<types.WorkerCalendarFragment>(
  'fragment workerCalendar on WorkerCalendar{trackingAllocations}',
)
/**
 * Fragments and types are named apart in GraphQL, so this one may bear the name of the type it
 * reads.
 */
export const LeaveRequestType = /* @__PURE__ */ define<types.LeaveRequestTypeFragment>(
  'fragment LeaveRequestType on LeaveRequestType{id type label}',
)
export const LeaveRequest = /* @__PURE__ */ define<types.LeaveRequestFragment>(
  'fragment LeaveRequest on LeaveRequest{id leaveRequestId type{...LeaveRequestType}status startAt endAt comments}',
  LeaveRequestType,
)
/**
 * Repeats the fields of LeaveRequest instead of spreading it, and adds the people, the response
 * and the attachment. What was fetched with it can also fill the short fragment; a field added
 * there must be added here too for that to stay true.
 */
export const LeaveRequestDetail = /* @__PURE__ */ define<types.LeaveRequestDetailFragment>(
  'fragment LeaveRequestDetail on LeaveRequest{id leaveRequestId type{...LeaveRequestType}user{id fullName}createdBy{id fullName}respondedBy{id fullName}respondedAt status startAt endAt createdAt comments attachmentUrl description}',
  LeaveRequestType,
)
export const allowanceEntity = /* @__PURE__ */ define<types.AllowanceEntityFragment>(
  'fragment allowanceEntity on Allowance{__typename id allowanceId sortOrder name}',
)
/**
 * The image is asked for with a size, unlike in assetResource and OtherAsset. By default Apollo's
 * cache files a field under its name and arguments, so one image does not stand in for the other.
 */
export const assetEntity = /* @__PURE__ */ define<types.AssetEntityFragment>(
  'fragment assetEntity on Asset{__typename id assetId name description make model registrationNumber year serialNumber usage image(size:THUMBNAIL){url}suppliers{id name}}',
)
/**
 * Adds only the `__typename` to `form`, by which an entity can be told from others in a mixed
 * list.
 */
export const formEntity = /* @__PURE__ */ define<types.FormEntityFragment>(
  'fragment formEntity on Form{__typename ...form}',
  form,
)
/**
 * Goes beyond workerRole by the assets that belong to the role, of which just the ids are read.
 */
export const workerRoleEntity = /* @__PURE__ */ define<types.WorkerRoleEntityFragment>(
  'fragment workerRoleEntity on WorkerRole{__typename id workerRoleId name requirements assets{edges{node{id assetId}}}}',
)
export const materialEntity = /* @__PURE__ */ define<types.MaterialEntityFragment>(
  'fragment materialEntity on Material{__typename id name rate}',
)
/**
 * The server's field is `label`; the alias hands it to readers as `name`. Apollo's cache stores a
 * field under its real name, so the record itself holds `label`.
 */
export const supplierEntity = /* @__PURE__ */ define<types.SupplierEntityFragment>(
  'fragment supplierEntity on SupplierSummary{id name:label}',
)
export const workerOrderDetails = /* @__PURE__ */ define<types.WorkerOrderDetailsFragment>(
  'fragment workerOrderDetails on Order{id orderId name startAt endAt project{id name}client{id name}locationOne{coordinates{latitude longitude}}status{id name}totalOrderRoleCount totalShiftCount}',
)
/**
 * Reads ShiftNode, whereas orderShift reads Shift. A fragment applies to its own type, so the two
 * cannot replace each other.
 */
export const workerOrderShiftDetails = /* @__PURE__ */ define<types.WorkerOrderShiftDetailsFragment>(
  'fragment workerOrderShiftDetails on ShiftNode{id startAt endAt workerRole{id workerRoleId name}description isRequested}',
)
export const OrderJournal = /* @__PURE__ */ define<types.OrderJournalFragment>(
  'fragment OrderJournal on OrderJournal{id comment addedAt attachment{path url}createdBy{avatarUrl}actionedBy displayInMobile}',
)
export const orderActivityProgress = /* @__PURE__ */ define<types.OrderActivityProgressFragment>(
  'fragment orderActivityProgress on OrderActivityProgress{id activityId budgetedAmount actualAmount}',
)
/**
 * Uses the variable `$date` without declaring it, as a fragment cannot. Every operation that
 * spreads this must declare `$date`, or the server will reject it.
 */
export const OutputQuantity = /* @__PURE__ */ define<types.OutputQuantityFragment>(
  'fragment OutputQuantity on OutputQuantity{expectedAmount description{name}unit{code}progress(until:$date){amount percentage}}',
)
export const shiftsOrder = /* @__PURE__ */ define<types.ShiftsOrderFragment>(
  'fragment shiftsOrder on Order{id orderId startAt endAt status{name}}',
)
/**
 * The worker role is asked for by workerRoleId and name, without `id`. The workers' status has a
 * required number besides the allocated one; the assets' status has none.
 */
export const orderShift = /* @__PURE__ */ define<types.OrderShiftFragment>(
  'fragment orderShift on Shift{id startAt endAt description workerRole{workerRoleId name}workersStatus{required allocated status}assetsStatus{allocated status}}',
)
/**
 * Worker and OtherWorker read the same three fields of the same type, so a record that fills one
 * of them fills all three.
 */
export const workerResource = /* @__PURE__ */ define<types.WorkerResourceFragment>(
  'fragment workerResource on Worker{id fullName avatarUrl}',
)
export const assetResource = /* @__PURE__ */ define<types.AssetResourceFragment>(
  'fragment assetResource on Asset{id assetId name image{url}}',
)
export const workerAllocationFields = /* @__PURE__ */ define<types.WorkerAllocationFieldsFragment>(
  'fragment workerAllocationFields on WorkerAllocation{id worker{...workerResource}}',
  workerResource,
)
export const assetAllocationFields = /* @__PURE__ */ define<types.AssetAllocationFieldsFragment>(
  'fragment assetAllocationFields on AssetAllocation{id asset{...assetResource}}',
  assetResource,
)
/**
 * An operator is a worker together with an asset, so this joins the selections of the two
 * fragments above, each under its own field.
 */
export const operatorAllocationFields = /* @__PURE__ */ define<types.OperatorAllocationFieldsFragment>(
  'fragment operatorAllocationFields on OperatorAllocation{id worker{...workerResource}asset{...assetResource}}',
  workerResource,
  assetResource,
)
/**
 * The picture of the asset is read from avatarUrl here and from `image` in OtherAsset, so code
 * that shows both kinds must look in two places.
 */
export const ConstrainedAsset = /* @__PURE__ */ define<types.ConstrainedAssetFragment>(
  'fragment ConstrainedAsset on ConstrainedAsset{asset{id name avatarUrl}}',
)
export const OtherAsset = /* @__PURE__ */ define<types.OtherAssetFragment>(
  'fragment OtherAsset on Asset{id assetId name image{url}}',
)
/**
 * The worker lies one level deeper than in OtherWorker: `worker.fullName` here, `fullName` there.
 */
export const ConstrainedWorker = /* @__PURE__ */ define<types.ConstrainedWorkerFragment>(
  'fragment ConstrainedWorker on ConstrainedWorker{worker{id fullName avatarUrl}}',
)
export const OtherWorker = /* @__PURE__ */ define<types.OtherWorkerFragment>(
  'fragment OtherWorker on Worker{id fullName avatarUrl}',
)
/**
 * This signal and the next two carry nothing but their severity, so `__typename` is the only thing
 * that tells them apart.
 */
export const assetWorkerSignalDetails = /* @__PURE__ */ define<types.AssetWorkerSignalDetailsFragment>(
  'fragment assetWorkerSignalDetails on AssetWorkerSignal{__typename severity}',
)
export const notAssetWorkerSignalDetails = /* @__PURE__ */ define<types.NotAssetWorkerSignalDetailsFragment>(
  'fragment notAssetWorkerSignalDetails on NotAssetWorkerSignal{__typename severity}',
)
export const workerRoleWorkerSignalDetails =
  /* @__PURE__ */ define<types.WorkerRoleWorkerSignalDetailsFragment>(
    'fragment workerRoleWorkerSignalDetails on WorkerRoleWorkerSignal{__typename severity}',
  )
/**
 * The shift and the order are read without an `id`, as details to show beside the signal.
 */
export const overlappingAllocationSignalDetails =
  /* @__PURE__ */ define<types.OverlappingAllocationSignalDetailsFragment>(
    'fragment overlappingAllocationSignalDetails on OverlappingAllocationSignal{__typename severity shift{startAt endAt workerRole{workerRoleId name}}order{orderId}}',
  )
export const overlappingLeaveRequestSignalDetails =
  /* @__PURE__ */ define<types.OverlappingLeaveRequestSignalDetailsFragment>(
    'fragment overlappingLeaveRequestSignalDetails on OverlappingLeaveRequestSignal{__typename severity leaveRequest{type{label}startAt endAt}}',
  )
export const unavailabilitySignalDetails = /* @__PURE__ */ define<types.UnavailabilitySignalDetailsFragment>(
  'fragment unavailabilitySignalDetails on UnavailabilitySignal{__typename severity days}',
)
export const missingSkillSignalDetails = /* @__PURE__ */ define<types.MissingSkillSignalDetailsFragment>(
  'fragment missingSkillSignalDetails on MissingSkillSignal{__typename severity skill{name}}',
)
/**
 * The signals of something expired also bring expiryAt; those of something missing have only the
 * name, as there is no date to give.
 */
export const expiredProjectInductionSignalDetails =
  /* @__PURE__ */ define<types.ExpiredProjectInductionSignalDetailsFragment>(
    'fragment expiredProjectInductionSignalDetails on ExpiredProjectInductionSignal{__typename severity induction{name}expiryAt}',
  )
export const expiredClientInductionSignalDetails =
  /* @__PURE__ */ define<types.ExpiredClientInductionSignalDetailsFragment>(
    'fragment expiredClientInductionSignalDetails on ExpiredClientInductionSignal{__typename severity induction{name}expiryAt}',
  )
export const missingClientInductionSignalDetails =
  /* @__PURE__ */ define<types.MissingClientInductionSignalDetailsFragment>(
    'fragment missingClientInductionSignalDetails on MissingClientInductionSignal{__typename severity induction{name}}',
  )
export const missingProjectInductionSignalDetails =
  /* @__PURE__ */ define<types.MissingProjectInductionSignalDetailsFragment>(
    'fragment missingProjectInductionSignalDetails on MissingProjectInductionSignal{__typename severity induction{name}}',
  )
export const missingClientCompetencySignalDetails =
  /* @__PURE__ */ define<types.MissingClientCompetencySignalDetailsFragment>(
    'fragment missingClientCompetencySignalDetails on MissingClientCompetencySignal{__typename severity competency{name}}',
  )
export const missingProjectCompetencySignalDetails =
  /* @__PURE__ */ define<types.MissingProjectCompetencySignalDetailsFragment>(
    'fragment missingProjectCompetencySignalDetails on MissingProjectCompetencySignal{__typename severity competency{name}}',
  )
export const expiredClientCompetencySignalDetails =
  /* @__PURE__ */ define<types.ExpiredClientCompetencySignalDetailsFragment>(
    'fragment expiredClientCompetencySignalDetails on ExpiredClientCompetencySignal{__typename severity competency{name}expiryAt}',
  )
export const expiredProjectCompetencySignalDetails =
  /* @__PURE__ */ define<types.ExpiredProjectCompetencySignalDetailsFragment>(
    'fragment expiredProjectCompetencySignalDetails on ExpiredProjectCompetencySignal{__typename severity competency{name}expiryAt}',
  )
/**
 * Each of the fifteen kinds of signal has a branch in the text and its fragment among the
 * arguments. A further kind needs both: without the branch its items would arrive with none of
 * their fields, and without the argument the document would be invalid.
 */
export const allocatedWorkerSignals = /* @__PURE__ */ define<types.AllocatedWorkerSignalsFragment>(
  'fragment allocatedWorkerSignals on AllocatedWorker{worker{id fullName avatarUrl}signals{...on AssetWorkerSignal{...assetWorkerSignalDetails}...on NotAssetWorkerSignal{...notAssetWorkerSignalDetails}...on WorkerRoleWorkerSignal{...workerRoleWorkerSignalDetails}...on OverlappingAllocationSignal{...overlappingAllocationSignalDetails}...on OverlappingLeaveRequestSignal{...overlappingLeaveRequestSignalDetails}...on UnavailabilitySignal{...unavailabilitySignalDetails}...on MissingSkillSignal{...missingSkillSignalDetails}...on ExpiredProjectInductionSignal{...expiredProjectInductionSignalDetails}...on ExpiredClientInductionSignal{...expiredClientInductionSignalDetails}...on MissingClientInductionSignal{...missingClientInductionSignalDetails}...on MissingProjectInductionSignal{...missingProjectInductionSignalDetails}...on MissingClientCompetencySignal{...missingClientCompetencySignalDetails}...on MissingProjectCompetencySignal{...missingProjectCompetencySignalDetails}...on ExpiredClientCompetencySignal{...expiredClientCompetencySignalDetails}...on ExpiredProjectCompetencySignal{...expiredProjectCompetencySignalDetails}}}',
  assetWorkerSignalDetails,
  notAssetWorkerSignalDetails,
  workerRoleWorkerSignalDetails,
  overlappingAllocationSignalDetails,
  overlappingLeaveRequestSignalDetails,
  unavailabilitySignalDetails,
  missingSkillSignalDetails,
  expiredProjectInductionSignalDetails,
  expiredClientInductionSignalDetails,
  missingClientInductionSignalDetails,
  missingProjectInductionSignalDetails,
  missingClientCompetencySignalDetails,
  missingProjectCompetencySignalDetails,
  expiredClientCompetencySignalDetails,
  expiredProjectCompetencySignalDetails,
)
/**
 * The field `worker` is an AllocatedWorker, which has a `worker` of its own. The name is thus at
 * `worker.worker.fullName` and the signals are at `worker.signals`.
 */
export const planningWorkerAllocationSignalDetails =
  /* @__PURE__ */ define<types.PlanningWorkerAllocationSignalDetailsFragment>(
    'fragment planningWorkerAllocationSignalDetails on PlanningWorkerAllocation{__typename worker{...allocatedWorkerSignals}}',
    allocatedWorkerSignals,
  )
/**
 * Only overlapping allocations are read for an asset; a signal of another type would come without
 * fields.
 */
export const allocatedAssetSignals = /* @__PURE__ */ define<types.AllocatedAssetSignalsFragment>(
  'fragment allocatedAssetSignals on AllocatedAsset{asset{id assetId name image{url}}signals{...on OverlappingAllocationSignal{...overlappingAllocationSignalDetails}}}',
  overlappingAllocationSignalDetails,
)
/**
 * Both arguments bring overlappingAllocationSignalDetails. The own definition, the sixteen of the
 * worker and the two of the asset make nineteen, of which the set in define leaves eighteen.
 */
export const planningOperatorAllocationSignalDetails =
  /* @__PURE__ */ define<types.PlanningOperatorAllocationSignalDetailsFragment>(
    'fragment planningOperatorAllocationSignalDetails on PlanningOperatorAllocation{__typename worker{...allocatedWorkerSignals}asset{...allocatedAssetSignals}}',
    allocatedWorkerSignals,
    allocatedAssetSignals,
  )
export const planningAssetAllocationSignalDetails =
  /* @__PURE__ */ define<types.PlanningAssetAllocationSignalDetailsFragment>(
    'fragment planningAssetAllocationSignalDetails on PlanningAssetAllocation{__typename asset{...allocatedAssetSignals}}',
    allocatedAssetSignals,
  )
/**
 * Lacks the two phone numbers of `contact`, so a contact that came with a site diary alone cannot
 * fill that fragment.
 */
export const orderContact = /* @__PURE__ */ define<types.OrderContactFragment>(
  'fragment orderContact on Contact{id firstName lastName email}',
)
/**
 * Needs the variable `$oneDayBefore`, which every operation that spreads this must declare; it
 * bounds the progress read for each output. The order is picked by hand and differs from the
 * fragment `order`: its attachments have a url but no size, its activities only the id and unit
 * label, and it adds roles and quantities.
 */
export const supervisorSiteDiary = /* @__PURE__ */ define<types.SupervisorSiteDiaryFragment>(
  'fragment supervisorSiteDiary on SiteDiary{id date modifiedAt status submittedAt submittedBy{id workerId fullName}supervisorSignature supervisorSignatureName clientSignatureName clientSignature site{...siteEntity}order{id name poNumber orderRoles{edges{node{id startTime endTime}}}comments orderId startAt endAt externalJobNumber project{id address coordinates{latitude longitude}placesOfInterest{id label coordinates{latitude longitude}}}locationOne{location coordinates{latitude longitude}}locationTwo{location coordinates{latitude longitude}}quantities{id output{id expectedAmount description{id name}unit{id code}progress(until:$oneDayBefore){amount percentage}}}contacts{edges{node{...orderContact}}}orderActivities{edges{node{activity{id unitOfMeasureLabel}}}}attachments{edges{node{id url name}}}}payableHours breakHours notes{id attachment description}manualWeather weather{id measuredAt coordinates{latitude longitude}location timezone description temperatureDegreesC rainMm snowMm}materialTransactions{id quantity rate asset{id assetId name}material{id name rate}supplier{id name}capturedDockets{id url number date filePath}comments activity{id name}}additionalQuestions additionalAnswers outputActual{id amount percentage comment images{id url}}orderActivityActuals{id amount images{id url}comment activity{id activityId name unitOfMeasureLabel}}}',
  siteEntity,
  orderContact,
)
export const supervisorWorkerRole = /* @__PURE__ */ define<types.SupervisorWorkerRoleFragment>(
  'fragment supervisorWorkerRole on WorkerRole{id workerRoleId name}',
)
export const supervisorAsset = /* @__PURE__ */ define<types.SupervisorAssetFragment>(
  'fragment supervisorAsset on Asset{__typename id assetId name}',
)
/**
 * Reads WorkerV2, not Worker. The cache's record ids begin with the type name, so the same person
 * read as a Worker is another record, and a change to one does not show in the other.
 */
export const supervisorWorker = /* @__PURE__ */ define<types.SupervisorWorkerFragment>(
  'fragment supervisorWorker on WorkerV2{id workerId fullName avatarUrl}',
)
/**
 * Reads `timesheetId` under its own name, where trackingAllocation gives it as
 * allocationTimesheetId; code that handles both shapes must know which it has. It asks for no
 * local fields itself, and its status comes without a color.
 */
export const supervisorTrackingAllocation =
  /* @__PURE__ */ define<types.SupervisorTrackingAllocationFragment>(
    'fragment supervisorTrackingAllocation on TrackingAllocation{id trackingAllocationId shift{id orderRoleId startAt endAt workerRole{...supervisorWorkerRole}}asset{...supervisorAsset}worker{...supervisorWorker}timesheetId checkedInAt checkedOutAt status{id name}...trackingAllocationFormResults}',
    supervisorWorkerRole,
    supervisorAsset,
    supervisorWorker,
    trackingAllocationFormResults,
  )
export const supervisorLabour = /* @__PURE__ */ define<types.SupervisorLabourFragment>(
  'fragment supervisorLabour on Labour{id timesheetTimeId startAt endAt activity{...activityEntity}}',
  activityEntity,
)
/**
 * Has the same fields as the fragment `break` and, like supervisorLabour, has to be changed
 * separately.
 */
export const supervisorBreak = /* @__PURE__ */ define<types.SupervisorBreakFragment>(
  'fragment supervisorBreak on Break{id timesheetTimeId startAt endAt minutes activity{...activityEntity}}',
  activityEntity,
)
/**
 * Neither contains `timesheet` nor is contained in it: the worker, isProcessed and siteDiaryId are
 * only here, while the site, the dockets and the names of creator and modifier are only there. A
 * record that was fetched for one view may thus be incomplete for the other. The status and the
 * two counts are again local fields.
 */
export const supervisorTimesheet = /* @__PURE__ */ define<types.SupervisorTimesheetFragment>(
  'fragment supervisorTimesheet on Timesheet{id timesheetId date startAt endAt breakMinutes payableHours isApproved isProcessed statusV2@client completedAt location coordinates{latitude longitude}workerRole{...supervisorWorkerRole}assetTimes{id timesheetTimeId useTimesheetTime startAt endAt asset{...supervisorAsset}}allowances{id allowanceId name}trackingAllocation{...supervisorTrackingAllocation}worker{...supervisorWorker}activities{...on Labour{...supervisorLabour}...on Break{...supervisorBreak}}siteDiaryId createdAt createdBy{id userId}modifiedBy{id userId}comments activityCount@client breakCount@client clientSignature clientSignatureName signature signatureName}',
  supervisorWorkerRole,
  supervisorAsset,
  supervisorTrackingAllocation,
  supervisorWorker,
  supervisorLabour,
  supervisorBreak,
)
/**
 * The people are known by workerId alone, without the `id` that supervisorSiteDiary asks for.
 */
export const shiftSiteDiary = /* @__PURE__ */ define<types.ShiftSiteDiaryFragment>(
  'fragment shiftSiteDiary on SiteDiary{id createdBy{workerId fullName}submittedBy{workerId}submittedAt clientSignature clientSignatureName}',
)
export const supervisorOrderDetails = /* @__PURE__ */ define<types.SupervisorOrderDetailsFragment>(
  'fragment supervisorOrderDetails on Order{id orderId name project{id name}client{id name}}',
)
export const Worker = /* @__PURE__ */ define<types.WorkerFragment>(
  'fragment Worker on Worker{id fullName avatarUrl}',
)
/**
 * Reads the same type as supervisorWorker and adds the supervisor flags, tags and isActive, but
 * has no avatarUrl, so it cannot fill that fragment by itself.
 */
export const myWorker = /* @__PURE__ */ define<types.MyWorkerFragment>(
  'fragment myWorker on WorkerV2{id workerId username fullName email isProjectSupervisor isRoleSupervisor tags{id name description color}isActive}',
)
