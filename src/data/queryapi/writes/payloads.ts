import type { CheckOutField } from '../offline/timesheetFields'
import type { EntityId } from '../stores/entityTypes'
import type { Activity, FormResult } from '../records'

/** What the older screens send: records as they hold them, of which the server needs the ids. */

export interface Reference {
  id: EntityId
  label?: string | null
  name?: string
}
type MaybeReference = Reference | null

export interface Place {
  latitude: number
  longitude: number
}

/** Both null when the position is not known. */
export interface Position {
  latitude: number | null
  longitude: number | null
}

interface Image {
  /** Base64, as a data address or bare. */
  data: string
  filename?: string
}

export interface FormResultPayload {
  /** Absent until the result is on the server or has a place on the device. */
  id?: EntityId | null
  form: { id: number; title?: string; require_geolocation?: boolean }
  result_data: object[]
  asset?: MaybeReference
  client?: MaybeReference
  project?: MaybeReference
  supplier?: MaybeReference
  worker?: MaybeReference
  submit_location?: Position | null
  in_progress?: boolean | null
  order_id?: EntityId | null
  order_resource_date_id?: EntityId | null
  allocation?: { id?: EntityId; date?: string | null } | null
  created_time?: string | null
  modified_time?: string | null
  version?: number | null
  past_versions?: FormResult['past_versions'] | null
  lock?: FormResult['lock']
  is_locked?: boolean
  created_by?: { id: number; full_name?: string } | null
  /** Who shall have a copy. */
  email?: { from?: string; to?: string; subject?: string; message?: string }
}

export interface DigitalDocketCreate {
  docket_template: Reference
  client?: MaybeReference
  project?: MaybeReference
  supervisor?: MaybeReference
  order?: MaybeReference
  submit_location?: Position | null
  result_data: object[]
  signature_image?: string | null
  signature_name?: string | null
}

/** A paper docket that was photographed. */
export interface DocketCreate {
  image: Image
  number?: string
  docket_date?: string
  comments?: string
  client?: Reference
  project?: Reference
}

/** The same as a part of a timesheet. */
export interface PhotoDocket {
  number?: string | null
  comments?: string | null
  date?: string | null
  image?: Image | null
  /** Where the photo lies when it was uploaded already. */
  s3Path?: string
}

export interface Signature {
  image: Image
  name?: string | null
}

export interface TimesheetPayload {
  id?: EntityId
  user: Reference
  allocation?: MaybeReference
  order?: MaybeReference
  task?: MaybeReference
  client?: MaybeReference
  project?: MaybeReference
  assets?: Reference[] | null
  allowances?: Reference[] | null
  /** In which the times are meant, in minutes. It goes beside the command, not in it. */
  utcOffset?: number
  /** Times of day, "HH:mm". */
  activities?: {
    id?: number
    activity: (Partial<Omit<Activity, 'id'>> & Reference) | null
    start_time: string
    end_time: string
  }[]
  /** Minutes. */
  break_time?: number | null
  submitted_date?: string | null
  comments?: string | null
  location?: string | null
  /** Where it was written. */
  checkin_geolocation?: Place | null
  docket?: PhotoDocket | null
  /** Whole: without a connection its card shows what is known of it. */
  digital_docket?: MaybeReference
  signature?: Signature | null
  email_summary?: { recipient?: string; subject?: string; body?: string } | null
}

/** What is absent stays as it is. */
export type TimesheetChange = Partial<TimesheetPayload> & Reference

/** What the older check-out screen has gathered. */
export interface CheckOutPayload extends Pick<TimesheetPayload, CheckOutField> {
  check_out_geolocation?: Place | null
  /** With its offset. */
  check_out_time: string
  user: Reference
}

/** References go by their ids here. */
export interface NewFormResultVersion {
  form_result: EntityId
  result_data: object[]
  geolocation?: Position | null
  asset?: EntityId | null
  client?: EntityId | null
  project?: EntityId | null
  supplier?: EntityId | null
  worker?: EntityId | null
  /** UTC, without an offset. */
  modified_time?: string
}

export interface NewVersionAnswer {
  FormResults?: { addNewVersion: { form_result_id: number } | null } | null
}
