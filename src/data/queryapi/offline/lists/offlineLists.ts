import type {
  Activity,
  Allowance,
  CrewAllocation,
  DigitalDocket,
  DigitalDocketTemplate,
  Form,
  FormResult,
  LegacyAllocation,
  LegacyTimesheet,
  Material,
} from '../../records'
import type { TimesheetChange, TimesheetPayload } from '../../writes/payloads'

/** Known only through a shift: it can be opened by its id, but is not offered in lists. */
interface Permission {
  hasTagPermissions: boolean
}

/** What the older screens have to read and write without a connection. */
export interface OfflineRecords {
  activities: Activity
  allowances: Allowance
  formResults: FormResult
  forms: Form & Permission
  materials: Material
  timesheets: LegacyTimesheet & {
    allocation?: { id: number } | null
    /** What the worker has changed and the server does not have yet. */
    changes?: TimesheetChange
    /** As the server had it before that. */
    before?: LegacyTimesheet
    /** As it was sent since: the server may have any of these, though nobody heard its answer. */
    sent?: LegacyTimesheet[]
    /** The timesheets that its worker had seen when they wrote it: what tells of the same hours beside these is news. */
    seen?: readonly number[]
    /** Who gets it by mail. */
    email_summary?: TimesheetPayload['email_summary']
    checkin_geolocation?: TimesheetPayload['checkin_geolocation']
    utcOffset?: number
  }
  allocations: LegacyAllocation
  allocationsMyTeam: CrewAllocation
  digitalDocketTemplates: DigitalDocketTemplate & Permission
  digitalDockets: DigitalDocket
}
export type OfflineListName = keyof OfflineRecords
