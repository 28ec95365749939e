import type { ReactNode } from 'react'
import type { Validation } from './Validation'

/** A number and its text are the ids of two different fields. */
export type FieldId = number | string

/** An autocomplete's type is what it lists ("client"), a span's says what its bounds are ("datespan"). */
export type FieldType =
  | 'text'
  | 'textarea'
  | 'number'
  | 'date'
  | 'datetime'
  | 'time'
  | 'dropdown'
  | 'heading'
  | 'radio'
  | 'checkbox'
  | 'signature'
  | 'file'
  | 'imagecapture'
  | 'numberspan'
  | 'datespan'
  | 'datetimespan'
  | 'timespan'
  | 'shift'
  | 'daterange'
  | 'fieldgroup'
  | 'array'
  | (string & {})

export interface FieldChoice {
  value: number | string
  /** What a dropdown shows; the others show the value. */
  label?: string
  color?: string | null
  /** The choice of a text of one's own: its value is the label of that input. */
  is_other?: boolean
}

/** Shows or hides a field after the answer of another one in the same group. */
export interface FieldCondition {
  question?: FieldId | null
  has_value?: 'specific' | 'any' | (string & {})
  value?: unknown
  should_display?: boolean
}

export interface CalculationFormat {
  units?: string
  rounding: 'floor' | 'ceiling' | 'round'
  decimal_places?: number
}

/** One question of a template. */
export interface FieldMetadata {
  id: FieldId
  type: FieldType
  /** The family whose component shows the field: "dropahead", "chipahead" or "span". */
  parent_type?: string | null
  /** Stands above the field. Without one, the input's own label says whether an answer is required. */
  question?: string | null
  floatingLabelText?: string
  label?: string
  placeholder?: string
  /** The name of a picture beside the field. */
  icon?: string

  is_required?: boolean
  /** Required only while there is something to choose. */
  is_required_if_data?: boolean
  is_conditional?: boolean
  condition?: FieldCondition | null
  /** Runs before the check of the field's type. */
  validation?: Validation

  choices?: readonly FieldChoice[]
  show_empty_option?: boolean
  multiLine?: boolean
  tap_to_show?: boolean
  calculation_format?: CalculationFormat | null

  /** Of a group, and the layout in which `TemplateField` places them. */
  fields?: readonly FieldMetadata[]
  template?: ReactNode
  /** Of a group and of a repeating field. */
  title?: string
  /** What a repeating field repeats, how often, and what a new item holds at first. */
  field?: FieldMetadata
  min_count?: number | null
  /** Of a field for files or photos, 1 lets a new one take the place of the old. */
  max_count?: number | null
  button_text?: string | null
  prefillValue?: unknown

  /** What a field asks the form's data source with, besides its type and the text. */
  query_params?: Readonly<Record<string, unknown>>
  tags_permission?: readonly number[]
  child_type?: string
  /** Parameter to the place, from the form's root, of the answer that narrows this field: `{ client: ['client', 'value'] }`. */
  field_data?: Readonly<Record<string, readonly FieldId[]>>
  allowFreeText?: boolean
  /** Such a typed text, like a whole address, counts without being chosen. */
  isWholeText?: (text: string) => boolean
  platform?: string
  autocompleteClasses?: Readonly<Record<string, string>>
  openOnMount?: boolean
  onAutocompleteClose?: () => void
  hideDisplay?: boolean

  start_date?: string
  end_date?: string
  maxRangeDays?: number
}
