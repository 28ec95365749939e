import type { FieldMetadata } from './FieldMetadata'

/** All values are plain data. */
export interface ValidationProps {
  fieldValue: unknown
  /** By the ids of the fields. */
  formValue: Readonly<Record<string, unknown>>
  /** What the field holds while it is unanswered. */
  defaultValue: unknown
  metadata: FieldMetadata
  /** Whether the form's data source has anything to choose for the field. */
  hasData: boolean
}

/** Gives the messages for an answer. */
export type Validation = (props: ValidationProps) => readonly string[] | undefined
