/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * One stretch of work or break on a timesheet. The compiler demands just the activity, so a 30
 * minute break with unknown clock times is { activityId, minutes: 30, timeRange: null }, while
 * timed work carries a timeRange. An entry with neither also type-checks, so the caller has to
 * make sure that one of the two is filled.
 */
export type ActivityTimeInput = {
  activityId: string | number;
  minutes?: number | null | undefined;
  /** Null for a break of which only the minutes are known */
  timeRange?: TimeRangeInput | null | undefined;
};

/**
 * Creates a leave request. The type doesn't compare startAt with endAt, so their order is up to
 * the caller. What is called description here is also read back as description, but just through
 * LeaveRequestDetailFragment; the list fragment selects comments instead.
 */
export type AddLeaveRequestInput = {
  /**
   * A path, not a URL or the file's content. MakeUploadUrlMutation hands out such a filePath
   * together with the url, and FileUploadType has a member for leave request attachments.
   */
  attachmentPath?: string | null | undefined;
  description?: string | null | undefined;
  endAt: string;
  leaveTypeId: string | number;
  startAt: string;
  workerId: string | number;
};

/**
 * A material line of a site diary. Material and quantity are mandatory on creation, while
 * UpdateMaterialTransactionInput relaxes both and adds the id. The three docket fields lie flat
 * here, yet SiteDiarySectionsFragment returns dockets as a capturedDockets list, so a form that
 * loads a saved line has to map between the two shapes.
 */
export type AddMaterialTransactionInput = {
  activityId?: string | number | null | undefined;
  assetId?: string | number | null | undefined;
  comments?: string | null | undefined;
  docketDate?: string | null | undefined;
  docketFilePath?: string | null | undefined;
  docketNumber?: string | null | undefined;
  materialId: string | number;
  quantity: number;
  rate?: number | null | undefined;
  supplierId?: string | number | null | undefined;
};

/**
 * Reports the amount done for one activity. Images are added by path but can later be removed only
 * by id, and SaveSiteDiaryMutation returns the pairs of path and id that link the two.
 */
export type AddOrderActivityActualInput = {
  activityId: string | number;
  /** Paths of uploaded files */
  addImages?: Array<string> | null | undefined;
  amount: number;
  comment?: string | null | undefined;
};

/**
 * A message for an order's journal. Its identifier is a number, so it takes the numeric orderId of
 * an order fragment and not the string id next to it; the compiler rejects the string.
 */
export type AddOrderJournalInput = {
  /** The path of an uploaded file */
  attachment?: string | null | undefined;
  comment?: string | null | undefined;
  displayInMobile?: boolean | null | undefined;
  /** The order's database id */
  identifier: number;
};

/**
 * Text and attachment are both optional, so a note can be a picture alone or words alone. The
 * empty object type-checks too, which leaves it to the caller to drop blank notes.
 */
export type AddSiteDiaryNoteInput = {
  attachment?: string | null | undefined;
  description?: string | null | undefined;
};

/**
 * Adds a timesheet in whatever state the work has reached. With only worker, date and check-in it
 * describes work that has begun; checkout and submit can be nested in the same input, so a
 * finished and signed timesheet fits into one call. Seven fields exist here and not in
 * UpdateTimesheetInput: checkedInAt, clientId, date, deviceId, projectId, timezone and workerId.
 * Get these right on creation, because the update input has no place for them.
 */
export type AddTimesheetInput = {
  activityTimes?: Array<ActivityTimeInput> | null | undefined;
  allocationId?: string | number | null | undefined;
  allowances?: Array<TimesheetAllowanceInput> | null | undefined;
  assetTimes?: Array<AssetTimeInput> | null | undefined;
  breakMinutes?: number | null | undefined;
  capturedDocket?: CapturedDocketInput | null | undefined;
  /** Read in `timezone` when it has no offset */
  checkedInAt?: string | null | undefined;
  checkout?: CheckoutInput | null | undefined;
  clientId?: string | number | null | undefined;
  comments?: string | null | undefined;
  coordinates?: CoordinatesInput | null | undefined;
  /**
   * The day is sent apart from the check-in time and nothing in the type ties them together. For
   * work that crosses midnight the caller decides which day is meant.
   */
  date: string;
  deviceId?: string | null | undefined;
  digitalDocketId?: string | number | null | undefined;
  location?: string | null | undefined;
  projectId?: string | number | null | undefined;
  submit?: SubmitTimesheetsInput | null | undefined;
  timezone?: string | null | undefined;
  workerId: string | number;
  workerRoleId?: string | number | null | undefined;
};

/** Both texts are JSON */
export type AdditionalQuestionsInput = {
  /**
   * The server sees an opaque text, so the caller must serialise before sending and parse after
   * reading. They come back as additionalAnswers and additionalQuestions on the site diary, where
   * both can be null; check for null before parsing.
   */
  answers: string;
  questions?: string | null | undefined;
};

/**
 * Puts several resources on one shift in a single call. AllocateResourcesMutation answers with
 * allocations of three kinds, matching the three combinations that a ShiftResourceInput can hold.
 */
export type AllocateResourcesToShiftInput = {
  resources: Array<ShiftResourceInput>;
  shiftId: string | number;
};

/**
 * The values are lower case here, whereas OrderStatusName uses upper case for the same keys:
 * Confirmed is 'confirmed' for an allocation and 'CONFIRMED' for an order. Compare through the
 * constant of the right kind. With as const the values keep their literal types; without it they
 * would widen to string and the type below would accept arbitrary text.
 */
export const AllocationStatusName = {
  Confirmed: 'confirmed',
  Declined: 'declined',
  Invoiced: 'invoiced',
  New: 'new',
  Pending: 'pending'
} as const;

/**
 * Shares its name with the constant, which works because TypeScript keeps types and values apart.
 * The keyof part yields the keys 'Confirmed', 'Declined' and so on, and indexing the constant's
 * type with them yields the union 'confirmed' | 'declined' | 'invoiced' | 'new' | 'pending'. A new
 * entry in the constant therefore widens the type by itself. Unlike with a TypeScript enum, a
 * plain matching literal is assignable. The other constants in this module follow the same
 * pattern.
 */
export type AllocationStatusName = typeof AllocationStatusName[keyof typeof AllocationStatusName];
/**
 * Time of one asset on a timesheet. It can carry its own range or the useTimesheetTime flag, and
 * the type enforces neither choice. AssetTimeFragment reads the flag back beside a nullable
 * startAt and endAt.
 */
export type AssetTimeInput = {
  assetId: string | number;
  timeRange?: TimeRangeInput | null | undefined;
  useTimesheetTime?: boolean | null | undefined;
};

/**
 * A wrapper with a single mandatory member, so the details have to be nested: { docketDetails: {
 * number, filePath } }. On reading, CapturedDocketFragment has number and filePath directly on the
 * docket, without this extra level.
 */
export type CapturedDocketInput = {
  docketDetails: DocketDetailsInput;
};

/**
 * Ends the work of a timesheet. It has its own timezone and coordinates, apart from those of the
 * timesheet that holds it, so check-in and checkout can differ in both place and zone.
 */
export type CheckoutInput = {
  checkedOutAt: string;
  coordinates?: CoordinatesInput | null | undefined;
  timezone?: string | null | undefined;
};

/**
 * Both halves are required, so an unknown position has to be expressed by leaving out the whole
 * object or sending null for it, not by filling one number.
 */
export type CoordinatesInput = {
  latitude: number;
  longitude: number;
};

/**
 * The keys are start and end, while TimeRangeInput uses startAt and endAt. The two are not
 * interchangeable; this one is for the shift ranges of the recommendation queries.
 */
export type DateTimeRangeInput = {
  end: string;
  start: string;
};

export type DocketDetailsInput = {
  filePath?: string | null | undefined;
  number?: string | null | undefined;
};

/**
 * The values mix two spellings, 'ORDER_JOURNAL_ATTACHMENT' beside 'leaveRequestAttachment', so a
 * value can't be derived from its key by rule. Pass the constant's member as uploadType to
 * MakeUploadUrlMutation.
 */
export const FileUploadType = {
  FormResultJournalAttachment: 'FORM_RESULT_JOURNAL_ATTACHMENT',
  OrderJournalAttachment: 'ORDER_JOURNAL_ATTACHMENT',
  CapturedDocketAttachment: 'capturedDocketAttachment',
  LeaveRequestAttachment: 'leaveRequestAttachment',
  SiteDiaryNoteAttachment: 'siteDiaryNoteAttachment',
  SiteDiaryQuantity: 'siteDiaryQuantity'
} as const;

export type FileUploadType = typeof FileUploadType[keyof typeof FileUploadType];
/**
 * Pending and NoResponse are separate values, so a test for one doesn't cover the other. The leave
 * request fragments type the status as nullable, which leaves null as a further case for a switch.
 */
export const LeaveRequestStatus = {
  Approved: 'APPROVED',
  Cancelled: 'CANCELLED',
  Completed: 'COMPLETED',
  Declined: 'DECLINED',
  NoResponse: 'NO_RESPONSE',
  Pending: 'PENDING'
} as const;

export type LeaveRequestStatus = typeof LeaveRequestStatus[keyof typeof LeaveRequestStatus];
/**
 * One choice for the whole diary, made through SupervisorSaveSiteDiaryInput. It is independent of
 * SiteDiaryWeatherInput, whose timed measurements are sent on submission. Note that 'PARTLYCLOUDY'
 * has no underscore, unlike two-word values such as 'IN_PROGRESS' elsewhere.
 */
export const ManualWeather = {
  Clear: 'CLEAR',
  Cloudy: 'CLOUDY',
  Cold: 'COLD',
  Foggy: 'FOGGY',
  Hot: 'HOT',
  Partlycloudy: 'PARTLYCLOUDY',
  Rainy: 'RAINY',
  Smokey: 'SMOKEY',
  Snowy: 'SNOWY',
  Stormy: 'STORMY',
  Windy: 'WINDY'
} as const;

export type ManualWeather = typeof ManualWeather[keyof typeof ManualWeather];
/**
 * Five keys are shared with AllocationStatusName but no value is, because of the upper case. Since
 * the two unions don't overlap, TypeScript reports a direct comparison between an order status and
 * an allocation status as an error.
 */
export const OrderStatusName = {
  Completed: 'COMPLETED',
  Confirmed: 'CONFIRMED',
  Declined: 'DECLINED',
  Invoiced: 'INVOICED',
  InProgress: 'IN_PROGRESS',
  New: 'NEW',
  Pending: 'PENDING',
  Quote: 'QUOTE'
} as const;

export type OrderStatusName = typeof OrderStatusName[keyof typeof OrderStatusName];
/**
 * Names a diary by day and order where no diary id is at hand. It wants the numeric order id under
 * orderDbId, whereas SiteDiaryIdentifier calls its key orderId and also admits strings, so neither
 * object can stand in for the other.
 */
export type SaveNewSiteDiaryIdentifier = {
  date: string;
  orderDbId: number;
};

/**
 * Structurally the same as SiteDiaryQuantityInput, so TypeScript lets values of the two pass for
 * each other. This one belongs to the mutation that saves quantities alone; the other is nested in
 * the save of a whole diary. A change to a field in one schema input won't show up in the other.
 */
export type SaveSiteDiaryActualQuantitiesInput = {
  addImages?: Array<string> | null | undefined;
  amount?: number | null | undefined;
  comment?: string | null | undefined;
  /**
   * Ids of stored images, in contrast to addImages, which holds strings. A new image has to
   * receive its id from the server before it can be listed here.
   */
  removeImages?: Array<string | number> | null | undefined;
};

/**
 * Computed outside this module, separately for workers and for assets. OrderShiftFragment carries
 * a required count for workers only, so for assets this status is the sole hint of a shortfall.
 */
export const ShiftFulfilmentStatus = {
  Fulfill: 'FULFILL',
  None: 'NONE',
  Over: 'OVER',
  Under: 'UNDER'
} as const;

export type ShiftFulfilmentStatus = typeof ShiftFulfilmentStatus[keyof typeof ShiftFulfilmentStatus];
/** A worker, an asset, or a worker with the asset that they operate */
export type ShiftResourceInput = {
  /**
   * Which ids are set decides the kind of allocation. { workerId: 7, assetId: 3 } is one worker
   * operating one asset, while [{ workerId: 7 }, { assetId: 3 }] asks for two unrelated resources.
   * Both members are optional, so the empty object compiles and the caller must rule it out.
   */
  assetId?: string | number | null | undefined;
  workerId?: string | number | null | undefined;
};

/**
 * The signal fragments type severity as nullable, so code that sorts or colours by it needs a case
 * for null. The members are plain strings in alphabetical order, which says nothing about how
 * grave they are.
 */
export const SignalSeverity = {
  Alert: 'ALERT',
  Info: 'INFO',
  Warning: 'WARNING'
} as const;

export type SignalSeverity = typeof SignalSeverity[keyof typeof SignalSeverity];
/** The diary of one order on one day */
export type SiteDiaryIdentifier = {
  /**
   * Together with orderId this addresses a diary without its own id, so the same pair serves to
   * load, save and submit it through the supervisor operations.
   */
  date: string;
  orderId: string | number;
};

/**
 * The quantity part of a diary save. Image changes are expressed as a difference: paths to add and
 * ids to remove, so images that are in neither list need not be mentioned.
 */
export type SiteDiaryQuantityInput = {
  addImages?: Array<string> | null | undefined;
  amount?: number | null | undefined;
  comment?: string | null | undefined;
  removeImages?: Array<string | number> | null | undefined;
};

/**
 * Differs from TimesheetStatusV2 in its first stage: a diary has 'NOT_STARTED' and a timesheet has
 * 'STARTED'. The remaining three values are spelled alike, so TypeScript allows comparing the two
 * unions and won't point out a mix-up.
 */
export const SiteDiaryStatus = {
  Approved: 'APPROVED',
  NotStarted: 'NOT_STARTED',
  PendingSubmission: 'PENDING_SUBMISSION',
  Submitted: 'SUBMITTED'
} as const;

export type SiteDiaryStatus = typeof SiteDiaryStatus[keyof typeof SiteDiaryStatus];
/**
 * One weather measurement. Only the time is mandatory, and the units are part of the field names:
 * millimetres for rain and snow, degrees Celsius for temperature. Convert before filling them,
 * since the type sees plain numbers. Zero and null differ: rainMm 0 states a dry measurement, null
 * states none.
 */
export type SiteDiaryWeatherInput = {
  coordinates?: CoordinatesInput | null | undefined;
  description?: string | null | undefined;
  location?: string | null | undefined;
  measuredAt: string;
  rainMm?: number | null | undefined;
  snowMm?: number | null | undefined;
  temperatureDegreesC?: number | null | undefined;
  timezone?: string | null | undefined;
};

/**
 * Holds a single member, yet stays an object so that it can be used like the other constants.
 * Sorting by distance needs an origin, which SitesQueryInput carries separately.
 */
export const SitesOrderBy = {
  AscDistance: 'ASC_DISTANCE'
} as const;

export type SitesOrderBy = typeof SitesOrderBy[keyof typeof SitesOrderBy];
export type SitesQueryInput = {
  /** Metres */
  distanceLessThan?: number | null | undefined;
  /**
   * The origin for distanceLessThan and for sorting by distance. The type doesn't link the three,
   * so a query that limits or sorts by distance without an origin compiles; supply them together.
   */
  fromCoordinates?: CoordinatesInput | null | undefined;
  orderBy?: SitesOrderBy | null | undefined;
  search?: string | null | undefined;
};

/** The worker's signature, and the client's when there is one */
export type SubmitTimesheetsInput = {
  clientSignature?: string | null | undefined;
  clientSignatureName?: string | null | undefined;
  coordinates?: CoordinatesInput | null | undefined;
  deviceId?: string | null | undefined;
  signature?: string | null | undefined;
  signatureName?: string | null | undefined;
  /**
   * The moment of signing, required even though the signatures themselves are optional. In
   * SubmitDailyLogTimesheetsMutation one such input covers a list of timesheets, so they share a
   * single time and a single set of signatures.
   */
  submittedAt: string;
  timezone?: string | null | undefined;
};

/**
 * Describes a diary save as a set of differences. For materials, notes and activity amounts there
 * are add, update and remove lists, where add entries have no id, update entries include one, and
 * remove is a bare list of ids. To change one note out of five, send that note in updateNotes and
 * leave the others out. Quantity, questions and manual weather are single values and have no such
 * lists.
 */
export type SupervisorSaveSiteDiaryInput = {
  addMaterialTransactions?: Array<AddMaterialTransactionInput> | null | undefined;
  addNotes?: Array<AddSiteDiaryNoteInput> | null | undefined;
  addOrderActivityActuals?: Array<AddOrderActivityActualInput> | null | undefined;
  addTimesheets?: Array<AddTimesheetInput> | null | undefined;
  additionalQuestions?: AdditionalQuestionsInput | null | undefined;
  /**
   * Attaches timesheets that exist already, by id, while addTimesheets creates new ones. The
   * opposite is unlinkTimesheets; there is no list for removing a timesheet, so detaching is what
   * this input offers.
   */
  linkTimesheets?: Array<string | number> | null | undefined;
  manualWeather?: ManualWeather | null | undefined;
  quantity?: SiteDiaryQuantityInput | null | undefined;
  removeMaterialTransactions?: Array<string | number> | null | undefined;
  removeNotes?: Array<string | number> | null | undefined;
  removeOrderActivityActuals?: Array<string | number> | null | undefined;
  unlinkTimesheets?: Array<string | number> | null | undefined;
  updateMaterialTransactions?: Array<UpdateMaterialTransactionInput> | null | undefined;
  /**
   * Entries are matched by the id inside them. A note that was created in this session has to get
   * its id from newNoteIds of SaveSiteDiaryMutation before it can be listed here.
   */
  updateNotes?: Array<UpdateSiteDiaryNoteInput> | null | undefined;
  updateOrderActivityActuals?: Array<UpdateOrderActivityActualInput> | null | undefined;
  updateTimesheets?: Array<UpdateSiteDiaryTimesheetInput> | null | undefined;
};

/**
 * Selects past or future requests in WorkerLeaveRequestsQuery. The variable there is optional, so
 * leaving it out is a third possibility beside the two members.
 */
export const TimeFilterEnum = {
  Previous: 'PREVIOUS',
  Upcoming: 'UPCOMING'
} as const;

export type TimeFilterEnum = typeof TimeFilterEnum[keyof typeof TimeFilterEnum];
/**
 * Both ends are mandatory, so work that is still running can't be written as a range, although the
 * activity fragments can read such work with a null endAt. Each end has its own optional zone
 * field, which allows a range to start in one zone and end in another.
 */
export type TimeRangeInput = {
  endAt: string;
  endAtTz?: string | null | undefined;
  startAt: string;
  startAtTz?: string | null | undefined;
};

/**
 * An object around a single id, so the list is built as [{ allowanceId: 4 }] and not as [4]. No
 * quantity can be given here.
 */
export type TimesheetAllowanceInput = {
  allowanceId: string | number;
};

/**
 * Read as statusV2 on timesheets, where it is nullable. Some fragments select isApproved beside it
 * as a separate nullable boolean, so the two should not be assumed to be filled together.
 */
export const TimesheetStatusV2 = {
  Approved: 'APPROVED',
  PendingSubmission: 'PENDING_SUBMISSION',
  Started: 'STARTED',
  Submitted: 'SUBMITTED'
} as const;

export type TimesheetStatusV2 = typeof TimesheetStatusV2[keyof typeof TimesheetStatusV2];
export type UpdateLeaveRequestInput = {
  /** The empty text removes the attachment */
  attachmentPath?: string | null | undefined;
};

/** Null clears a link, a field that is left out stays as it is */
export type UpdateMaterialTransactionInput = {
  /**
   * For this and the other links, leaving a key out and sending null mean different things. { id:
   * 9, assetId: null } detaches the asset, { id: 9 } leaves it attached. JSON drops keys whose
   * value is undefined, so undefined acts like leaving the key out. Code that turns missing form
   * values into null would thus clear links by accident.
   */
  activityId?: string | number | null | undefined;
  assetId?: string | number | null | undefined;
  comments?: string | null | undefined;
  docketDate?: string | null | undefined;
  docketFilePath?: string | null | undefined;
  docketNumber?: string | null | undefined;
  id: string | number;
  materialId?: string | number | null | undefined;
  quantity?: number | null | undefined;
  rate?: number | null | undefined;
  supplierId?: string | number | null | undefined;
};

/**
 * Unlike on creation, the amount may be left out, so a comment or the images can change alone.
 * There is no activityId, which means that an amount can't be moved to another activity through
 * this input.
 */
export type UpdateOrderActivityActualInput = {
  addImages?: Array<string> | null | undefined;
  amount?: number | null | undefined;
  comment?: string | null | undefined;
  id: string | number;
  removeImages?: Array<string | number> | null | undefined;
};

/**
 * The same two contents as for a new note, plus the id that selects the note to change.
 */
export type UpdateSiteDiaryNoteInput = {
  attachment?: string | null | undefined;
  description?: string | null | undefined;
  id: string | number;
};

/**
 * The diary's way of changing a timesheet. The id sits inside the object as timesheetId because a
 * list of these travels in one save, whereas UpdateTimesheetInput gets its id as a separate
 * mutation variable. Compared with that input it lacks capturedDocket, checkout, digitalDocketId
 * and submit, so a timesheet can't be checked out or signed on this path.
 */
export type UpdateSiteDiaryTimesheetInput = {
  activityTimes?: Array<ActivityTimeInput> | null | undefined;
  allocationId?: string | number | null | undefined;
  allowances?: Array<TimesheetAllowanceInput> | null | undefined;
  assetTimes?: Array<AssetTimeInput> | null | undefined;
  breakMinutes?: number | null | undefined;
  comments?: string | null | undefined;
  coordinates?: CoordinatesInput | null | undefined;
  location?: string | null | undefined;
  timesheetId: string | number;
  workerRoleId?: string | number | null | undefined;
};

/** A field that is left out stays as it is */
export type UpdateTimesheetInput = {
  /**
   * Lists such as this have no add and remove counterparts, unlike the images and notes of a
   * diary. The entries carry no id of their own either, so a single existing row can't be
   * addressed from here.
   */
  activityTimes?: Array<ActivityTimeInput> | null | undefined;
  allocationId?: string | number | null | undefined;
  allowances?: Array<TimesheetAllowanceInput> | null | undefined;
  assetTimes?: Array<AssetTimeInput> | null | undefined;
  breakMinutes?: number | null | undefined;
  capturedDocket?: CapturedDocketInput | null | undefined;
  /**
   * With submit in the same input, running work can be ended and signed in one update. The two
   * objects hold separate times, checkedOutAt and submittedAt.
   */
  checkout?: CheckoutInput | null | undefined;
  comments?: string | null | undefined;
  coordinates?: CoordinatesInput | null | undefined;
  digitalDocketId?: string | number | null | undefined;
  location?: string | null | undefined;
  submit?: SubmitTimesheetsInput | null | undefined;
  workerRoleId?: string | number | null | undefined;
};

/**
 * Tells what filling a role depends on. The fragments type it as one nullable value and not as a
 * list, so a role shows one requirement or null.
 */
export const WorkerRoleRequirement = {
  Assets: 'ASSETS',
  Skills: 'SKILLS'
} as const;

export type WorkerRoleRequirement = typeof WorkerRoleRequirement[keyof typeof WorkerRoleRequirement];
/**
 * Filter and order of the role list, wrapped in one object. Paging isn't part of it; first and
 * after are separate variables of GetWorkerRolesQuery.
 */
export type WorkerRolesInput = {
  orderBy?: WorkerRolesOrderBy | null | undefined;
  search?: string | null | undefined;
};

/**
 * Field and direction are fused into one value, so toggling the direction means switching members,
 * for example from AscName to DescName. One value is accepted at a time, which leaves no room for
 * a second sort key.
 */
export const WorkerRolesOrderBy = {
  AscModifiedAt: 'ASC_MODIFIED_AT',
  AscModifiedByFullName: 'ASC_MODIFIED_BY_FULL_NAME',
  AscName: 'ASC_NAME',
  AscWorkerRoleId: 'ASC_WORKER_ROLE_ID',
  DescModifiedAt: 'DESC_MODIFIED_AT',
  DescModifiedByFullName: 'DESC_MODIFIED_BY_FULL_NAME',
  DescName: 'DESC_NAME',
  DescWorkerRoleId: 'DESC_WORKER_ROLE_ID'
} as const;

export type WorkerRolesOrderBy = typeof WorkerRolesOrderBy[keyof typeof WorkerRolesOrderBy];
/**
 * Id variables take a string or a number, but results type id as string. A number that was sent
 * therefore never equals the returned id under strict comparison: 5 === '5' is false. Convert
 * before comparing.
 */
export type GetTrackingAllocationByIdQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * The intersection adds the fragment's fields directly to the result, so they can be read without
 * an unwrapping helper. The allocation can be null even when the request itself succeeds, so check
 * it first.
 */
export type GetTrackingAllocationByIdQuery = { __typename: 'Query', trackingAllocation: (
    { __typename: 'TrackingAllocation' }
    & TrackingAllocationFragment
  ) | null };

export type ConfirmDailyLogTrackingAllocationMutationVariables = Exact<{
  id: string | number;
}>;


/**
 * Null can occur at three levels: the payload, the allocation in it, and its status. Only id and
 * status are selected, so a caller holding a fuller allocation has to merge the new status into
 * it; __typename and id identify the record for caches that normalise by these.
 */
export type ConfirmDailyLogTrackingAllocationMutation = { __typename: 'Mutation', confirmTrackingAllocation: { __typename: 'TrackingAllocationPayload', trackingAllocation: { __typename: 'TrackingAllocation', id: string, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null } | null } | null };

export type DeclineDailyLogTrackingAllocationMutationVariables = Exact<{
  id: string | number;
}>;


/**
 * Has the same payload type as confirming, so one routine can process both answers. They differ in
 * the root field, declineTrackingAllocation here and confirmTrackingAllocation there.
 */
export type DeclineDailyLogTrackingAllocationMutation = { __typename: 'Mutation', declineTrackingAllocation: { __typename: 'TrackingAllocationPayload', trackingAllocation: { __typename: 'TrackingAllocation', id: string, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null } | null } | null };

/**
 * The full view of one allocation: its shift, place, order, team, check-in and check-out, and
 * forms. Three references to other records live side by side with different types: id is a string,
 * trackingAllocationId a number, and the timesheet is reachable as the string timesheetGlobalId or
 * the number allocationTimesheetId. The last member of the intersection merges in the form lists,
 * so extending TrackingAllocationFormResultsFragment also enlarges this type.
 */
export type TrackingAllocationFragment = (
  { __typename: 'TrackingAllocation', id: string, trackingAllocationId: number, checkedInAt: string | null, checkedInAtTz: string | null, checkedOutAt: string | null, checkedOutAtTz: string | null, timesheetGlobalId: string | null, showInFeed: boolean | null, allocationTimesheetId: number | null, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName, color: string | null } | null, asset: { __typename: 'Asset', id: string, name: string | null, assetId: number } | null, order: (
    { __typename: 'Order' }
    & OrderFragment
  ) | null, site: (
    { __typename: 'Site' }
    & SiteForTrackingAllocationFragment
  ) | null, shift: { __typename: 'Shift', id: string, startAt: string, endAt: string, description: string | null, orderRoleId: number | null, workerRole: (
      { __typename: 'WorkerRole', isSupervisor: boolean | null }
      & WorkerRoleFragment
    ) | null } | null, checkedInCoordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, checkedOutCoordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, timesheet: (
    { __typename: 'Timesheet' }
    & ActivitiesAndCompletedAtFragment
  ) | null, team: (
    { __typename: 'Team' }
    & TeamFragment
  ) | null }
  & TrackingAllocationFormResultsFragment
);

/**
 * A smaller allocation for use next to a timesheet. It leaves out the timesheet, team and forms,
 * reduces the order to its ids and first location, and has no isSupervisor on the role. Code
 * written for TrackingAllocationFragment can't take it without narrowing its needs.
 */
export type AllocationOfTimesheetFragment = { __typename: 'TrackingAllocation', id: string, trackingAllocationId: number, checkedInAt: string | null, checkedInAtTz: string | null, checkedOutAt: string | null, checkedOutAtTz: string | null, checkedOutCoordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, site: (
    { __typename: 'Site' }
    & SiteEntityFragment
  ) | null, shift: { __typename: 'Shift', id: string, startAt: string, endAt: string, workerRole: (
      { __typename: 'WorkerRole' }
      & WorkerRoleFragment
    ) | null } | null, asset: { __typename: 'Asset', id: string, assetId: number, name: string | null } | null, order: { __typename: 'Order', id: string, orderId: number, locationOne: { __typename: 'Place', location: string | null } | null } | null };

/**
 * The same fields as the status inside TrackingAllocationFragment, so the status of such an
 * allocation is assignable to this type once null is ruled out. The confirm and decline answers
 * lack the color and are not.
 */
export type AllocationStatusFragment = { __typename: 'AllocationStatus', id: string, name: AllocationStatusName, color: string | null };

/**
 * Extends the plain project with what is needed on location: supervisors, places of interest and
 * geofences. The supervisors are plain numbers, so match them against a numeric id and not against
 * the string id of a record. A geofence's boundary is a list of points and may be null, as may the
 * geofence list.
 */
export type SiteForTrackingAllocationFragment = { __typename: 'Site', id: string, name: string | null, location: string | null, client: (
    { __typename: 'Client' }
    & ClientFragment
  ) | null, project: (
    { __typename: 'Project', supervisors: Array<number> | null, placesOfInterest: Array<{ __typename: 'PlaceOfInterest', id: string, label: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null }> | null, geofences: Array<{ __typename: 'Geofence', id: string, boundary: Array<{ __typename: 'Coordinates', latitude: number, longitude: number }> | null }> | null }
    & ProjectFragment
  ) | null };

/**
 * Takes just the activities and the completion time of the timesheet inside an allocation.
 * TimesheetFragment includes a full allocation, so using it here would make the two refer to each
 * other, and GraphQL forbids fragments that form a cycle. Of the two activity kinds only Break has
 * minutes; test __typename before reading it.
 */
export type ActivitiesAndCompletedAtFragment = { __typename: 'Timesheet', id: string, completedAt: string | null, activities: Array<
    | { __typename: 'Break', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, minutes: number | null, activity: { __typename: 'Activity', id: string, name: string, activityId: number, sortOrder: number | null, isPayable: boolean | null, isSystem: boolean | null } | null }
    | { __typename: 'Labour', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, activity: { __typename: 'Activity', id: string, name: string, activityId: number, sortOrder: number | null, isPayable: boolean | null, isSystem: boolean | null } | null }
  > | null };

/**
 * The people and assets working together. Each worker entry has its own list of allocations,
 * reduced to time, status, asset and role, so one person can appear with several roles. The assets
 * list stands beside the workers, and an operated asset may be found through the allocation
 * instead.
 */
export type TeamFragment = { __typename: 'Team', workers: Array<{ __typename: 'TeamWorker', worker: { __typename: 'WorkerV2', id: string, fullName: string | null, contactPhone: string | null, email: string | null, avatarUrl: string | null } | null, trackingAllocations: Array<{ __typename: 'TrackingAllocation', id: string, startAt: string | null, endAt: string | null, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null, asset: { __typename: 'Asset', id: string, assetId: number } | null, workerRole: { __typename: 'WorkerRole', id: string, workerRoleId: number, name: string | null } | null }> | null }> | null, assets: Array<{ __typename: 'Asset', id: string, assetId: number }> | null };

/**
 * Both ends are optional and independent, so a half-open range compiles. The caller has to pass
 * both to get a range that is limited on each side.
 */
export type GetDailyLogQueryVariables = Exact<{
  startAt?: string | null | undefined;
  endAt?: string | null | undefined;
}>;


export type GetDailyLogQuery = { __typename: 'Query', dailyLogs: Array<(
    { __typename: 'DailyLog' }
    & DailyLogFragment
  )> | null };

export type GetDailyLogFeedsQueryVariables = Exact<{
  startAt?: string | null | undefined;
  endAt?: string | null | undefined;
}>;


/**
 * Has the days and the ids of their entries but no hours or details, a light alternative to
 * GetDailyLogQuery when only the structure of the feed matters.
 */
export type GetDailyLogFeedsQuery = { __typename: 'Query', dailyLogs: Array<(
    { __typename: 'DailyLog' }
    & DailyLogFeedFragment
  )> | null };

export type GetPayableHoursQueryVariables = Exact<{
  startAt?: string | null | undefined;
  endAt?: string | null | undefined;
}>;


/**
 * Selects the same fragment as GetDailyLogQuery, so the hours arrive per day in payableHours
 * together with the whole feed. That value is nullable; treat null explicitly when summing days,
 * because in JavaScript a null in an addition silently counts as 0.
 */
export type GetPayableHoursQuery = { __typename: 'Query', dailyLogs: Array<(
    { __typename: 'DailyLog' }
    & DailyLogFragment
  )> | null };

/**
 * The never index signature makes this an object without keys. Passing {} compiles and passing {
 * date: 'x' } doesn't, which catches variables handed to a query that takes none.
 */
export type GetSigningStateQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Just enough to see which timesheets still need signing and who made or changed them. An
 * allocation in the feed arrives as a bare __typename, so narrow to 'Timesheet' before reading the
 * status. The userId is numeric and may be missing along with the whole user.
 */
export type GetSigningStateQuery = { __typename: 'Query', dailyLogs: Array<{ __typename: 'DailyLog', date: string, id: string, feed: Array<
      | { __typename: 'Timesheet', id: string, statusV2: TimesheetStatusV2 | null, createdBy: { __typename: 'User', id: string, userId: number } | null, modifiedBy: { __typename: 'User', id: string, userId: number } | null }
      | { __typename: 'TrackingAllocation' }
    > | null }> | null };

export type GetWorkerDayByDateQueryVariables = Exact<{
  date: string;
}>;


export type GetWorkerDayByDateQuery = { __typename: 'Query', workerDay: (
    { __typename: 'WorkerDay' }
    & WorkerDayFragment
  ) | null };

export type GetRunningWorkQueryVariables = Exact<{
  date: string;
}>;


/**
 * Looks for work that hasn't ended. Activities give startAt and a nullable endAt, where null means
 * that no end has been recorded, and the shift of the allocation supplies the planned end to
 * compare with. The lists and the allocation can be null at several levels, so go down with
 * optional chaining.
 */
export type GetRunningWorkQuery = { __typename: 'Query', workerDay: { __typename: 'WorkerDay', id: string, timesheets: Array<{ __typename: 'Timesheet', id: string, statusV2: TimesheetStatusV2 | null, activities: Array<
        | { __typename: 'Break', id: string, startAt: string | null, endAt: string | null }
        | { __typename: 'Labour', id: string, startAt: string | null, endAt: string | null }
      > | null, trackingAllocation: { __typename: 'TrackingAllocation', id: string, shift: { __typename: 'Shift', id: string, endAt: string } | null } | null }> | null } | null };

/**
 * Takes a start but no end, unlike the daily log queries. The answer can hold several days, each
 * identified by its own date.
 */
export type GetDailyWorkerHoursQueryVariables = Exact<{
  startAt: string;
}>;


export type GetDailyWorkerHoursQuery = { __typename: 'Query', dailyWorkerHours: Array<(
    { __typename: 'DailyWorkerHours' }
    & DailyWorkerHoursFragment
  )> | null };

/**
 * Calls its bounds startDate and endDate, while the log queries use startAt and endAt, so a
 * variables object can't be shared between them. Both are mandatory here.
 */
export type GetWorkerCalendarByDateRangeQueryVariables = Exact<{
  startDate: string;
  endDate: string;
}>;


export type GetWorkerCalendarByDateRangeQuery = { __typename: 'Query', workerCalendar: (
    { __typename: 'WorkerCalendar' }
    & WorkerCalendarFragment
  ) | null };

/**
 * One day with its mixed feed. The two kinds have quite different fields, and __typename is the
 * discriminant that lets TypeScript narrow an entry. An allocation and the timesheet recorded for
 * it are separate kinds of entry, and the timesheet carries its own trackingAllocation for
 * matching them.
 */
export type DailyLogFragment = { __typename: 'DailyLog', date: string, payableHours: number | null, id: string, feed: Array<
    | (
      { __typename: 'Timesheet' }
      & TimesheetFragment
    )
    | (
      { __typename: 'TrackingAllocation' }
      & TrackingAllocationFragment
    )
  > | null };

/**
 * The feed reduced to ids. The type stays a union although both members look alike, because the id
 * alone doesn't tell which kind of record it belongs to.
 */
export type DailyLogFeedFragment = { __typename: 'DailyLog', date: string, id: string, feed: Array<
    | { __typename: 'Timesheet', id: string }
    | { __typename: 'TrackingAllocation', id: string }
  > | null };

export type DailyLogHoursFragment = { __typename: 'DailyLog', payableHours: number | null, id: string };

/**
 * Unlike DailyLogFragment, keeps allocations and timesheets in two typed lists, so no narrowing is
 * needed. Either list can be null, which is distinct from an empty list.
 */
export type WorkerDayFragment = { __typename: 'WorkerDay', date: string, id: string, trackingAllocations: Array<(
    { __typename: 'TrackingAllocation' }
    & TrackingAllocationFragment
  )> | null, timesheets: Array<(
    { __typename: 'Timesheet' }
    & TimesheetFragment
  )> | null };

/**
 * A day's summary without an id, so the date has to serve as its key. The flag about a timesheet
 * in progress is separate from submittedHours; a day can be shown as active while the hours are
 * null.
 */
export type DailyWorkerHoursFragment = { __typename: 'DailyWorkerHours', date: string, submittedHours: number | null, hasTimesheetInProgress: boolean | null };

/**
 * Despite the name of the field, the entries are plain strings and not allocation objects, so
 * there is no id, status or shift to read from them.
 */
export type WorkerCalendarFragment = { __typename: 'WorkerCalendar', trackingAllocations: Array<string> | null };

/**
 * What a card needs to show an allocation, plus the form lists merged in by the intersection.
 * timesheetGlobalId leads to the timesheet without loading it.
 */
export type AllocationCardFragment = (
  { __typename: 'TrackingAllocation', id: string, timesheetGlobalId: string | null, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null, asset: { __typename: 'Asset', id: string, name: string | null } | null, site: (
    { __typename: 'Site' }
    & CardSiteFragment
  ) | null, shift: { __typename: 'Shift', id: string, startAt: string, endAt: string, workerRole: { __typename: 'WorkerRole', id: string, name: string | null } | null } | null }
  & TrackingAllocationFormResultsFragment
);

/**
 * Summary of a timesheet for a card. Activities are loaded in full beside activityCount and
 * breakCount, whereas asset times are loaded as ids only, so they can be counted but not
 * displayed. The allocation is there for its id and forms and has no shift or status. Don't hand
 * this to code that expects TimesheetFragment.
 */
export type TimesheetCardFragment = { __typename: 'Timesheet', id: string, date: string, startAt: string | null, endAt: string | null, statusV2: TimesheetStatusV2 | null, payableHours: number | null, isApproved: boolean | null, completedAt: string | null, activityCount: number | null, breakCount: number | null, site: (
    { __typename: 'Site' }
    & CardSiteFragment
  ) | null, siteDiary: { __typename: 'SiteDiary', id: string, isClientApproved: boolean | null, createdBy: { __typename: 'WorkerV2', id: string, fullName: string | null } | null } | null, workerRole: { __typename: 'WorkerRole', id: string, name: string | null } | null, assetTimes: Array<{ __typename: 'TimesheetAssetTime', id: string }> | null, activities: Array<
    | (
      { __typename: 'Break' }
      & BreakFragment
    )
    | (
      { __typename: 'Labour' }
      & LabourFragment
    )
  > | null, modifiedBy: { __typename: 'User', id: string, userId: number, fullName: string | null } | null, createdBy: { __typename: 'User', id: string, userId: number, fullName: string | null } | null, trackingAllocation: (
    { __typename: 'TrackingAllocation', id: string }
    & TrackingAllocationFormResultsFragment
  ) | null };

/**
 * Reduced to names and ids; MyDaySiteFragment adds client, address and coordinates where a card
 * needs to show the place.
 */
export type CardSiteFragment = { __typename: 'Site', id: string, name: string | null, project: { __typename: 'Project', id: string } | null };

export type ComparedWorkerDayFragment = { __typename: 'WorkerDay', timesheets: Array<(
    { __typename: 'Timesheet' }
    & ComparedTimesheetFragment
  )> | null };

/**
 * The same timesheet selection as ComparedWorkerDayFragment, but reached through a mixed feed.
 * Drop the allocation entries by __typename first; what is left can be compared with the
 * timesheets of a worker day field by field.
 */
export type ComparedDailyLogFragment = { __typename: 'DailyLog', feed: Array<
    | (
      { __typename: 'Timesheet' }
      & ComparedTimesheetFragment
    )
    | { __typename: 'TrackingAllocation' }
  > | null };

/**
 * The parts of a timesheet that matter for a comparison: its bounds, activities and asset times.
 * Signatures, comments and status are left out, so two timesheets that differ in those alone look
 * equal here.
 */
export type ComparedTimesheetFragment = { __typename: 'Timesheet', id: string, timesheetId: number | null, startAt: string | null, endAt: string | null, activities: Array<
    | (
      { __typename: 'Break' }
      & BreakFragment
    )
    | (
      { __typename: 'Labour' }
      & LabourFragment
    )
  > | null, assetTimes: Array<(
    { __typename: 'TimesheetAssetTime' }
    & AssetTimeFragment
  )> | null };

/**
 * First step of an upload. The type chosen here must suit the record that the file will be
 * attached to; FileUploadType lists the kinds.
 */
export type MakeUploadUrlMutationVariables = Exact<{
  uploadType: FileUploadType;
  fileName: string;
  mimeType: string;
}>;


/**
 * The two strings serve different ends: url is the address for the upload, filePath is what later
 * goes into inputs such as AddOrderJournalInput.attachment. Keep filePath until the record is
 * saved, as the record refers to the file by it. A null result means there is nowhere to upload
 * to.
 */
export type MakeUploadUrlMutation = { __typename: 'Mutation', makeFileUploadUrl: { __typename: 'FileUploadUrl', filePath: string, url: string } | null };

export type GetFormsOfAllocationQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * Loads an allocation's forms alone. It has the same form fields as the larger allocation
 * fragments, so its result can refresh their lists without fetching the rest.
 */
export type GetFormsOfAllocationQuery = { __typename: 'Query', trackingAllocation: (
    { __typename: 'TrackingAllocation', id: string }
    & TrackingAllocationFormResultsFragment
  ) | null };

/**
 * Splits forms into required and not required, and results into the worker's own and those shared
 * on the order. To find out whether a required form is done, match its formId with the form inside
 * the results; for a collaborative form the result may sit in the order's list instead of
 * myFormResults. Each of the four lists can be null.
 */
export type TrackingAllocationFormResultsFragment = { __typename: 'TrackingAllocation', trackingAllocationId: number, requiredForms: Array<(
    { __typename: 'Form' }
    & FormFragment
  )> | null, nonRequiredForms: Array<(
    { __typename: 'Form' }
    & FormFragment
  )> | null, myFormResults: Array<(
    { __typename: 'FormResult' }
    & FormResultFragment
  )> | null, collaborativeOrderFormResults: Array<(
    { __typename: 'FormResult' }
    & FormResultFragment
  )> | null };

/**
 * The collaborative flag can be null, so compare it with true where a strict decision is needed.
 */
export type FormFragment = { __typename: 'Form', id: string, formId: number, title: string | null, collaborative: boolean | null };

/**
 * A filled form with its history. pastVersions lists who created earlier versions but not when.
 * The lock names its holder and an expireAt that may be null; the presence of a lock object alone
 * doesn't say that it is still in force, so compare the time. formResultDbId is the numeric
 * counterpart of id.
 */
export type FormResultFragment = { __typename: 'FormResult', id: string, formResultDbId: number, createdAt: string | null, modifiedAt: string | null, form: (
    { __typename: 'Form' }
    & FormFragment
  ) | null, createdBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null, modifiedBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null, status: { __typename: 'FormResultStatus', id: string, name: string | null, label: string | null } | null, pastVersions: Array<{ __typename: 'FormResultVersion', createdBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null }> | null, lock: { __typename: 'FormResultLock', expireAt: string | null, lockedBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null } | null };

/**
 * Supports paging in both directions: first goes with after, last goes with before. The type
 * permits mixing them, so the caller has to pick one pair.
 */
export type WorkerLeaveRequestsQueryVariables = Exact<{
  timeFilter?: TimeFilterEnum | null | undefined;
  before?: string | null | undefined;
  after?: string | null | undefined;
  first?: number | null | undefined;
  last?: number | null | undefined;
}>;


/**
 * The next page is requested by passing endCursor as after while hasNextPage is true. startCursor
 * is selected too, but there is no hasPreviousPage, so whether an earlier page exists can't be
 * read from this answer.
 */
export type WorkerLeaveRequestsQuery = { __typename: 'Query', workerLeaveRequests: { __typename: 'LeaveRequestConnection', edges: Array<{ __typename: 'LeaveRequestEdge', node: (
        { __typename: 'LeaveRequest' }
        & LeaveRequestFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, startCursor: string | null, endCursor: string | null } } | null };

export type LeaveRequestTypesQueryVariables = Exact<{
  before?: string | null | undefined;
  after?: string | null | undefined;
  first?: number | null | undefined;
  last?: number | null | undefined;
}>;


/**
 * Leave types are paged as well, so a picker that reads the first answer only may miss some.
 * Continue until hasNextPage is false.
 */
export type LeaveRequestTypesQuery = { __typename: 'Query', leaveRequestTypes: { __typename: 'LeaveRequestTypeConnection', edges: Array<{ __typename: 'LeaveRequestTypeEdge', node: (
        { __typename: 'LeaveRequestType' }
        & LeaveRequestTypeFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, startCursor: string | null, endCursor: string | null } } | null };

export type GetLeaveRequestQueryVariables = Exact<{
  id: string | number;
}>;


export type GetLeaveRequestQuery = { __typename: 'Query', leaveRequest: (
    { __typename: 'LeaveRequest' }
    & LeaveRequestDetailFragment
  ) | null };

export type AddWorkerLeaveRequestMutationVariables = Exact<{
  input: AddLeaveRequestInput;
}>;


/**
 * Returns the list form of the request, which can be put straight into a list from
 * WorkerLeaveRequestsQuery. Detail fields such as attachmentUrl aren't part of it.
 */
export type AddWorkerLeaveRequestMutation = { __typename: 'Mutation', addLeaveRequest: { __typename: 'LeaveRequestPayload', leaveRequest: (
      { __typename: 'LeaveRequest' }
      & LeaveRequestFragment
    ) | null } | null };

/**
 * The input has a single field, the attachment path. Dates, type and description of a request
 * can't be altered by this mutation.
 */
export type EditLeaveRequestMutationVariables = Exact<{
  id: string | number;
  input: UpdateLeaveRequestInput;
}>;


/**
 * Answers with the detail form, so attachmentUrl shows the state after the change. The input
 * speaks of a path and the result of a URL, so the two can't be compared to confirm the edit.
 */
export type EditLeaveRequestMutation = { __typename: 'Mutation', updateLeaveRequest: { __typename: 'LeaveRequestPayload', leaveRequest: (
      { __typename: 'LeaveRequest' }
      & LeaveRequestDetailFragment
    ) | null } | null };

export type CancelWorkerLeaveRequestMutationVariables = Exact<{
  id: string | number;
}>;


/**
 * The request is returned and not just its id, so a list can replace the entry and show its new
 * status without another query.
 */
export type CancelWorkerLeaveRequestMutation = { __typename: 'Mutation', cancelLeaveRequest: { __typename: 'LeaveRequestPayload', leaveRequest: (
      { __typename: 'LeaveRequest' }
      & LeaveRequestFragment
    ) | null } | null };

export type LeaveRequestTypeFragment = { __typename: 'LeaveRequestType', id: string, type: string | null, label: string | null };

/**
 * The list form. Dates and status are nullable although startAt and endAt were mandatory on
 * creation, so formatting code has to cope with null.
 */
export type LeaveRequestFragment = { __typename: 'LeaveRequest', id: string, leaveRequestId: number, status: LeaveRequestStatus | null, startAt: string | null, endAt: string | null, comments: string | null, type: (
    { __typename: 'LeaveRequestType' }
    & LeaveRequestTypeFragment
  ) | null };

/**
 * Adds to the list form who asked, who answered and when, plus the attachment. The user whom the
 * leave concerns and createdBy are separate, which leaves room for a request that someone else
 * entered.
 */
export type LeaveRequestDetailFragment = { __typename: 'LeaveRequest', id: string, leaveRequestId: number, respondedAt: string | null, status: LeaveRequestStatus | null, startAt: string | null, endAt: string | null, createdAt: string | null, comments: string | null, attachmentUrl: string | null, description: string | null, type: (
    { __typename: 'LeaveRequestType' }
    & LeaveRequestTypeFragment
  ) | null, user: { __typename: 'User', id: string, fullName: string | null } | null, createdBy: { __typename: 'User', id: string, fullName: string | null } | null, respondedBy: { __typename: 'User', id: string, fullName: string | null } | null };

/**
 * projectId and excludeProjectId, like activityIds and excludeActivityIds, work as opposite
 * filters and can be combined as far as the type goes.
 */
export type GetActivitiesQueryVariables = Exact<{
  first?: number | null | undefined;
  after?: string | null | undefined;
  search?: string | null | undefined;
  projectId?: string | number | null | undefined;
  excludeProjectId?: string | number | null | undefined;
  /**
   * A single value is accepted besides an array because GraphQL coerces a lone value to a list of
   * one: 7 means the same as [7]. This covers variables being sent; code that reads the variable
   * back must handle both forms before calling array methods on it.
   */
  activityIds?: Array<string | number> | string | number | null | undefined;
  excludeActivityIds?: Array<string | number> | string | number | null | undefined;
}>;


export type GetActivitiesQuery = { __typename: 'Query', activities: { __typename: 'ActivityConnection', edges: Array<{ __typename: 'ActivityEdge', cursor: string, node: (
        { __typename: 'Activity' }
        & ActivityEntityFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null } } | null };

export type ActivityCacheQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Delivers the activities as one flat list without paging, for keeping a local copy. Entries can
 * be null as well as the list, so filter before storing. ActivityChangesQuery then brings later
 * changes.
 */
export type ActivityCacheQuery = { __typename: 'Query', cachedActivities: Array<(
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null> | null };

/**
 * The time of the last synchronisation belongs here. It is optional, and the full list has its own
 * query, so pass a time whenever a stored copy is to be updated.
 */
export type ActivityChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


/**
 * Changes since the given time in two lists, both non-null once activities is present. Upsert what
 * is in update and delete by id what is in remove; the removed entries have the full set of
 * fields, so don't mistake them for live ones. If the outer objects are null nothing is known
 * about changes, which isn't the same as two empty lists.
 */
export type ActivityChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', activities: { __typename: 'ActivityChanges', update: Array<(
        { __typename: 'Activity' }
        & ActivityEntityFragment
      )>, remove: Array<(
        { __typename: 'Activity' }
        & ActivityEntityFragment
      )> } | null } | null };

export type GetAllowancesQueryVariables = Exact<{
  search?: string | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


export type GetAllowancesQuery = { __typename: 'Query', allowances: { __typename: 'AllowanceConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'AllowanceEdge', node: (
        { __typename: 'Allowance' }
        & AllowanceEntityFragment
      ) }> } | null };

export type AllowanceCacheQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Follows the same arrangement as the activity cache: a flat list, possibly with null entries, to
 * be kept current by AllowanceChangesQuery.
 */
export type AllowanceCacheQuery = { __typename: 'Query', cachedAllowances: Array<(
    { __typename: 'Allowance' }
    & AllowanceEntityFragment
  ) | null> | null };

export type AllowanceChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


export type AllowanceChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', allowances: { __typename: 'AllowanceChanges', update: Array<(
        { __typename: 'Allowance' }
        & AllowanceEntityFragment
      )>, remove: Array<(
        { __typename: 'Allowance' }
        & AllowanceEntityFragment
      )> } | null } | null };

/**
 * The global ids are strings and have to come from the id field, while roleId is a number. Passing
 * a numeric assetId in assetGlobalIds is a type error.
 */
export type GetAssetsQueryVariables = Exact<{
  search?: string | null | undefined;
  roleId?: number | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
  assetGlobalIds?: Array<string | null | undefined> | string | null | undefined;
  excludeAssetGlobalIds?: Array<string | null | undefined> | string | null | undefined;
}>;


/**
 * The fragment includes image and suppliers, both nullable, so a search result has enough to
 * render without a second query. Paging goes forward only, as endCursor is the one cursor
 * selected.
 */
export type GetAssetsQuery = { __typename: 'Query', assets: { __typename: 'AssetConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'AssetEdge', node: (
        { __typename: 'Asset' }
        & AssetEntityFragment
      ) }> } | null };

export type AssetCacheQueryVariables = Exact<{ [key: string]: never; }>;


export type AssetCacheQuery = { __typename: 'Query', cachedAssets: Array<(
    { __typename: 'Asset' }
    & AssetEntityFragment
  ) | null> | null };

export type AssetChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


/**
 * Shares the update and remove layout of the other change queries and the same entity fragment as
 * AssetCacheQuery, so changed entries can overwrite stored ones completely.
 */
export type AssetChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', assets: { __typename: 'AssetChanges', update: Array<(
        { __typename: 'Asset' }
        & AssetEntityFragment
      )>, remove: Array<(
        { __typename: 'Asset' }
        & AssetEntityFragment
      )> } | null } | null };

export type GetFormsQueryVariables = Exact<{
  first?: number | null | undefined;
  after?: string | null | undefined;
  search?: string | null | undefined;
  formIds?: Array<string | number> | string | number | null | undefined;
  excludeFormIds?: Array<string | number> | string | number | null | undefined;
}>;


export type GetFormsQuery = { __typename: 'Query', forms: { __typename: 'FormConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'FormEdge', node: (
        { __typename: 'Form' }
        & FormEntityFragment
      ) }> } | null };

export type FormCacheQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Stricter than the other cache queries: neither the list nor its entries are nullable, so no
 * filtering is needed. A generic routine that serves every cache still has to allow for null
 * because of the others.
 */
export type FormCacheQuery = { __typename: 'Query', cachedForms: Array<(
    { __typename: 'Form' }
    & FormEntityFragment
  )> };

export type FormChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


export type FormChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', forms: { __typename: 'FormChanges', update: Array<(
        { __typename: 'Form' }
        & FormEntityFragment
      )>, remove: Array<(
        { __typename: 'Form' }
        & FormEntityFragment
      )> } | null } | null };

/**
 * The search text is nested in input here, whereas the activity, asset and form queries take
 * search directly. A search at the top level doesn't type-check.
 */
export type GetWorkerRolesQueryVariables = Exact<{
  first?: number | null | undefined;
  after?: string | null | undefined;
  input?: WorkerRolesInput | null | undefined;
}>;


export type GetWorkerRolesQuery = { __typename: 'Query', workerRoles: { __typename: 'WorkerRoleConnection', edges: Array<{ __typename: 'WorkerRoleEdge', node: (
        { __typename: 'WorkerRole' }
        & WorkerRoleEntityFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null } } | null };

export type WorkerRoleCacheQueryVariables = Exact<{ [key: string]: never; }>;


export type WorkerRoleCacheQuery = { __typename: 'Query', cachedWorkerRoles: Array<(
    { __typename: 'WorkerRole' }
    & WorkerRoleEntityFragment
  ) | null> | null };

export type WorkerRoleChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


/**
 * Both lists carry complete roles, including the nested asset links, so a changed set of assets
 * reaches a stored copy by replacing the role as a whole.
 */
export type WorkerRoleChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', workerRoles: { __typename: 'WorkerRoleChanges', update: Array<(
        { __typename: 'WorkerRole' }
        & WorkerRoleEntityFragment
      )>, remove: Array<(
        { __typename: 'WorkerRole' }
        & WorkerRoleEntityFragment
      )> } | null } | null };

export type GetSitesQueryVariables = Exact<{
  first?: number | null | undefined;
  after?: string | null | undefined;
  /**
   * Carries search, distance limit and order together. Keep it unchanged from page to page, since
   * a cursor belongs to the ordering that produced it.
   */
  input?: SitesQueryInput | null | undefined;
}>;


/**
 * Offers hasPreviousPage but no startCursor, so going back has to rely on pages that were kept,
 * not on a new request.
 */
export type GetSitesQuery = { __typename: 'Query', sites: { __typename: 'SiteConnection', edges: Array<{ __typename: 'SiteEdge', node: (
        { __typename: 'Site' }
        & SiteEntityFragment
      ) }>, pageInfo: { __typename: 'PageInfo', endCursor: string | null, hasNextPage: boolean, hasPreviousPage: boolean } } | null };

export type SiteCacheQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Sites come with client and project embedded. The same client can thus be repeated across many
 * sites of the stored list.
 */
export type SiteCacheQuery = { __typename: 'Query', cachedSites: Array<(
    { __typename: 'Site' }
    & SiteEntityFragment
  ) | null> | null };

export type SiteChangesQueryVariables = Exact<{
  modifiedAfter?: string | null | undefined;
}>;


export type SiteChangesQuery = { __typename: 'Query', offlineChanges: { __typename: 'OfflineChanges', sites: { __typename: 'SiteChanges', update: Array<(
        { __typename: 'Site' }
        & SiteEntityFragment
      )>, remove: Array<(
        { __typename: 'Site' }
        & SiteEntityFragment
      )> } | null } | null };

export type GetProjectActivitiesQueryVariables = Exact<{
  projectId?: string | number | null | undefined;
}>;


/**
 * The list is non-null, so a project without activities has to appear as an empty list. No paging
 * information comes with it.
 */
export type GetProjectActivitiesQuery = { __typename: 'Query', projectActivities: Array<(
    { __typename: 'Activity' }
    & ActivityEntityFragment
  )> };

export type GetActivitiesWithUnitOfMeasureQueryVariables = Exact<{ [key: string]: never; }>;


export type GetActivitiesWithUnitOfMeasureQuery = { __typename: 'Query', activitiesWithUnitOfMeasure: Array<(
    { __typename: 'Activity' }
    & ActivityEntityFragment
  )> };

export type GetNearbySitesQueryVariables = Exact<{
  first?: number | null | undefined;
  input?: SitesQueryInput | null | undefined;
}>;


/**
 * Adds a distance to each site, with its unit as a text beside the number; read the unit instead
 * of assuming the metres of distanceLessThan. There is no pageInfo, so what first allows is what
 * the caller gets. The distance may be null.
 */
export type GetNearbySitesQuery = { __typename: 'Query', sites: { __typename: 'SiteConnection', edges: Array<{ __typename: 'SiteEdge', node: (
        { __typename: 'Site', distance: { __typename: 'Distance', value: number, unit: string } | null }
        & SiteEntityFragment
      ) }> } | null };

/**
 * The common form of an activity, shared by pickers, caches and timesheet entries. projects holds
 * id pairs only, enough to filter a local list by project. isPayable and isSystem are nullable, so
 * null has to be told apart from false where that matters. unitOfMeasureLabel names the unit in
 * which an amount for the activity is stated.
 */
export type ActivityEntityFragment = { __typename: 'Activity', id: string, name: string, activityId: number, sortOrder: number | null, isPayable: boolean | null, isSystem: boolean | null, unitOfMeasureLabel: string | null, externalId: string | null, projects: Array<(
    { __typename: 'Project' }
    & ActivityProjectFragment
  )> | null };

/**
 * Both forms of the id are kept because callers hold one or the other: the string from a site's
 * project, or the number in places that use database ids.
 */
export type ActivityProjectFragment = { __typename: 'Project', id: string, projectId: number };

export type AllowanceEntityFragment = { __typename: 'Allowance', id: string, allowanceId: number, sortOrder: number | null, name: string };

/**
 * year and usage are texts, not numbers, so sorting or adding them needs a conversion. Supplier
 * here is another GraphQL type than the SupplierSummary of GetSuppliersQuery, and the type system
 * separates them by __typename.
 */
export type AssetEntityFragment = { __typename: 'Asset', id: string, assetId: number, name: string | null, description: string | null, make: string | null, model: string | null, registrationNumber: string | null, year: string | null, serialNumber: string | null, usage: string | null, image: { __typename: 'Image', url: string | null } | null, suppliers: Array<{ __typename: 'Supplier', id: string, name: string | null }> | null };

export type FormEntityFragment = (
  { __typename: 'Form' }
  & FormFragment
);

/**
 * Lists the assets that go with the role as ids, so names have to be looked up among loaded
 * assets. The nested connection selects no pageInfo, which means a truncated list would not be
 * noticeable here.
 */
export type WorkerRoleEntityFragment = { __typename: 'WorkerRole', id: string, workerRoleId: number, name: string | null, requirements: WorkerRoleRequirement | null, assets: { __typename: 'AssetConnection', edges: Array<{ __typename: 'AssetEdge', node: { __typename: 'Asset', id: string, assetId: number } }> } | null };

/**
 * The basic site, with client and project both nullable. SiteForTrackingAllocationFragment has the
 * same outline but a richer project, so a value of that type also fits here and not the other way
 * round.
 */
export type SiteEntityFragment = { __typename: 'Site', id: string, name: string | null, location: string | null, client: (
    { __typename: 'Client' }
    & ClientFragment
  ) | null, project: (
    { __typename: 'Project' }
    & ProjectFragment
  ) | null };

export type ClientFragment = { __typename: 'Client', id: string, clientId: number, name: string | null, isActive: boolean | null };

export type ProjectFragment = { __typename: 'Project', id: string, projectId: number, name: string | null, address: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null };

export type GetMaterialsQueryVariables = Exact<{
  search?: string | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


/**
 * Pages forward like the other lists. The material's rate comes along, so a form can offer it
 * before the user types a different one.
 */
export type GetMaterialsQuery = { __typename: 'Query', materials: { __typename: 'MaterialConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'MaterialEdge', node: (
        { __typename: 'Material' }
        & MaterialEntityFragment
      ) }> } | null };

export type GetSuppliersQueryVariables = Exact<{
  search?: string | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


/**
 * The root field is supplierSummaries and the nodes have the name and id only, which is what
 * AddMaterialTransactionInput.supplierId needs.
 */
export type GetSuppliersQuery = { __typename: 'Query', supplierSummaries: { __typename: 'SupplierSummaryConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'SupplierSummaryEdge', node: (
        { __typename: 'SupplierSummary' }
        & SupplierEntityFragment
      ) }> } | null };

/**
 * A rate of the material itself. A material transaction has a rate of its own, so the two can
 * differ and a saved line should be valued by its own rate.
 */
export type MaterialEntityFragment = { __typename: 'Material', id: string, name: string | null, rate: number | null };

export type SupplierEntityFragment = { __typename: 'SupplierSummary', id: string, name: string | null };

export type GetMyDayQueryVariables = Exact<{
  date: string;
}>;


/**
 * Asks for the same workerDay root as GetWorkerDayByDateQuery but with lighter fragments. The
 * results are not interchangeable even for the same day.
 */
export type GetMyDayQuery = { __typename: 'Query', workerDay: (
    { __typename: 'WorkerDay' }
    & MyDayFragment
  ) | null };

/**
 * A timesheet carries its allocation in the same form as the entries of trackingAllocations. An
 * allocation with a timesheet could therefore be present twice; compare ids before showing both
 * lists together.
 */
export type MyDayFragment = { __typename: 'WorkerDay', date: string, id: string, trackingAllocations: Array<(
    { __typename: 'TrackingAllocation' }
    & MyDayAllocationFragment
  )> | null, timesheets: Array<(
    { __typename: 'Timesheet' }
    & MyDayTimesheetFragment
  )> | null };

/**
 * Builds on the card fragment. Both sides of the intersection have a site and a shift, and
 * TypeScript merges them, so site has the card's fields as well as the client and the coordinates.
 * The discriminants must agree for this to work: two different __typename literals would reduce
 * the merged object to never.
 */
export type MyDayAllocationFragment = (
  { __typename: 'TrackingAllocation', order: { __typename: 'Order', id: string, orderId: number, name: string | null, locationOne: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, orderActivities: { __typename: 'OrderActivityConnection', edges: Array<{ __typename: 'OrderActivityEdge', node: { __typename: 'OrderActivity', activity: { __typename: 'Activity', id: string } | null } }> } | null } | null, site: (
    { __typename: 'Site', project: { __typename: 'Project', id: string, supervisors: Array<number> | null } | null }
    & MyDaySiteFragment
  ) | null, shift: { __typename: 'Shift', id: string, workerRole: { __typename: 'WorkerRole', id: string, isSupervisor: boolean | null } | null } | null }
  & AllocationCardFragment
);

/**
 * The timesheet's own site and the site of its allocation are separate and either can be null. The
 * intersection gives trackingAllocation the fields of the card and of MyDayAllocationFragment
 * together.
 */
export type MyDayTimesheetFragment = (
  { __typename: 'Timesheet', asset: { __typename: 'Asset', id: string, name: string | null } | null, site: (
    { __typename: 'Site' }
    & MyDaySiteFragment
  ) | null, trackingAllocation: (
    { __typename: 'TrackingAllocation' }
    & MyDayAllocationFragment
  ) | null }
  & TimesheetCardFragment
);

export type MyDaySiteFragment = { __typename: 'Site', id: string, client: { __typename: 'Client', id: string, name: string | null } | null, project: { __typename: 'Project', id: string, name: string | null, address: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null };

export type GetOrderAttachmentQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * The url is fetched here, one attachment at a time, because OrderAttachmentFragment lists only
 * name and size. A null url is possible even when the attachment is found.
 */
export type GetOrderAttachmentQuery = { __typename: 'Query', orderAttachment: { __typename: 'OrderAttachment', id: string, url: string | null } | null };

/**
 * Two ids are needed: the document belongs to a project but is opened in the context of an order.
 * Both accept the string ids that OrderFragment delivers.
 */
export type GetOrderProjectDocumentQueryVariables = Exact<{
  projectDocumentId: string | number;
  orderId: string | number;
}>;


export type GetOrderProjectDocumentQuery = { __typename: 'Query', orderProjectDocument: { __typename: 'ProjectDocument', id: string, label: string | null, url: string | null } | null };

/**
 * The order is given as a number, the same kind of id as AddOrderJournalInput.identifier, so the
 * two operations can be fed from one value.
 */
export type GetOrderMessagesQueryVariables = Exact<{
  orderId: number;
}>;


export type GetOrderMessagesQuery = { __typename: 'Query', orderJournals: { __typename: 'OrderJournalConnection', edges: Array<{ __typename: 'OrderJournalEdge', node: (
        { __typename: 'OrderJournal' }
        & OrderJournalFragment
      ) }> } | null };

export type AddOrderMessageMutationVariables = Exact<{
  input: AddOrderJournalInput;
}>;


/**
 * The new entry has the same fragment as the loaded messages and can be appended to them. If the
 * journal is null there is nothing to append, so keep the draft until this is checked.
 */
export type AddOrderMessageMutation = { __typename: 'Mutation', addOrderJournal: { __typename: 'OrderJournalPayload', journal: (
      { __typename: 'OrderJournal' }
      & OrderJournalFragment
    ) | null } | null };

export type WorkerOrdersByDateQueryVariables = Exact<{
  date: string;
  after?: string | null | undefined;
  first?: number | null | undefined;
}>;


/**
 * Paged by cursor for one date. Start a new date without after, as a cursor from another date
 * belongs to another list.
 */
export type WorkerOrdersByDateQuery = { __typename: 'Query', workerOrders: { __typename: 'OrderConnection', edges: Array<{ __typename: 'OrderEdge', node: (
        { __typename: 'Order' }
        & WorkerOrderDetailsFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null } } | null };

export type WorkerOrderShiftsQueryVariables = Exact<{
  orderId: string | number;
  after?: string | null | undefined;
  first?: number | null | undefined;
}>;


/**
 * The nodes are ShiftNode and not Shift; their times are nullable, while those of Shift aren't.
 * Helpers that take a shift's startAt can't be reused without a null check.
 */
export type WorkerOrderShiftsQuery = { __typename: 'Query', workerOrderShifts: { __typename: 'ShiftNodeConnection', edges: Array<{ __typename: 'ShiftNodeEdge', node: (
        { __typename: 'ShiftNode' }
        & WorkerOrderShiftDetailsFragment
      ) }>, pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null } } | null };

export type WorkerRequestShiftMutationVariables = Exact<{
  shiftId: string | number;
}>;


/**
 * Only the shift's id returns, not the new isRequested. The caller has to set that flag itself or
 * load the shifts again.
 */
export type WorkerRequestShiftMutation = { __typename: 'Mutation', requestShift: { __typename: 'RequestShiftPayload', shift: { __typename: 'ShiftNode', id: string } | null } | null };

/**
 * Everything that is shown about an order inside an allocation. Contacts, attachments, documents
 * and activities are connections, so the records lie under edges[n].node, and each connection can
 * be null. Documents and attachments come without a url; GetOrderProjectDocumentQuery and
 * GetOrderAttachmentQuery supply it on demand. The two locations are independent and each may lack
 * coordinates.
 */
export type OrderFragment = { __typename: 'Order', id: string, name: string | null, orderId: number, externalJobNumber: string | null, poNumber: string | null, comments: string | null, contacts: { __typename: 'ContactConnection', edges: Array<{ __typename: 'ContactEdge', node: (
        { __typename: 'Contact' }
        & ContactFragment
      ) }> } | null, attachments: { __typename: 'OrderAttachmentConnection', edges: Array<{ __typename: 'OrderAttachmentEdge', node: (
        { __typename: 'OrderAttachment' }
        & OrderAttachmentFragment
      ) }> } | null, projectDocuments: { __typename: 'ProjectDocumentConnection', edges: Array<{ __typename: 'ProjectDocumentEdge', node: { __typename: 'ProjectDocument', id: string, label: string | null } }> } | null, locationOne: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, locationTwo: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, orderActivities: { __typename: 'OrderActivityConnection', edges: Array<{ __typename: 'OrderActivityEdge', node: { __typename: 'OrderActivity', activity: (
          { __typename: 'Activity' }
          & ActivityEntityFragment
        ) | null } }> } | null };

export type ContactFragment = { __typename: 'Contact', id: string, firstName: string | null, lastName: string | null, officePhone: string | null, mobilePhone: string | null, email: string | null };

export type OrderAttachmentFragment = { __typename: 'OrderAttachment', id: string, name: string | null, size: number | null };

/**
 * Includes two totals, for roles and for shifts, so a list can show them without loading the
 * shifts. The order status can be null at two levels: the object and its name.
 */
export type WorkerOrderDetailsFragment = { __typename: 'Order', id: string, orderId: number, name: string | null, startAt: string | null, endAt: string | null, totalOrderRoleCount: number | null, totalShiftCount: number | null, project: { __typename: 'Project', id: string, name: string | null } | null, client: { __typename: 'Client', id: string, name: string | null } | null, locationOne: { __typename: 'Place', coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, status: { __typename: 'OrderStatus', id: string, name: OrderStatusName | null } | null };

export type WorkerOrderShiftDetailsFragment = { __typename: 'ShiftNode', id: string, startAt: string | null, endAt: string | null, description: string | null, isRequested: boolean | null, workerRole: { __typename: 'WorkerRole', id: string, workerRoleId: number, name: string | null } | null };

/**
 * addedAt is a number, while the other times in this module are strings, so it needs its own
 * conversion. The attachment comes back with both path and url: show the url, and treat the path
 * as the file's name on the server.
 */
export type OrderJournalFragment = { __typename: 'OrderJournal', id: string, comment: string | null, addedAt: number, actionedBy: string | null, displayInMobile: boolean | null, attachment: { __typename: 'OrderJournalAttachment', path: string | null, url: string | null } | null, createdBy: { __typename: 'User', id: string, avatarUrl: string | null } | null };

/**
 * progressAsOf is mandatory, so progress is asked for as it stood at a given time. Pass the
 * diary's day to get figures that suit an older diary.
 */
export type GetOrderProgressQueryVariables = Exact<{
  orderId: string | number;
  progressAsOf: string;
}>;


export type GetOrderProgressQuery = { __typename: 'Query', orderProgress: { __typename: 'OrderActivityProgressConnection', edges: Array<{ __typename: 'OrderActivityProgressEdge', node: (
        { __typename: 'OrderActivityProgress' }
        & OrderActivityProgressFragment
      ) }> } | null };

export type GetOrderQuantitiesQueryVariables = Exact<{
  dbId?: number | null | undefined;
  date?: string | null | undefined;
}>;


/**
 * Follows the chain order, quantities, output, and each link can be null. Reading an amount needs
 * optional chaining over the full path.
 */
export type GetOrderQuantitiesQuery = { __typename: 'Query', order: { __typename: 'Order', id: string, orderId: number, quantities: { __typename: 'OrderQuantities', id: string, output: (
        { __typename: 'OutputQuantity' }
        & OutputQuantityFragment
      ) | null } | null } | null };

export type GetSiteDiaryQueryVariables = Exact<{
  id?: number | null | undefined;
  date?: string | null | undefined;
}>;


/**
 * Brings planned and actual figures together: the order's output has the expected amount and the
 * progress, and outputActual has what the diary recorded with its own progress and images. The
 * images have ids, and these are what removeImages expects.
 */
export type GetSiteDiaryQuery = { __typename: 'Query', siteDiary: { __typename: 'SiteDiary', id: string, order: { __typename: 'Order', orderId: number, quantities: { __typename: 'OrderQuantities', id: string, output: (
          { __typename: 'OutputQuantity' }
          & OutputQuantityFragment
        ) | null } | null } | null, outputActual: { __typename: 'OutputActual', id: string, amount: number | null, percentage: number | null, comment: string | null, progress: { __typename: 'Progress', amount: number | null, percentage: number | null } | null, images: Array<{ __typename: 'StoredImage', id: string, url: string | null }> | null } | null } | null };

/**
 * The diary can be named by siteDiaryId or by siteDiaryIdentifier with day and order. Both are
 * optional in the type, so the compiler accepts a call with neither; the caller has to supply one.
 */
export type SiteDiaryActualQuantitiesMutationVariables = Exact<{
  input: SaveSiteDiaryActualQuantitiesInput;
  siteDiaryIdentifier?: SaveNewSiteDiaryIdentifier | null | undefined;
  siteDiaryId?: string | number | null | undefined;
}>;


/**
 * Returns the diary's two ids. After a save that named the diary by day and order, keep them for
 * later calls that want siteDiaryId.
 */
export type SiteDiaryActualQuantitiesMutation = { __typename: 'Mutation', saveSiteDiaryActualQuantities: { __typename: 'SiteDiaryPayload', siteDiary: { __typename: 'SiteDiary', id: string, siteDiaryDbId: number | null } | null } | null };

/**
 * Refers to its activity by the number activityId, so match it with the activityId of
 * ActivityEntityFragment and not with id. Budgeted and actual amounts are nullable; rule out null
 * and a budget of 0 before dividing to get a percentage.
 */
export type OrderActivityProgressFragment = { __typename: 'OrderActivityProgress', id: string, activityId: number, budgetedAmount: number | null, actualAmount: number | null };

/**
 * expectedAmount is the target, and progress holds an amount and a ready percentage, so no
 * division is needed. The unit's code is separate from the description's name and either can be
 * absent.
 */
export type OutputQuantityFragment = { __typename: 'OutputQuantity', id: string, expectedAmount: number | null, description: { __typename: 'QuantityDescription', id: string, name: string | null } | null, unit: { __typename: 'QuantityUnit', id: string, code: string | null } | null, progress: { __typename: 'Progress', amount: number | null, percentage: number | null } | null };

export type GetOrderShiftsQueryVariables = Exact<{
  orderDbId?: number | null | undefined;
}>;


/**
 * Two root fields in one answer, the order and its shifts. Each is nullable by itself, so shifts
 * may arrive without the order and the reverse.
 */
export type GetOrderShiftsQuery = { __typename: 'Query', order: (
    { __typename: 'Order' }
    & ShiftsOrderFragment
  ) | null, shifts: Array<(
    { __typename: 'Shift' }
    & OrderShiftFragment
  )> | null };

export type GetShiftDetailsQueryVariables = Exact<{
  shiftId?: string | number | null | undefined;
  allocationsFirst?: number | null | undefined;
  allocationsAfter?: string | null | undefined;
}>;


/**
 * The root is a list although one shiftId goes in, so take the first entry and allow for an empty
 * or null list. Paging concerns the allocations inside the shift: pass their endCursor as
 * allocationsAfter and append the new edges to the same shift. Each node is one of three
 * allocation kinds, told apart by __typename.
 */
export type GetShiftDetailsQuery = { __typename: 'Query', shifts: Array<{ __typename: 'Shift', id: string, startAt: string, endAt: string, orderRoleId: number | null, workerRole: { __typename: 'WorkerRole', id: string, name: string | null, workerRoleId: number, requirements: WorkerRoleRequirement | null } | null, allocations: { __typename: 'ShiftAllocationConnection', edges: Array<{ __typename: 'ShiftAllocationEdge', node:
          | (
            { __typename: 'AssetAllocation' }
            & AssetAllocationFieldsFragment
          )
          | (
            { __typename: 'OperatorAllocation' }
            & OperatorAllocationFieldsFragment
          )
          | (
            { __typename: 'WorkerAllocation' }
            & WorkerAllocationFieldsFragment
          )
         }>, pageInfo: { __typename: 'PageInfo', endCursor: string | null, hasNextPage: boolean } } | null }> | null };

export type RecommendedWorkersForShiftQueryVariables = Exact<{
  /**
   * Takes one range or several; a lone object is coerced to a list of one. The outer value is
   * mandatory, so a request without a range doesn't compile.
   */
  shiftDateTimeRanges: Array<DateTimeRangeInput | null | undefined> | DateTimeRangeInput;
  /**
   * The role on the order, not the shift and not the general worker role. GetShiftDetailsQuery
   * supplies it as orderRoleId, which is nullable there, so check for null before running this
   * query.
   */
  orderRoleId: string | number;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


/**
 * The worker is one level deeper than in OtherWorkersQuery: node.worker here, the node itself
 * there. Normalise the two before showing them in one list.
 */
export type RecommendedWorkersForShiftQuery = { __typename: 'Query', recommendedWorkers: { __typename: 'ConstrainedWorkerConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'ConstrainedWorkerEdge', node: (
        { __typename: 'ConstrainedWorker' }
        & ConstrainedWorkerFragment
      ) }> } | null };

export type OtherWorkersQueryVariables = Exact<{
  /**
   * Keeps people who are already listed elsewhere from appearing twice. The ids are numbers, so
   * string ids don't type-check.
   */
  excludeWorkerIds?: Array<number | null | undefined> | number | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


/**
 * The second source of workers, without shift or role among its variables, so its order and
 * content say nothing about suitability for a shift.
 */
export type OtherWorkersQuery = { __typename: 'Query', workers: { __typename: 'WorkerConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'WorkerEdge', node: (
        { __typename: 'Worker' }
        & OtherWorkerFragment
      ) }> } | null };

export type RecommendedAssetsForShiftQueryVariables = Exact<{
  shiftDateTimeRanges: Array<DateTimeRangeInput | null | undefined> | DateTimeRangeInput;
  orderRoleId: string | number;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


export type RecommendedAssetsForShiftQuery = { __typename: 'Query', recommendedAssets: { __typename: 'ConstrainedAssetConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'ConstrainedAssetEdge', node: (
        { __typename: 'ConstrainedAsset' }
        & ConstrainedAssetFragment
      ) }> } | null };

export type OtherAssetsQueryVariables = Exact<{
  /**
   * Numeric ids, which correspond to assetId in OtherAssetFragment. Changing this list while
   * paging changes the underlying result, so begin again without after when it is altered.
   */
  excludeAssetIds?: Array<number | null | undefined> | number | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
}>;


export type OtherAssetsQuery = { __typename: 'Query', assets: { __typename: 'AssetConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'AssetEdge', node: (
        { __typename: 'Asset' }
        & OtherAssetFragment
      ) }> } | null };

export type PushOrderShiftsMutationVariables = Exact<{
  orderId?: string | number | null | undefined;
  pushDate: string;
}>;


/**
 * The answer holds the order's id but no shifts. Load the shifts again afterwards, since their new
 * times can't be read from here.
 */
export type PushOrderShiftsMutation = { __typename: 'Mutation', pushOrderShiftsFromDate: { __typename: 'PushOrderShiftsPayload', orderId: string | null } | null };

export type AllocateResourcesMutationVariables = Exact<{
  input: AllocateResourcesToShiftInput;
}>;


/**
 * Returns allocations in the same three forms as GetShiftDetailsQuery, so they can be added to the
 * edges of the open shift. Tell the kinds apart by __typename, because an operator has both a
 * worker and an asset where the others have one.
 */
export type AllocateResourcesMutation = { __typename: 'Mutation', allocateResourcesToShift: { __typename: 'AllocateResourcesPayload', allocations: Array<
      | (
        { __typename: 'AssetAllocation' }
        & AssetAllocationFieldsFragment
      )
      | (
        { __typename: 'OperatorAllocation' }
        & OperatorAllocationFieldsFragment
      )
      | (
        { __typename: 'WorkerAllocation' }
        & WorkerAllocationFieldsFragment
      )
    > | null } | null };

export type DeleteMultipleAllocationsMutationVariables = Exact<{
  /**
   * The numeric ids of the allocation fragments below, in which id is a number and not a string.
   * One number or a list is accepted.
   */
  ids: Array<number> | number;
}>;


/**
 * Gives back the ids that were deleted. Remove exactly those from a displayed list instead of the
 * ids that were sent, and handle the null list.
 */
export type DeleteMultipleAllocationsMutation = { __typename: 'Mutation', deleteAllocations: { __typename: 'DeleteAllocationsPayload', ids: Array<number> | null } | null };

export type ShiftsOrderFragment = { __typename: 'Order', id: string, orderId: number, startAt: string | null, endAt: string | null, status: { __typename: 'OrderStatus', id: string, name: OrderStatusName | null } | null };

/**
 * Worker status has required and allocated counts, for instance 2 allocated of 3 required, while
 * asset status has the allocated count and the overall status. The role here has workerRoleId but
 * no id, so key it by the number.
 */
export type OrderShiftFragment = { __typename: 'Shift', id: string, startAt: string, endAt: string, description: string | null, workerRole: { __typename: 'WorkerRole', workerRoleId: number, name: string | null } | null, workersStatus: { __typename: 'ShiftWorkersStatus', required: number, allocated: number, status: ShiftFulfilmentStatus } | null, assetsStatus: { __typename: 'ShiftAssetsStatus', allocated: number, status: ShiftFulfilmentStatus } | null };

export type WorkerResourceFragment = { __typename: 'Worker', id: string, fullName: string | null, avatarUrl: string | null };

export type AssetResourceFragment = { __typename: 'Asset', id: string, assetId: number, name: string | null, image: { __typename: 'Image', url: string | null } | null };

/**
 * The id belongs to the allocation and is numeric; the id of the nested worker is a string. The
 * first is for deleting the allocation, the second identifies the person.
 */
export type WorkerAllocationFieldsFragment = { __typename: 'WorkerAllocation', id: number, worker: (
    { __typename: 'Worker' }
    & WorkerResourceFragment
  ) | null };

export type AssetAllocationFieldsFragment = { __typename: 'AssetAllocation', id: number, asset: (
    { __typename: 'Asset' }
    & AssetResourceFragment
  ) | null };

/**
 * A worker and an asset under a single allocation id, so deleting it takes both off the shift at
 * once. Either side can be null, so a display needs a fallback for each.
 */
export type OperatorAllocationFieldsFragment = { __typename: 'OperatorAllocation', id: number, worker: (
    { __typename: 'Worker' }
    & WorkerResourceFragment
  ) | null, asset: (
    { __typename: 'Asset' }
    & AssetResourceFragment
  ) | null };

/**
 * Has avatarUrl directly on the asset and no assetId, whereas OtherAssetFragment has image.url and
 * an assetId. Merging recommended and other assets in one list needs a mapping for the picture.
 */
export type ConstrainedAssetFragment = { __typename: 'ConstrainedAsset', asset: { __typename: 'Asset', id: string, name: string | null, avatarUrl: string | null } | null };

export type OtherAssetFragment = { __typename: 'Asset', id: string, assetId: number, name: string | null, image: { __typename: 'Image', url: string | null } | null };

/**
 * A wrapper around the worker, who may be null. Skip such entries rather than showing a nameless
 * row.
 */
export type ConstrainedWorkerFragment = { __typename: 'ConstrainedWorker', worker: { __typename: 'Worker', id: string, fullName: string | null, avatarUrl: string | null } | null };

export type OtherWorkerFragment = { __typename: 'Worker', id: string, fullName: string | null, avatarUrl: string | null };

/**
 * The reset needs both the client and the user name, as strings; clientId is not the numeric
 * clientId of ClientFragment.
 */
export type RequestPasswordResetMutationVariables = Exact<{
  clientId: string;
  username: string;
}>;


/**
 * Reports success as a boolean without a reason. A null payload is a third outcome and must not be
 * read as success.
 */
export type RequestPasswordResetMutation = { __typename: 'Mutation', requestPasswordReset: { __typename: 'PasswordResetPayload', success: boolean } | null };

export type GetAllocationDetailsQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * The wrapper's allocation is one of three kinds, and each kind has different members: a worker,
 * an asset, or both. After narrowing by __typename, collect the signals from the sides that exist.
 * The allocation itself can be null even when the wrapper is found.
 */
export type GetAllocationDetailsQuery = { __typename: 'Query', planningAllocation: { __typename: 'PlanningAllocation', id: string, allocation:
      | (
        { __typename: 'PlanningAssetAllocation' }
        & PlanningAssetAllocationSignalDetailsFragment
      )
      | (
        { __typename: 'PlanningOperatorAllocation' }
        & PlanningOperatorAllocationSignalDetailsFragment
      )
      | (
        { __typename: 'PlanningWorkerAllocation' }
        & PlanningWorkerAllocationSignalDetailsFragment
      )
     | null } | null };

export type PlanningWorkerAllocationSignalDetailsFragment = { __typename: 'PlanningWorkerAllocation', worker: (
    { __typename: 'AllocatedWorker' }
    & AllocatedWorkerSignalsFragment
  ) | null };

/**
 * Worker and asset each have their own list of signals, so both must be examined; a clean worker
 * says nothing about the asset.
 */
export type PlanningOperatorAllocationSignalDetailsFragment = { __typename: 'PlanningOperatorAllocation', worker: (
    { __typename: 'AllocatedWorker' }
    & AllocatedWorkerSignalsFragment
  ) | null, asset: (
    { __typename: 'AllocatedAsset' }
    & AllocatedAssetSignalsFragment
  ) | null };

export type PlanningAssetAllocationSignalDetailsFragment = { __typename: 'PlanningAssetAllocation', asset: (
    { __typename: 'AllocatedAsset' }
    & AllocatedAssetSignalsFragment
  ) | null };

/**
 * Pairs a worker with the signals raised for that person. The union has fifteen members and each
 * has details selected, so a switch on __typename can cover them all and a never check in its
 * default branch exposes a member that is added later. A null list differs from an empty one,
 * which states that there are no signals.
 */
export type AllocatedWorkerSignalsFragment = { __typename: 'AllocatedWorker', worker: { __typename: 'Worker', id: string, fullName: string | null, avatarUrl: string | null } | null, signals: Array<
    | (
      { __typename: 'AssetWorkerSignal' }
      & AssetWorkerSignalDetailsFragment
    )
    | (
      { __typename: 'ExpiredClientCompetencySignal' }
      & ExpiredClientCompetencySignalDetailsFragment
    )
    | (
      { __typename: 'ExpiredClientInductionSignal' }
      & ExpiredClientInductionSignalDetailsFragment
    )
    | (
      { __typename: 'ExpiredProjectCompetencySignal' }
      & ExpiredProjectCompetencySignalDetailsFragment
    )
    | (
      { __typename: 'ExpiredProjectInductionSignal' }
      & ExpiredProjectInductionSignalDetailsFragment
    )
    | (
      { __typename: 'MissingClientCompetencySignal' }
      & MissingClientCompetencySignalDetailsFragment
    )
    | (
      { __typename: 'MissingClientInductionSignal' }
      & MissingClientInductionSignalDetailsFragment
    )
    | (
      { __typename: 'MissingProjectCompetencySignal' }
      & MissingProjectCompetencySignalDetailsFragment
    )
    | (
      { __typename: 'MissingProjectInductionSignal' }
      & MissingProjectInductionSignalDetailsFragment
    )
    | (
      { __typename: 'MissingSkillSignal' }
      & MissingSkillSignalDetailsFragment
    )
    | (
      { __typename: 'NotAssetWorkerSignal' }
      & NotAssetWorkerSignalDetailsFragment
    )
    | (
      { __typename: 'OverlappingAllocationSignal' }
      & OverlappingAllocationSignalDetailsFragment
    )
    | (
      { __typename: 'OverlappingLeaveRequestSignal' }
      & OverlappingLeaveRequestSignalDetailsFragment
    )
    | (
      { __typename: 'UnavailabilitySignal' }
      & UnavailabilitySignalDetailsFragment
    )
    | (
      { __typename: 'WorkerRoleWorkerSignal' }
      & WorkerRoleWorkerSignalDetailsFragment
    )
  > | null };

/**
 * The same fifteen signal types as for a worker, but only OverlappingAllocationSignal has details
 * here. The others arrive as a bare __typename, without severity, so narrow before reading it.
 * Showing another kind for assets requires selecting its fields in the GraphQL fragment first.
 */
export type AllocatedAssetSignalsFragment = { __typename: 'AllocatedAsset', asset: { __typename: 'Asset', id: string, assetId: number, name: string | null, image: { __typename: 'Image', url: string | null } | null } | null, signals: Array<
    | { __typename: 'AssetWorkerSignal' }
    | { __typename: 'ExpiredClientCompetencySignal' }
    | { __typename: 'ExpiredClientInductionSignal' }
    | { __typename: 'ExpiredProjectCompetencySignal' }
    | { __typename: 'ExpiredProjectInductionSignal' }
    | { __typename: 'MissingClientCompetencySignal' }
    | { __typename: 'MissingClientInductionSignal' }
    | { __typename: 'MissingProjectCompetencySignal' }
    | { __typename: 'MissingProjectInductionSignal' }
    | { __typename: 'MissingSkillSignal' }
    | { __typename: 'NotAssetWorkerSignal' }
    | (
      { __typename: 'OverlappingAllocationSignal' }
      & OverlappingAllocationSignalDetailsFragment
    )
    | { __typename: 'OverlappingLeaveRequestSignal' }
    | { __typename: 'UnavailabilitySignal' }
    | { __typename: 'WorkerRoleWorkerSignal' }
  > | null };

export type AssetWorkerSignalDetailsFragment = { __typename: 'AssetWorkerSignal', severity: SignalSeverity | null };

export type NotAssetWorkerSignalDetailsFragment = { __typename: 'NotAssetWorkerSignal', severity: SignalSeverity | null };

export type WorkerRoleWorkerSignalDetailsFragment = { __typename: 'WorkerRoleWorkerSignal', severity: SignalSeverity | null };

/**
 * Names the other shift, with its times and role, and the order it belongs to. That is enough to
 * explain the clash without a further query, provided that shift and order aren't null.
 */
export type OverlappingAllocationSignalDetailsFragment = { __typename: 'OverlappingAllocationSignal', severity: SignalSeverity | null, shift: { __typename: 'Shift', id: string, startAt: string, endAt: string, workerRole: { __typename: 'WorkerRole', workerRoleId: number, name: string | null } | null } | null, order: { __typename: 'Order', orderId: number } | null };

/**
 * Points to the leave that collides with the shift. Its dates are nullable, unlike the shift times
 * in the overlapping allocation signal, so the two messages can't share a formatter that expects
 * strings.
 */
export type OverlappingLeaveRequestSignalDetailsFragment = { __typename: 'OverlappingLeaveRequestSignal', severity: SignalSeverity | null, leaveRequest: { __typename: 'LeaveRequest', id: string, startAt: string | null, endAt: string | null, type: { __typename: 'LeaveRequestType', id: string, label: string | null } | null } | null };

/**
 * The affected days are given as a list of texts that can be null, so the message has to work
 * without them.
 */
export type UnavailabilitySignalDetailsFragment = { __typename: 'UnavailabilitySignal', severity: SignalSeverity | null, days: Array<string> | null };

export type MissingSkillSignalDetailsFragment = { __typename: 'MissingSkillSignal', severity: SignalSeverity | null, skill: { __typename: 'Skill', name: string | null } | null };

/**
 * Expired signals have an expiryAt and missing ones don't, because something that was never held
 * has no end. Both project and client variants have the same fields and differ in __typename,
 * which alone tells whose induction is meant.
 */
export type ExpiredProjectInductionSignalDetailsFragment = { __typename: 'ExpiredProjectInductionSignal', severity: SignalSeverity | null, expiryAt: string | null, induction: { __typename: 'Induction', name: string | null } | null };

export type ExpiredClientInductionSignalDetailsFragment = { __typename: 'ExpiredClientInductionSignal', severity: SignalSeverity | null, expiryAt: string | null, induction: { __typename: 'Induction', name: string | null } | null };

export type MissingClientInductionSignalDetailsFragment = { __typename: 'MissingClientInductionSignal', severity: SignalSeverity | null, induction: { __typename: 'Induction', name: string | null } | null };

export type MissingProjectInductionSignalDetailsFragment = { __typename: 'MissingProjectInductionSignal', severity: SignalSeverity | null, induction: { __typename: 'Induction', name: string | null } | null };

/**
 * Competency signals mirror the induction ones but keep the name under competency instead of
 * induction. A shared renderer has to pick the key by type.
 */
export type MissingClientCompetencySignalDetailsFragment = { __typename: 'MissingClientCompetencySignal', severity: SignalSeverity | null, competency: { __typename: 'Competency', name: string | null } | null };

export type MissingProjectCompetencySignalDetailsFragment = { __typename: 'MissingProjectCompetencySignal', severity: SignalSeverity | null, competency: { __typename: 'Competency', name: string | null } | null };

export type ExpiredClientCompetencySignalDetailsFragment = { __typename: 'ExpiredClientCompetencySignal', severity: SignalSeverity | null, expiryAt: string | null, competency: { __typename: 'Competency', name: string | null } | null };

export type ExpiredProjectCompetencySignalDetailsFragment = { __typename: 'ExpiredProjectCompetencySignal', severity: SignalSeverity | null, expiryAt: string | null, competency: { __typename: 'Competency', name: string | null } | null };

/**
 * The day before is passed as its own variable, so the caller has to compute it from the date in
 * the identifier: for a diary of the 10th it is the 9th. The compiler can't notice when the two
 * drift apart. The asset flag is optional.
 */
export type GetSupervisorSiteDiaryQueryVariables = Exact<{
  siteDiaryIdentifier: SiteDiaryIdentifier;
  oneDayBefore: string;
  includeAssetTrackingAllocations?: boolean | null | undefined;
}>;


/**
 * Three independent root fields that together make up the supervisor's screen: timesheets,
 * allocations and the diary. The diary may be null while the others are filled, so the lists must
 * not depend on it.
 */
export type GetSupervisorSiteDiaryQuery = { __typename: 'Query', supervisorTimesheets: { __typename: 'SupervisorTimesheets', timesheets: Array<(
      { __typename: 'Timesheet' }
      & SupervisorTimesheetFragment
    )> | null } | null, supervisorTrackingAllocations: { __typename: 'SupervisorTrackingAllocations', trackingAllocations: Array<(
      { __typename: 'TrackingAllocation' }
      & SupervisorTrackingAllocationFragment
    )> | null } | null, supervisorSiteDiary: (
    { __typename: 'SiteDiary' }
    & SupervisorSiteDiaryFragment
  ) | null };

export type GetSupervisorTimesheetByIdQueryVariables = Exact<{
  id: string;
}>;


/**
 * Uses the fragment of the diary query, so one reloaded timesheet can replace its entry in the
 * diary's list.
 */
export type GetSupervisorTimesheetByIdQuery = { __typename: 'Query', supervisorTimesheet: (
    { __typename: 'Timesheet' }
    & SupervisorTimesheetFragment
  ) | null };

export type SaveSiteDiaryMutationVariables = Exact<{
  siteDiaryIdentifier: SiteDiaryIdentifier;
  input: SupervisorSaveSiteDiaryInput;
}>;


/**
 * Returns the ids of what the save created, not the diary's content. New notes, materials and
 * timesheets come as plain id lists. New images come as pairs of id and filePath, grouped by
 * activity amount, so an image that was sent as a path can be matched and given its id. Without
 * taking these over, a second save would have no id to update and would add the records again.
 */
export type SaveSiteDiaryMutation = { __typename: 'Mutation', supervisorSaveSiteDiary: { __typename: 'SupervisorSaveSiteDiaryPayload', id: string, newNoteIds: Array<string> | null, newMaterialTransactionIds: Array<string> | null, newTimesheetIds: Array<string> | null, newOrderActivityActualsImages: Array<{ __typename: 'NewOrderActivityActualImages', orderActivityActualId: string, newImages: Array<{ __typename: 'NewImage', id: string, filePath: string | null }> | null }> | null } | null };

/**
 * Finalises a diary that is named by day and order. Signatures and client name are optional in the
 * type, so a screen that insists on them has to check before calling. weather and emails accept
 * one value or a list.
 */
export type SubmitSiteDiaryMutationVariables = Exact<{
  siteDiaryIdentifier: SiteDiaryIdentifier;
  completedAt: string;
  supervisorSignature?: string | null | undefined;
  clientName?: string | null | undefined;
  clientSignature?: string | null | undefined;
  weather?: Array<SiteDiaryWeatherInput | null | undefined> | SiteDiaryWeatherInput | null | undefined;
  emails?: Array<string | null | undefined> | string | null | undefined;
}>;


/**
 * Only the id is returned. Status, submittedAt and signatures have to be loaded again to show the
 * submitted diary.
 */
export type SubmitSiteDiaryMutation = { __typename: 'Mutation', supervisorSubmitSiteDiary: { __typename: 'SiteDiary', id: string } | null };

export type DeleteSDMutationVariables = Exact<{
  siteDiaryId: string | number;
}>;


/**
 * Deleting answers with the id as confirmation; a null payload or id gives no such confirmation,
 * so keep the entry on screen in that case.
 */
export type DeleteSDMutation = { __typename: 'Mutation', deleteSiteDiary: { __typename: 'DeleteSiteDiaryPayload', siteDiaryId: string | null } | null };

export type InitialiseSiteDiaryEntryMutationVariables = Exact<{
  date: string;
  orderDbId: number;
}>;


/**
 * Creates the server's record before content is saved and returns its two ids, the string id and
 * the nullable number siteDiaryDbId.
 */
export type InitialiseSiteDiaryEntryMutation = { __typename: 'Mutation', initialiseSiteDiary: { __typename: 'SiteDiaryPayload', siteDiary: { __typename: 'SiteDiary', id: string, siteDiaryDbId: number | null } | null } | null };

/**
 * The diary with its surroundings: site, order, contacts, activities and attachments. What the
 * supervisor edits is kept apart in SiteDiarySectionsFragment and merged in by the intersection.
 * Attachments here include a url, unlike in OrderFragment, so they can be opened without a
 * separate query.
 */
export type SupervisorSiteDiaryFragment = (
  { __typename: 'SiteDiary', id: string, date: string, payableHours: number | null, breakHours: number | null, site: (
    { __typename: 'Site' }
    & SiteEntityFragment
  ) | null, order: { __typename: 'Order', id: string, name: string | null, poNumber: string | null, comments: string | null, orderId: number, startAt: string | null, endAt: string | null, externalJobNumber: string | null, orderRoles: { __typename: 'OrderRoleConnection', edges: Array<{ __typename: 'OrderRoleEdge', node: { __typename: 'OrderRole', id: string, startTime: string | null, endTime: string | null } }> } | null, project: { __typename: 'Project', id: string, address: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, placesOfInterest: Array<{ __typename: 'PlaceOfInterest', id: string, label: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null }> | null } | null, locationOne: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, locationTwo: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, quantities: { __typename: 'OrderQuantities', id: string, output: { __typename: 'OutputQuantity', id: string, expectedAmount: number | null, description: { __typename: 'QuantityDescription', id: string, name: string | null } | null, unit: { __typename: 'QuantityUnit', id: string, code: string | null } | null, progress: { __typename: 'Progress', amount: number | null, percentage: number | null } | null } | null } | null, contacts: { __typename: 'ContactConnection', edges: Array<{ __typename: 'ContactEdge', node: (
          { __typename: 'Contact' }
          & OrderContactFragment
        ) }> } | null, orderActivities: { __typename: 'OrderActivityConnection', edges: Array<{ __typename: 'OrderActivityEdge', node: { __typename: 'OrderActivity', activity: { __typename: 'Activity', id: string, unitOfMeasureLabel: string | null } | null } }> } | null, attachments: { __typename: 'OrderAttachmentConnection', edges: Array<{ __typename: 'OrderAttachmentEdge', node: (
          { __typename: 'OrderAttachment', url: string | null }
          & OrderAttachmentFragment
        ) }> } | null } | null }
  & SiteDiarySectionsFragment
);

/**
 * The editable content and the state of a diary. additionalQuestions and additionalAnswers are
 * JSON texts to be parsed. A material line has its own rate beside the material's rate, and its
 * dockets are a list. Ids of notes, lines, amounts and images are included because
 * SupervisorSaveSiteDiaryInput needs them for updates and removals.
 */
export type SiteDiarySectionsFragment = { __typename: 'SiteDiary', id: string, modifiedAt: string | null, status: SiteDiaryStatus | null, submittedAt: string | null, supervisorSignature: string | null, supervisorSignatureName: string | null, clientSignatureName: string | null, clientSignature: string | null, manualWeather: ManualWeather | null, additionalQuestions: string | null, additionalAnswers: string | null, submittedBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null, notes: Array<{ __typename: 'SiteDiaryNote', id: string, attachment: string | null, description: string | null }> | null, weather: Array<{ __typename: 'Weather', id: string, measuredAt: string, location: string | null, timezone: string | null, description: string | null, temperatureDegreesC: number | null, rainMm: number | null, snowMm: number | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null }> | null, materialTransactions: Array<{ __typename: 'MaterialTransaction', id: string, quantity: number | null, rate: number | null, comments: string | null, asset: { __typename: 'Asset', id: string, assetId: number, name: string | null } | null, material: { __typename: 'Material', id: string, name: string | null, rate: number | null } | null, supplier: { __typename: 'Supplier', id: string, name: string | null } | null, capturedDockets: Array<{ __typename: 'CapturedDocket', id: string, url: string | null, number: string | null, date: string | null, filePath: string | null }> | null, activity: { __typename: 'Activity', id: string, name: string } | null }> | null, outputActual: { __typename: 'OutputActual', id: string, amount: number | null, percentage: number | null, comment: string | null, images: Array<{ __typename: 'StoredImage', id: string, url: string | null }> | null } | null, orderActivityActuals: Array<{ __typename: 'OrderActivityActual', id: string, amount: number | null, comment: string | null, images: Array<{ __typename: 'StoredImage', id: string, url: string | null }> | null, activity: { __typename: 'Activity', id: string, activityId: number, name: string, unitOfMeasureLabel: string | null } | null }> | null };

export type OrderContactFragment = (
  { __typename: 'Contact' }
  & ContactFragment
);

/**
 * A timesheet as the supervisor sees it, including the worker, who is absent from
 * TimesheetFragment. The editable content is a fragment of its own. createdBy and modifiedBy are
 * users with a userId, whereas worker has a workerId, so don't compare the two numbers as if they
 * were the same key.
 */
export type SupervisorTimesheetFragment = (
  { __typename: 'Timesheet', id: string, timesheetId: number | null, date: string, startAt: string | null, endAt: string | null, breakMinutes: number | null, payableHours: number | null, isApproved: boolean | null, isProcessed: boolean | null, statusV2: TimesheetStatusV2 | null, completedAt: string | null, siteDiaryId: string | null, createdAt: string | null, activityCount: number | null, breakCount: number | null, clientSignature: string | null, clientSignatureName: string | null, signature: string | null, signatureName: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, trackingAllocation: (
    { __typename: 'TrackingAllocation' }
    & SupervisorTrackingAllocationFragment
  ) | null, worker: (
    { __typename: 'WorkerV2' }
    & SupervisorWorkerFragment
  ) | null, createdBy: { __typename: 'User', id: string, userId: number } | null, modifiedBy: { __typename: 'User', id: string, userId: number } | null }
  & SupervisorTimesheetContentFragment
);

/**
 * Corresponds roughly to what UpdateSiteDiaryTimesheetInput can change: location, comments, role,
 * asset times, allowances and activities. Records read here have ids, but the inputs take
 * activityId, assetId and allowanceId, so saving requires a mapping from one to the other.
 */
export type SupervisorTimesheetContentFragment = { __typename: 'Timesheet', id: string, location: string | null, comments: string | null, workerRole: (
    { __typename: 'WorkerRole' }
    & SupervisorWorkerRoleFragment
  ) | null, assetTimes: Array<{ __typename: 'TimesheetAssetTime', id: string, timesheetTimeId: number | null, useTimesheetTime: boolean | null, startAt: string | null, endAt: string | null, asset: (
      { __typename: 'Asset' }
      & SupervisorAssetFragment
    ) | null }> | null, allowances: Array<{ __typename: 'Allowance', id: string, allowanceId: number, name: string }> | null, activities: Array<
    | (
      { __typename: 'Break' }
      & SupervisorBreakFragment
    )
    | (
      { __typename: 'Labour' }
      & SupervisorLabourFragment
    )
  > | null };

/**
 * Unlike the worker's own allocation fragment, names the worker and leaves out order, site and
 * team, which the diary already supplies. timesheetId is numeric and corresponds to timesheetId of
 * SupervisorTimesheetFragment.
 */
export type SupervisorTrackingAllocationFragment = (
  { __typename: 'TrackingAllocation', id: string, trackingAllocationId: number, timesheetId: number | null, checkedInAt: string | null, checkedOutAt: string | null, shift: { __typename: 'Shift', id: string, orderRoleId: number | null, startAt: string, endAt: string, workerRole: (
      { __typename: 'WorkerRole' }
      & SupervisorWorkerRoleFragment
    ) | null } | null, asset: (
    { __typename: 'Asset' }
    & SupervisorAssetFragment
  ) | null, worker: (
    { __typename: 'WorkerV2' }
    & SupervisorWorkerFragment
  ) | null, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null }
  & TrackingAllocationFormResultsFragment
);

export type SupervisorLabourFragment = { __typename: 'Labour', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, activity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

/**
 * Has minutes in addition to the times of labour. When startAt and endAt are null, the minutes are
 * the only measure of the break, so don't compute its length from the times alone.
 */
export type SupervisorBreakFragment = { __typename: 'Break', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, minutes: number | null, activity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

export type SupervisorWorkerRoleFragment = { __typename: 'WorkerRole', id: string, workerRoleId: number, name: string | null };

export type SupervisorAssetFragment = { __typename: 'Asset', id: string, assetId: number, name: string | null };

export type SupervisorWorkerFragment = { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null, avatarUrl: string | null };

export type SupervisorShiftsQueryVariables = Exact<{
  date: string;
}>;


/**
 * Shifts lie under order, role and shift connections, so finding the hours of an order means
 * flattening two levels of edges. The project has geofences and places of interest for location
 * checks, and siteDiaries shows whether a diary has been made and submitted.
 */
export type SupervisorShiftsQuery = { __typename: 'Query', supervisorOrders: { __typename: 'OrderConnection', edges: Array<{ __typename: 'OrderEdge', node: { __typename: 'Order', id: string, orderId: number, name: string | null, client: { __typename: 'Client', id: string, name: string | null } | null, project: { __typename: 'Project', id: string, name: string | null, address: string | null, supervisors: Array<number> | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, placesOfInterest: Array<{ __typename: 'PlaceOfInterest', id: string, label: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null }> | null, geofences: Array<{ __typename: 'Geofence', id: string, boundary: Array<{ __typename: 'Coordinates', latitude: number, longitude: number }> | null }> | null } | null, locationOne: { __typename: 'Place', location: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null } | null, siteDiaries: { __typename: 'SiteDiaryConnection', edges: Array<{ __typename: 'SiteDiaryEdge', node: (
              { __typename: 'SiteDiary' }
              & ShiftSiteDiaryFragment
            ) }> } | null, orderRoles: { __typename: 'OrderRoleConnection', edges: Array<{ __typename: 'OrderRoleEdge', node: { __typename: 'OrderRole', id: string, shifts: { __typename: 'ShiftConnection', edges: Array<{ __typename: 'ShiftEdge', node: { __typename: 'Shift', id: string, startAt: string, endAt: string } }> } | null } }> } | null } }> } | null };

export type SupervisorOrdersByDateQueryVariables = Exact<{
  date: string;
  search?: string | null | undefined;
}>;


/**
 * A lighter search over the same supervisorOrders root, with names and ids only. Shifts and
 * diaries have to come from SupervisorShiftsQuery.
 */
export type SupervisorOrdersByDateQuery = { __typename: 'Query', supervisorOrders: { __typename: 'OrderConnection', edges: Array<{ __typename: 'OrderEdge', node: (
        { __typename: 'Order' }
        & SupervisorOrderDetailsFragment
      ) }> } | null };

/**
 * Tells how far a diary has got: submittedAt is null until a submission is recorded, and createdBy
 * may be a different worker from submittedBy. Compare them by workerId.
 */
export type ShiftSiteDiaryFragment = { __typename: 'SiteDiary', id: string, submittedAt: string | null, clientSignature: string | null, clientSignatureName: string | null, createdBy: { __typename: 'WorkerV2', id: string, workerId: number, fullName: string | null } | null, submittedBy: { __typename: 'WorkerV2', id: string, workerId: number } | null };

export type SupervisorOrderDetailsFragment = { __typename: 'Order', id: string, orderId: number, name: string | null, project: { __typename: 'Project', id: string, name: string | null } | null, client: { __typename: 'Client', id: string, name: string | null } | null };

export type GetPendingSubmissionTimesheetsQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * Takes no date, so the timesheets can be from different days; use each one's own date to group
 * them.
 */
export type GetPendingSubmissionTimesheetsQuery = { __typename: 'Query', pendingSubmissionTimesheets: Array<(
    { __typename: 'Timesheet' }
    & TimesheetFragment
  )> | null };

export type GetInProgressTimesheetByIdQueryVariables = Exact<{
  id: string;
}>;


/**
 * A null result means that no such timesheet was delivered as in progress. It need not mean that
 * the id is unknown, as a finished timesheet is outside what this field stands for.
 */
export type GetInProgressTimesheetByIdQuery = { __typename: 'Query', inProgressTimesheet: (
    { __typename: 'Timesheet' }
    & TimesheetFragment
  ) | null };

export type GetSavedTimesheetsQueryVariables = Exact<{
  date: string;
}>;


/**
 * Reads back one day's timesheets in the compact SavedTimesheetFragment, which has the values an
 * AddTimesheetInput would have sent. That makes it possible to find a saved timesheet among the
 * results by comparing contents.
 */
export type GetSavedTimesheetsQuery = { __typename: 'Query', workerDay: { __typename: 'WorkerDay', date: string, id: string, timesheets: Array<(
      { __typename: 'Timesheet' }
      & SavedTimesheetFragment
    )> | null } | null };

export type GetPlacesQueryVariables = Exact<{
  date: string;
}>;


/**
 * Gives each allocation's status, shift times and timesheetId. A null timesheetId leaves the
 * allocation without a linked timesheet.
 */
export type GetPlacesQuery = { __typename: 'Query', workerDay: { __typename: 'WorkerDay', id: string, trackingAllocations: Array<{ __typename: 'TrackingAllocation', id: string, timesheetId: number | null, status: { __typename: 'AllocationStatus', id: string, name: AllocationStatusName } | null, shift: { __typename: 'Shift', id: string, startAt: string, endAt: string } | null }> | null } | null };

export type GetCaptureDocketQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * Fetches the url of a docket, which CapturedDocketFragment leaves out in favour of filePath. Use
 * this when the picture is to be shown.
 */
export type GetCaptureDocketQuery = { __typename: 'Query', capturedDocket: { __typename: 'CapturedDocket', id: string, url: string | null } | null };

/**
 * Project and order are both optional and of different types: orderId must be a number, projectId
 * may be a string too.
 */
export type GetDefaultActivityQueryVariables = Exact<{
  projectId?: string | number | null | undefined;
  orderId?: number | null | undefined;
}>;


export type GetDefaultActivityQuery = { __typename: 'Query', defaultActivity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

export type GetSystemBreakActivityQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * The activity to use for breaks, found by a query and not by a fixed id or name. Its id goes into
 * ActivityTimeInput.activityId; on null there is no activity to record a break under.
 */
export type GetSystemBreakActivityQuery = { __typename: 'Query', systemBreakActivity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

export type SaveDailyLogTimesheetMutationVariables = Exact<{
  input: AddTimesheetInput;
}>;


/**
 * Returns the new timesheet's two ids. Keep the string id for UpdateDailyLogTimesheetMutation; the
 * rest of the timesheet has to be loaded.
 */
export type SaveDailyLogTimesheetMutation = { __typename: 'Mutation', addTimesheet: { __typename: 'TimesheetPayload', timesheet: { __typename: 'Timesheet', id: string, timesheetId: number | null } | null } | null };

/**
 * The id is a variable beside the input, since UpdateTimesheetInput has no id field. Unlike the
 * diary's update, this concerns one timesheet per call.
 */
export type UpdateDailyLogTimesheetMutationVariables = Exact<{
  timesheetId: string | number;
  input: UpdateTimesheetInput;
}>;


export type UpdateDailyLogTimesheetMutation = { __typename: 'Mutation', updateTimesheet: { __typename: 'TimesheetPayload', timesheet: { __typename: 'Timesheet', id: string } | null } | null };

/**
 * Signs one or many timesheets with a single input. A lone id is coerced to a list of one.
 */
export type SubmitDailyLogTimesheetsMutationVariables = Exact<{
  timesheetIds: Array<string | number> | string | number;
  input: SubmitTimesheetsInput;
}>;


/**
 * Delivers the submitted timesheets in full, so lists can be replaced with them directly. Compare
 * the returned ids with those sent to notice a timesheet that is missing from the answer.
 */
export type SubmitDailyLogTimesheetsMutation = { __typename: 'Mutation', submitTimesheets: { __typename: 'SubmitTimesheetsPayload', timesheets: Array<(
      { __typename: 'Timesheet' }
      & TimesheetFragment
    )> | null } | null };

/**
 * The complete timesheet of a worker, used by the log, the worker day and submission. It contains
 * a full allocation, whose own timesheet is cut down to activities and completedAt. Captured and
 * digital dockets are separate nullable fields. The single asset and the assetTimes list also
 * exist side by side, so code that lists the assets should consider both.
 */
export type TimesheetFragment = { __typename: 'Timesheet', id: string, timesheetId: number | null, date: string, payableHours: number | null, startAt: string | null, endAt: string | null, statusV2: TimesheetStatusV2 | null, isApproved: boolean | null, completedAt: string | null, signature: string | null, signatureName: string | null, clientSignature: string | null, clientSignatureName: string | null, breakMinutes: number | null, activityCount: number | null, breakCount: number | null, location: string | null, comments: string | null, coordinates: { __typename: 'Coordinates', latitude: number, longitude: number } | null, site: (
    { __typename: 'Site' }
    & SiteEntityFragment
  ) | null, siteDiary: { __typename: 'SiteDiary', id: string, isClientApproved: boolean | null, createdBy: { __typename: 'WorkerV2', id: string, fullName: string | null } | null } | null, workerRole: (
    { __typename: 'WorkerRole' }
    & WorkerRoleFragment
  ) | null, asset: { __typename: 'Asset', id: string, assetId: number, name: string | null } | null, assetTimes: Array<(
    { __typename: 'TimesheetAssetTime' }
    & AssetTimeFragment
  )> | null, activities: Array<
    | (
      { __typename: 'Break' }
      & BreakFragment
    )
    | (
      { __typename: 'Labour' }
      & LabourFragment
    )
  > | null, allowances: Array<(
    { __typename: 'Allowance' }
    & AllowanceFragment
  )> | null, trackingAllocation: (
    { __typename: 'TrackingAllocation' }
    & TrackingAllocationFragment
  ) | null, capturedDocket: (
    { __typename: 'CapturedDocket' }
    & CapturedDocketFragment
  ) | null, digitalDocket: (
    { __typename: 'DigitalDocket' }
    & DigitalDocketFragment
  ) | null, modifiedBy: { __typename: 'User', id: string, userId: number, fullName: string | null } | null, createdBy: { __typename: 'User', id: string, userId: number, fullName: string | null } | null };

/**
 * The compact form for recognising and comparing saved work: ids in place of names for client,
 * project, role, assets and allowances. Since the inputs accept numbers as well as strings for
 * ids, the numeric ids here can be compared with what was sent after bringing both to one type.
 */
export type SavedTimesheetFragment = { __typename: 'Timesheet', id: string, timesheetId: number | null, date: string, completedAt: string | null, clientSignatureName: string | null, comments: string | null, location: string | null, createdAt: string | null, site: { __typename: 'Site', id: string, client: { __typename: 'Client', id: string, clientId: number } | null, project: { __typename: 'Project', id: string, projectId: number } | null } | null, workerRole: { __typename: 'WorkerRole', id: string, workerRoleId: number } | null, assetTimes: Array<{ __typename: 'TimesheetAssetTime', id: string, useTimesheetTime: boolean | null, startAt: string | null, endAt: string | null, asset: { __typename: 'Asset', id: string, assetId: number } | null }> | null, activities: Array<
    | { __typename: 'Break', id: string, startAt: string | null, endAt: string | null, minutes: number | null, activity: { __typename: 'Activity', id: string } | null }
    | { __typename: 'Labour', id: string, startAt: string | null, endAt: string | null, activity: { __typename: 'Activity', id: string } | null }
  > | null, allowances: Array<{ __typename: 'Allowance', id: string, allowanceId: number }> | null, capturedDocket: { __typename: 'CapturedDocket', id: string, number: string | null, filePath: string | null } | null, digitalDocket: { __typename: 'DigitalDocket', id: string } | null, modifiedBy: { __typename: 'User', id: string, userId: number } | null, createdBy: { __typename: 'User', id: string, userId: number } | null, trackingAllocation: { __typename: 'TrackingAllocation', id: string, trackingAllocationId: number, checkedInAt: string | null, checkedOutAt: string | null } | null };

export type LabourFragment = { __typename: 'Labour', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, activity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

/**
 * Same outline as LabourFragment plus minutes. In a union of the two, TypeScript refuses minutes
 * until __typename has been checked.
 */
export type BreakFragment = { __typename: 'Break', id: string, timesheetTimeId: number | null, startAt: string | null, endAt: string | null, minutes: number | null, activity: (
    { __typename: 'Activity' }
    & ActivityEntityFragment
  ) | null };

/**
 * One asset's time. With useTimesheetTime set, look to the timesheet for the times if startAt and
 * endAt are null; the flag itself can be null as well.
 */
export type AssetTimeFragment = { __typename: 'TimesheetAssetTime', id: string, timesheetTimeId: number | null, useTimesheetTime: boolean | null, startAt: string | null, endAt: string | null, asset: { __typename: 'Asset', id: string, name: string | null, assetId: number } | null };

export type AllowanceFragment = { __typename: 'Allowance', id: string, name: string, allowanceId: number };

/**
 * Two numeric ids occur: digitalDocketDbId for the docket record and docketId for the nested
 * docket, which also carries the title. They aren't interchangeable.
 */
export type DigitalDocketFragment = { __typename: 'DigitalDocket', id: string, digitalDocketDbId: number, docket: { __typename: 'Docket', id: string, docketId: number, title: string | null } | null };

export type CapturedDocketFragment = { __typename: 'CapturedDocket', id: string, number: string | null, filePath: string | null };

/**
 * Adds requirements to what SupervisorWorkerRoleFragment has. A value of this type fits there, but
 * the supervisor's form lacks a field when used here.
 */
export type WorkerRoleFragment = { __typename: 'WorkerRole', id: string, workerRoleId: number, name: string | null, requirements: WorkerRoleRequirement | null };

/**
 * Like OtherWorkersQuery but with a search text, and with the same workers root. Reset after
 * whenever the search changes.
 */
export type WorkersQueryVariables = Exact<{
  excludeWorkerIds?: Array<number | null | undefined> | number | null | undefined;
  first?: number | null | undefined;
  after?: string | null | undefined;
  search?: string | null | undefined;
}>;


export type WorkersQuery = { __typename: 'Query', workers: { __typename: 'WorkerConnection', pageInfo: { __typename: 'PageInfo', hasNextPage: boolean, endCursor: string | null }, edges: Array<{ __typename: 'WorkerEdge', node: (
        { __typename: 'Worker' }
        & WorkerFragment
      ) }> } | null };

export type GetMyWorkerDetailsQueryVariables = Exact<{
  id: string | number;
}>;


/**
 * Loads a WorkerV2, while WorkersQuery lists Worker. The two differ in __typename and fields, so
 * the records can't be swapped or matched by type.
 */
export type GetMyWorkerDetailsQuery = { __typename: 'Query', worker: (
    { __typename: 'WorkerV2' }
    & MyWorkerFragment
  ) | null };

export type WorkerFragment = { __typename: 'Worker', id: string, fullName: string | null, avatarUrl: string | null };

/**
 * The signed-in person's details as the screens need them. Supervision is split into two nullable
 * flags, by project and by role, so a check for supervisor rights has to consider both. Tags are
 * optional and each may lack a color.
 */
export type MyWorkerFragment = { __typename: 'WorkerV2', id: string, workerId: number, username: string | null, fullName: string | null, email: string | null, isProjectSupervisor: boolean | null, isRoleSupervisor: boolean | null, isActive: boolean | null, tags: Array<{ __typename: 'WorkerTag', id: string, name: string | null, description: string | null, color: string | null }> | null };
