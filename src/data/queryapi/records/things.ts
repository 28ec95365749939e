/*
 * Selects the smaller records that others refer to: activities, allowances, assets, documents,
 * settings, tags and the choices of search fields. Row types come from the selections, and
 * activityFragment is nested in other selections to give an activity one form everywhere it is
 * used whole. Where a value may be a number or a text it is declared as json, which keeps rowsOf
 * from converting it, so readers have to accept both.
 */
import { flag, fragment, json, number, orNull, text, type RowOf } from '../fragment'
import { maybeNumber, maybeText, named } from './parts'

/** What the minutes of an activity do to a timesheet's total. */
export const ActivityRule = { ADD: 1, NONE: 0, SUBTRACT: -1 } as const

/**
 * The rule is left as the server sends it. A '1' is not === ActivityRule.ADD, so turn it into a
 * number before comparing: Number('-1') does equal ActivityRule.SUBTRACT.
 */
export const activityFragment = fragment('activityFragment', 'Activity', {
  ...named,
  rule: json<number | string>(),
})
export interface Activity extends RowOf<typeof activityFragment> {}

/**
 * The outer id is that of the link; the activity's own is activity.id. The nested fragment gives
 * the same fields as an Activity, rule included.
 */
export const projectActivityFragment = fragment('projectActivityFragment', 'ProjectActivity', {
  id: number,
  project: { id: number },
  activity: activityFragment,
})
export interface ProjectActivity extends RowOf<typeof projectActivityFragment> {}

export const allowanceFragment = fragment('allowanceFragment', 'Allowance', named)
export interface Allowance extends RowOf<typeof allowanceFragment> {}

/** Of its meter, with or without the unit. */
const reading = json<number | string | null>()

/**
 * The meter reading lies under properties, which may be null. It is a json leaf because it may
 * carry its unit: as a number field, '1200 km' would become NaN in rowsOf. The thumbnail is an
 * alias of the same picture as profile_image.
 */
export const assetFragment = fragment('assetFragment', 'Asset', {
  id: number,
  name: text,
  description: maybeText,
  registration_number: maybeText,
  is_active: flag,
  modified_time: maybeText,
  external_id: maybeText,
  tags: [{ ...named, color: maybeText }],
  properties: orNull({
    year: maybeText,
    make: maybeText,
    model: maybeText,
    serial_number: maybeText,
    number_reading: reading,
  }),
  suppliers: [named],
  asset_attachments: [named],
  profile_image: maybeText,
  'thumbnail: profile_image @resize(width: 128, height: 128)': maybeText,
})
export interface Asset extends RowOf<typeof assetFragment> {}

export const documentFragment = fragment('documentFragment', 'Document', {
  id: number,
  name: text,
  tags: [{ ...named, color: maybeText }],
  type: orNull({ id: number, type: text, label: maybeText, description: maybeText }),
  attachment: maybeText,
})
/**
 * Shares its name with the browser's Document. Where the import is forgotten, TypeScript may
 * silently take the global type instead.
 */
export interface Document extends RowOf<typeof documentFragment> {}

/**
 * A file may come from the linked document's attachment or from file_attachment, and either may be
 * null. The reading stands directly on the asset here, not under properties. It may be text with a
 * unit while expiry_number is a number, so parse it before comparing the two.
 */
export const assetDocumentFragment = fragment('assetDocumentFragment', 'AssetDocument', {
  id: number,
  document: orNull({
    ...named,
    attachment: maybeText,
    type: orNull({ type: text, id: number }),
  }),
  file_attachment: maybeText,
  expiry_date: maybeText,
  expiry_number: maybeNumber,
  expiry_number_alert: maybeNumber,
  expiry_date_alert: maybeText,
  status: maybeText,
  asset: orNull({ id: number, number_reading: reading }),
})
export interface AssetDocument extends RowOf<typeof assetDocumentFragment> {}

/**
 * The value is text whatever it means: a 30 from the server becomes '30', and the reader has to
 * turn it back. The id may be text and is not converted.
 */
export const settingFragment = fragment('settingFragment', 'Settings', {
  id: json<number | string>(),
  name: text,
  label: maybeText,
  description: maybeText,
  value: text,
  type: maybeText,
  is_readonly: flag,
  is_autoload: flag,
  is_user_editable: flag,
})
export interface TenantSetting extends RowOf<typeof settingFragment> {}

export const tagFragment = fragment('tagFragment', 'Tag', {
  id: number,
  name: text,
  type: maybeText,
  description: maybeText,
  color: maybeText,
})
export interface Tag extends RowOf<typeof tagFragment> {}

/** One choice of a search field. */
export const autocompleteFragment = fragment('autocompleteFragment', 'Autocomplete', {
  label: text,
  value: json<number | string>(),
  total_projects: maybeNumber,
  total_tasks: maybeNumber,
  total_assets: maybeNumber,
  require_asset: orNull(flag),
})
/**
 * The value stays as it came, so '12' does not equal a record's numeric id of 12 without a
 * conversion. A null total is not the same as a total of 0.
 */
export interface AutocompleteRow extends RowOf<typeof autocompleteFragment> {}

/**
 * The alias puts the server's value under id. Unlike most ids it is a json leaf, so it may still
 * be text after rowsOf.
 */
export const autocompleteContactFragment = fragment('autocompleteContactFragment', 'AutocompleteContacts', {
  label: text,
  'id: value': json<number | string>(),
  email: maybeText,
  /** Names of contact types with commas between them. */
  type: maybeText,
})
export interface AutocompleteContact extends RowOf<typeof autocompleteContactFragment> {}
