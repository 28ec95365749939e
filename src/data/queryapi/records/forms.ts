/*
 * Describes which fields forms, form results and digital dockets are asked for, and derives the
 * row types from those same descriptions. A field added to a selection therefore reaches its type
 * through RowOf without a second edit. The selections also serve rowsOf at run time: numbers sent
 * as text become numbers, and a missing list becomes an empty one. Questions and answers are json
 * leaves, so rowsOf hands them on untouched, whatever they hold.
 */
import { flag, fragment, json, number, orNull, text, type RowOf } from '../fragment'
import { choice, maybeText, named, person } from './parts'

/** The fields that the forms engine draws. */
const display_meta = json<{ fields: object[] } | null>()
/** The answers, as the forms engine writes them. */
const result_data = json<object[]>()

/**
 * Spread into both formFragment and the form inside formResultFragment, so a key added here is
 * asked for in both. rowsOf does not convert flags: a 1 from the server stays 1, so test them for
 * truth and not with === true.
 */
const requirements = {
  require_asset: flag,
  require_client: flag,
  require_geolocation: flag,
  require_project: flag,
  require_supplier: flag,
  require_worker: flag,
  results_editable: flag,
  require_for_timesheets: flag,
  title: text,
  is_shareable: flag,
}

/**
 * Wider than the form nested in a form result: only here does default_status have a name and
 * merge_template have is_pdf_export. Code that reads either cannot be handed a result's form
 * instead.
 */
export const formFragment = fragment('formFragment', 'Form', {
  default_status: orNull({ id: number, label: maybeText, color: maybeText, name: maybeText }),
  description: maybeText,
  display_meta,
  merge_template: orNull({ id: number, is_pdf_export: flag }),
  id: number,
  ...requirements,
})

export interface Form extends RowOf<typeof formFragment> {}

/**
 * Related records come as the pickers hold them, with the name under label: a client named North
 * arrives as { id: 5, label: 'North' }. The worker's label is taken from full_name to the same
 * end. Inside lock the aliases decide the keys, so read lockedBy and expiredTime there, though the
 * times of the result itself keep their underscores.
 */
export const formResultFragment = fragment('formResultFragment', 'FormResult', {
  id: number,
  asset: orNull({ ...choice, description: maybeText }),
  assigned_to_user: orNull(person),
  client: orNull(choice),
  created_by: orNull(person),
  form: {
    default_status: orNull({ color: maybeText, id: number, label: maybeText }),
    display_meta,
    merge_template: orNull({ id: number }),
    id: number,
    ...requirements,
  },
  project: orNull(choice),
  result_data,
  status: orNull({ id: number, name: text, font_color: maybeText, color: maybeText, label: maybeText }),
  supplier: orNull(choice),
  worker: orNull({ id: number, 'label: full_name': text }),
  created_time: maybeText,
  modified_time: maybeText,
  modified_by: orNull(person),
  submitted_time: maybeText,
  order_resource_date_id: orNull(number),
  allocation: orNull({
    id: number,
    date: maybeText,
    order_task: { id: number, task: named, description: maybeText },
  }),
  version: orNull(number),
  past_versions: [{ id: number, version: number, created_by: orNull(person), created_time: maybeText }],
  is_locked: flag,
  lock: orNull({
    id: number,
    'lockedBy: locked_by': orNull({ ...person, type: orNull({ id: number, label: text }) }),
    'lockedTime: locked_time': maybeText,
    'expiredTime: expired_time': maybeText,
  }),
  in_progress: flag,
})

/**
 * The selection brings modified_time, not modifiedTime. The second is optional because a row
 * straight from the selection does not have it; code that wants it must fill it first.
 */
export interface FormResult extends RowOf<typeof formResultFragment> {
  /** Of the last change; a record that was never changed has its creation there. */
  modifiedTime?: string | null
}

/**
 * Client and project have a name here, not the label that form results give them, so a picker that
 * reads label needs them converted. The supervisor's full name comes twice, as name and as
 * full_name, and both hold the same text.
 */
export const digitalDocketFragment = fragment('digitalDocketFragment', 'DigitalDocket', {
  client: orNull(named),
  created_by: orNull(person),
  modified_by: orNull(person),
  created_time: maybeText,
  docket_template: {
    id: number,
    title: text,
    description: maybeText,
    display_meta,
    merge_template: orNull({ id: number }),
    require_client: flag,
    require_project: flag,
    require_supervisor: flag,
  },
  id: number,
  modified_time: maybeText,
  order: orNull({ id: number }),
  project: orNull(named),
  result_data,
  signature_name: maybeText,
  signature_image: maybeText,
  supervisor: orNull({ id: number, 'name: full_name': text, full_name: text }),
})

export interface DigitalDocket extends RowOf<typeof digitalDocketFragment> {
  /**
   * As in FormResult, this is absent until somebody copies it from modified_time.
   */
  modifiedTime?: string | null
}

/**
 * Asks for more requirements than the docket_template inside a docket, which has only those for
 * client, project and supervisor. Code that needs require_task or require_geolocation must have
 * the template itself. A null user_tags_permission becomes an empty list in rowsOf, so it can be
 * looped over without a check.
 */
export const digitalDocketTemplateFragment = fragment(
  'digitalDocketTemplateFragment',
  'DigitalDocketTemplate',
  {
    id: number,
    title: text,
    description: maybeText,
    display_meta,
    user_tags_permission: [
      { id: number, name: text, description: maybeText, type: maybeText, color: maybeText },
    ],
    require_client: flag,
    require_project: flag,
    require_supervisor: flag,
    require_task: flag,
    require_geolocation: flag,
    require_worker_asset: flag,
    require_worker_break_time: flag,
    is_published: flag,
    is_archived: flag,
    merge_template: orNull({ id: number }),
    modified_time: maybeText,
    created_time: maybeText,
    sort_order: orNull(number),
    has_digital_dockets: flag,
    created_by: orNull({
      id: number,
      employee_id: maybeText,
      username: maybeText,
      first_name: maybeText,
      last_name: maybeText,
      full_name: text,
      date_of_birth: maybeText,
      email: maybeText,
      contact_number: maybeText,
    }),
  },
)

export interface DigitalDocketTemplate extends RowOf<typeof digitalDocketTemplateFragment> {}
