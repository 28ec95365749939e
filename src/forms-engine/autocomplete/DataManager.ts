/** What a field asks its choices with. */
export interface QueryParams {
  /** The kind of record to list, such as "client" or "worker". */
  type: string
  /** The text typed so far, without blanks around it; empty at first. */
  query: string
  /** Where the form keeps the answer: the field and all that encloses it, outermost first. */
  dataKeyPath: readonly (number | string)[]
  tags?: readonly number[]
  child_type?: string
  /** The answers of the fields that narrow this one, under the names that the field gives them. */
  fieldData?: Record<string, number | string | null | undefined>
  /** Nobody has opened the field yet: it tells by itself when there was no answer. */
  isAhead?: true
  /** The field's own `query_params`. */
  [name: string]: unknown
}

/** One choice. */
export interface AutocompleteItem {
  label: string
  value: number | string | null
  /** A second line. */
  description?: string
}

/** Where a form gets its choices. The engine itself fetches nothing. */
export interface DataManager {
  /** An empty list when nothing matches; it may reject. */
  get(params: QueryParams): Promise<AutocompleteItem[]>
  /** Whether a type has anything to choose at all: false only after a search without a text has found nothing. */
  hasData(type: string): boolean
}
