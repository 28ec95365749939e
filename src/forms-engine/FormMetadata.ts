/** A tenant's template of a form or a docket, as its record comes from the server. */
export interface FormMetadata {
  id: number
  title?: string | null
  /** The questions, in the order in which they show: `FieldMetadata` written by the platform. */
  display_meta: { fields?: readonly object[] } | null
  require_client?: boolean | null
  require_project?: boolean | null
  require_asset?: boolean | null
  require_worker?: boolean | null
  require_supplier?: boolean | null
  require_supervisor?: boolean | null
  /** The device's position is sent with the answers. */
  require_geolocation?: boolean | null
}
