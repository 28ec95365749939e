/**
 * The records behind both generations of the API, one set for each tenant. They hold each other by database id. Times
 * are ISO texts with the offset in which they were meant, dates are "YYYY-MM-DD", pictures and documents are paths in
 * the object storage. Change a record only through its table, with new values in place of changed lists.
 */

export interface Coordinates {
  latitude: number
  longitude: number
}

export interface Place {
  location: string | null
  coordinates: Coordinates | null
}

// ── What work is made of ──

export interface Client {
  id: number
  name: string
  isActive: boolean
}

export interface Project {
  id: number
  clientId: number
  name: string
  address: string
  coordinates: Coordinates | null
  placesOfInterest: { id: number; label: string; coordinates: Coordinates }[]
  geofences: { id: number; boundary: Coordinates[] }[]
  supervisorIds: number[]
  documents: { id: number; label: string; file: string }[]
}

/** Where timesheets are written: a client's project, or a client alone. */
export interface Site {
  id: number
  name: string
  location: string
  clientId: number
  projectId: number | null
}

export interface Activity {
  id: number
  name: string
  sortOrder: number
  isPayable: boolean
  /** Made by the platform; the one named "Break" stands for every break. */
  isSystem: boolean
  unitOfMeasure: string | null
  externalId: string | null
  projectIds: number[]
}

export interface Allowance {
  id: number
  name: string
  sortOrder: number
}

export interface Asset {
  id: number
  name: string
  description: string
  make: string
  model: string
  registrationNumber: string | null
  year: string
  serialNumber: string
  /** The last reading of its meter */
  usage: string
  picture: string | null
  supplierIds: number[]
  operatorIds: number[]
}

/** A kind of work; older screens call it a task. */
export interface Role {
  id: number
  name: string
  requires: 'SKILLS' | 'ASSETS'
  isSupervisor: boolean
  assetIds: number[]
  workerIds: number[]
}

export interface Supplier {
  id: number
  name: string
}

export interface Material {
  id: number
  name: string
  rate: number
}

// ── What people must hold and when they are free ──

export interface Qualification {
  id: number
  kind: 'skill' | 'induction' | 'competency'
  name: string
  /** A skill belongs to a role, the others to a client or a project. What nobody needs is still good to have. */
  neededFor: { roleId: number } | { clientId: number } | { projectId: number } | null
}

export interface HeldQualification {
  id: number
  userId: number
  qualificationId: number
  issuedOn: string
  expiresOn: string | null
}

export interface Availability {
  id: number
  userId: number
  /** 1 is Monday. */
  daysOff: number[]
}

export interface LeaveType {
  id: number
  type: string
  label: string
}

export type LeaveStatus = 'PENDING' | 'APPROVED' | 'DECLINED' | 'CANCELLED' | 'COMPLETED' | 'NO_RESPONSE'

export interface LeaveRequest {
  id: number
  userId: number
  typeId: number
  status: LeaveStatus
  /** Both as they were sent, "Z" included: only the written days count. */
  startAt: string
  endAt: string
  description: string | null
  attachment: string | null
  createdAt: string
  createdBy: number
  response: { at: string; userId: number; comments: string | null } | null
}

// ── Orders and their shifts ──

export type OrderStatus =
  'PENDING' | 'CONFIRMED' | 'DECLINED' | 'INVOICED' | 'NEW' | 'IN_PROGRESS' | 'COMPLETED' | 'QUOTE'

export interface Order {
  id: number
  name: string
  status: OrderStatus
  startAt: string
  endAt: string
  clientId: number
  projectId: number | null
  externalJobNumber: string | null
  poNumber: string | null
  comments: string | null
  locationOne: Place | null
  locationTwo: Place | null
  contacts: Contact[]
  attachments: { id: number; name: string; size: number; file: string; addedAt: string }[]
  activities: { activityId: number; budget: number | null }[]
  /** What the order shall yield, for quantities in its site diaries */
  output: { id: number; description: string; unit: string; expectedAmount: number } | null
  /** JSON: the questions that each of its site diaries asks */
  diaryQuestions: string | null
}

export interface Contact {
  id: number
  firstName: string
  lastName: string
  officePhone: string | null
  mobilePhone: string | null
  email: string | null
}

/** A role that the order needs; older screens call it an order task. */
export interface OrderRole {
  id: number
  orderId: number
  roleId: number
  description: string
  /** Times of day, "HH:mm" */
  startTime: string
  endTime: string
  formIds: number[]
}

export interface Shift {
  id: number
  orderRoleId: number
  startAt: string
  endAt: string
  description: string
  workersRequired: number
}

export type AllocationStatus = 'new' | 'pending' | 'confirmed' | 'declined' | 'invoiced'

/** Where and when someone checked in or out, by their own clock */
export interface Check {
  at: string
  timeZone: string
  coordinates: Coordinates | null
}

/** A worker, an asset, or a worker who operates an asset, on one shift */
export interface Allocation {
  id: number
  shiftId: number
  userId: number | null
  assetId: number | null
  status: AllocationStatus
  checkIn: Check | null
  checkOut: Check | null
}

export interface ShiftRequest {
  id: number
  shiftId: number
  userId: number
}

export interface OrderMessage {
  id: number
  orderId: number
  userId: number
  comment: string
  /** Seconds of Unix time */
  addedAt: number
  attachment: string | null
  displayInMobile: boolean
}

// ── Forms and dockets ──

/** A form or docket template; `fields` is what the forms engine renders. */
export interface Form {
  id: number
  title: string
  description: string
  fields: Record<string, unknown>[]
  /** Several people fill in one result together. */
  collaborative: boolean
  /** Must be filled in before the shift's timesheet is submitted. */
  requiredForTimesheets: boolean
  /** What has to be told ahead of the questions. */
  asksFor: readonly FormSubject[]
}

export type FormSubject = 'asset' | 'client' | 'project' | 'supplier' | 'worker' | 'geolocation'

export interface FormResult {
  id: number
  formId: number
  allocationId: number | null
  orderId: number | null
  /** As the forms engine sends them */
  answers: Record<string, unknown>[]
  inProgress: boolean
  createdAt: string
  createdBy: number
  modifiedAt: string
  modifiedBy: number
  submittedAt: string | null
  pastVersions: { createdAt: string; createdBy: number }[]
  lock: { userId: number; lockedAt: string; expiresAt: string } | null
}

export interface DocketTemplate {
  id: number
  title: string
  description: string
  fields: Record<string, unknown>[]
}

export interface DigitalDocket {
  id: number
  templateId: number
  orderId: number | null
  answers: Record<string, unknown>[]
  signature: string | null
  signatureName: string | null
  createdAt: string
  createdBy: number
  /** Who has corrected it since. */
  modifiedBy?: number
}

/** A photographed paper docket */
export interface CapturedDocket {
  id: number
  number: string
  date: string | null
  comments: string | null
  picture: string | null
}

// ── Timesheets ──

/** One worker's record of one day's work */
export interface Timesheet {
  id: number
  date: string
  userId: number
  allocationId: number | null
  /** The allocation's order, or that of the site diary in which it was written */
  orderId: number | null
  siteDiaryId: number | null
  clientId: number | null
  projectId: number | null
  roleId: number | null
  entries: TimesheetEntry[]
  assetTimes: AssetTime[]
  allowanceIds: number[]
  location: string | null
  coordinates: Coordinates | null
  comments: string
  signature: string | null
  signatureName: string | null
  clientSignature: string | null
  clientSignatureName: string | null
  /** When it was submitted */
  completedAt: string | null
  isApproved: boolean
  isProcessed: boolean
  capturedDocketId: number | null
  digitalDocketId: number | null
  createdAt: string
  createdBy: number
  modifiedBy: number | null
}

/** Work or a break. It is running while its end equals its start; a break may have only its minutes. */
export interface TimesheetEntry {
  id: number
  activityId: number
  startAt: string | null
  endAt: string | null
  minutes: number | null
}

/** An asset's hours: its own, or without times those of the timesheet */
export interface AssetTime {
  id: number
  assetId: number
  startAt: string | null
  endAt: string | null
}

// ── Site diaries ──

export interface StoredImage {
  id: number
  file: string
}

/** The record of one order on one day. Nothing was ever saved in it while `modifiedAt` is null. */
export interface SiteDiary {
  id: number
  orderId: number
  date: string
  createdAt: string
  createdBy: number | null
  modifiedAt: string | null
  submission: { at: string; userId: number; signature: string | null } | null
  client: { name: string; signature: string } | null
  notes: { id: number; description: string | null; attachment: string | null }[]
  manualWeather: string | null
  weather: WeatherReading[]
  /** JSON: the list of answers to the order's questions */
  answers: string | null
  /** How much of the order's output was done that day */
  quantity: { id: number; amount: number; comment: string; images: StoredImage[] } | null
  progress: DiaryProgress[]
}

/** How much was done of one activity that day */
export interface DiaryProgress {
  id: number
  activityId: number
  amount: number
  comment: string
  images: StoredImage[]
}

export interface WeatherReading {
  id: number
  measuredAt: string
  timezone: string | null
  coordinates: Coordinates | null
  location: string | null
  description: string | null
  temperatureDegreesC: number | null
  rainMm: number | null
  snowMm: number | null
}

/** What was used on an order and can be charged */
export interface MaterialTransaction {
  id: number
  orderId: number
  orderRoleId: number | null
  siteDiaryId: number | null
  materialId: number
  quantity: number
  rate: number
  assetId: number | null
  supplierId: number | null
  activityId: number | null
  comments: string
  capturedDocketIds: readonly number[]
  /** The tenant's own questions as they were asked, and what was answered. */
  questions?: unknown
  answers?: unknown
  createdAt: string
  createdBy: number
  modifiedAt: string
  modifiedBy: number | null
}
