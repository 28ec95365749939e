/*
 * Describes which fields are asked for with an allocation, in three selections: the full one, a
 * shorter one for an asset's list, and one for the crew around it. The row types are derived from
 * these same objects, so a field added or removed here changes the query and the type together.
 * Parts used more than once are plain objects or small fragments that are placed inside the larger
 * ones. `orNull` and `maybeText` mark what may be missing, and readers have to allow for it.
 */
import { flag, fragment, json, number, orNull, text, type RecordOf, type RowOf } from '../fragment'
import { maybeText, named, orderAttachment, orderContact, person, place } from './parts'

/**
 * `as const` keeps the literal types 2 and 3 instead of `number`. The asset and crew selections
 * ask only for a status's name, so their rows carry no status id to compare with these.
 */
export const AllocationStatusId = { confirmed: 2, declined: 3 } as const

/**
 * Shared by the order's client and by the task, so templates from either have the same shape. The
 * `docket_template` of a docket spells out its fields itself: one added here doesn't reach it.
 */
const templateFragment = fragment('digitalDocketTemplate', 'DigitalDocketTemplate', {
  id: number,
  title: text,
})

/**
 * Used by the full selection only; the other two build their user from `person`, and there the
 * names and contact fields differ in what may be null. The quoted key is query text that carries a
 * directive with its arguments, so its spelling matters.
 */
const worker = {
  id: number,
  full_name: text,
  first_name: text,
  last_name: text,
  contact_number: maybeText,
  email: maybeText,
  'user_pic @resize(width: 64, height: 64)': maybeText,
}

/**
 * Both the query's `order_task.forms` and the type `AllocationForm` come from this object, which
 * keeps the two alike.
 */
const taskForm = {
  id: number,
  title: text,
  description: maybeText,
  require_for_timesheets: flag,
  has_results: flag,
  is_shareable: flag,
}

/** One worker's work for one order task on one date. */
export const allocationFragment = fragment('allocationFragment', 'Allocation', {
  id: number,
  date: text,
  check_in_time: maybeText,
  check_out_time: maybeText,
  signature: maybeText,
  comments: maybeText,
  modified_time: maybeText,
  start_time: text,
  end_time: text,
  start_datetime: text,
  end_datetime: text,
  check_in_geolocation: orNull(place),
  check_out_geolocation: orNull(place),
  my_form_results: [
    {
      created_by: orNull(person),
      id: number,
      order_resource_id: orNull(number),
      order_resource_date_id: orNull(number),
      created_time: maybeText,
      modified_time: maybeText,
      status: orNull({ id: number, name: text, font_color: maybeText, color: maybeText, label: maybeText }),
      form: {
        default_status: orNull({ color: maybeText, label: maybeText, id: number }),
        id: number,
        title: text,
      },
      in_progress: flag,
    },
  ],
  user: orNull(worker),
  status: named,
  order: {
    id: number,
    digital_dockets: [
      {
        id: number,
        client: orNull(named),
        project: orNull(named),
        created_by: orNull({ id: number, 'name: full_name': text, full_name: text }),
        created_time: maybeText,
        docket_template: { id: number, title: text },
      },
    ],
    location: maybeText,
    location2: maybeText,
    job_number: maybeText,
    purchase_order_number: maybeText,
    comments: maybeText,
    description: maybeText,
    geolocation: orNull(place),
    geolocation2: orNull(place),
    project: orNull({
      ...named,
      address: orNull({ full_address: maybeText }),
      address_geolocation: orNull(place),
      geofences: [{ id: number, boundary: [place] }],
      geo_markers: [{ id: number, label: maybeText, geolocation: orNull(place) }],
      supervisors: [{ id: number }],
    }),
    client: orNull({ ...named, digital_docket_templates: [templateFragment] }),
    contacts: [orderContact],
    attachments: [orderAttachment],
  },
  order_task: {
    id: number,
    task: { ...named, is_supervisor: flag, digital_docket_templates: [templateFragment] },
    forms: [taskForm],
    order: { id: number },
    description: maybeText,
    dates: [{ date: text, quantity: number }],
    start_time: maybeText,
    end_time: maybeText,
    order_task_shift: orNull(number),
  },
  my_assets: [
    {
      asset_attachments: json<unknown[]>(),
      asset: { ...named, description: maybeText },
      allocation: orNull({ user: orNull({ full_name: text }) }),
    },
  ],
  timesheet: orNull({
    id: number,
    is_approved: flag,
    start_datetime: maybeText,
    end_datetime: maybeText,
    modified_by: orNull(person),
    created_by: orNull(person),
    total_time: maybeText,
    break_time: maybeText,
    allowances: [named],
  }),
})

type AllocationForm = RecordOf<typeof taskForm>

/**
 * The query delivers forms under `order_task.forms` and doesn't select a `forms` at the top, so
 * this one is there only once something has set it. Undefined therefore doesn't mean that the task
 * has no forms.
 */
export interface LegacyAllocation extends RowOf<typeof allocationFragment> {
  /** The forms of its order task. */
  forms?: AllocationForm[]
}

/** What an asset's list shows of an allocation. */
export const assetAllocationFragment = fragment('assetAllocationFragment', 'Allocation', {
  id: number,
  date: text,
  check_in_time: maybeText,
  check_out_time: maybeText,
  comments: maybeText,
  start_time: text,
  end_time: text,
  start_datetime: text,
  end_datetime: text,
  user: orNull({
    ...person,
    first_name: maybeText,
    last_name: maybeText,
    contact_number: maybeText,
    email: maybeText,
  }),
  status: { name: text },
  order: {
    id: number,
    location: maybeText,
    location2: maybeText,
    job_number: maybeText,
    comments: maybeText,
    description: maybeText,
    project: orNull(named),
    client: orNull(named),
  },
  order_task: { id: number, task: { ...named, is_supervisor: flag }, description: maybeText },
})

/** The crew around one allocation. */
export const allocationMyTeamFragment = fragment('allocationMyTeamFragment', 'Allocation', {
  id: number,
  my_team: [
    {
      id: number,
      date: text,
      start_datetime: text,
      end_datetime: text,
      status: { name: text },
      user: {
        ...person,
        contact_number: maybeText,
        email: maybeText,
        'user_pic @resize(width: 64, height: 64)': maybeText,
      },
      order_task: { id: number, task: named, description: maybeText },
      start_time: text,
      end_time: text,
      check_in_time: maybeText,
      check_out_time: maybeText,
      my_assets: [{ asset: { name: text, id: number, description: maybeText } }],
      timesheet: orNull({ id: number }),
    },
  ],
})

/**
 * One row is the allocation that was asked about, with its crew in `my_team`; it isn't a single
 * member. The outer `id` is that allocation's, while each entry in `my_team` has an `id` of its
 * own. A member's `user` is never null by this type, unlike in the other two selections.
 */
export interface CrewAllocation extends RowOf<typeof allocationMyTeamFragment> {}
