import type { ComponentType } from 'react'
import type { FieldMetadata } from './FieldMetadata'
import type { FieldProps } from './FieldProps'
import type { Validation } from './Validation'

/** One family of fields: a row of `fieldDefinitions.ts`. */
export interface FieldDefinition<Answer = unknown> {
  Component: ComponentType<FieldProps<Answer>>
  /** What an unanswered field holds; an emptied one must report exactly this. */
  defaultValue: Answer
  /** What a template may leave out. */
  defaultMetadata?: Partial<FieldMetadata>
  validation?: Validation
  /** The component gets `data` and `onRequestData`. */
  requiresData?: boolean
  /** The component stands without a frame: it shows its question itself. */
  withoutFieldHoc?: boolean
}

/** Lets families with different answers stand in one table. */
export const defineField = <Answer>(definition: FieldDefinition<Answer>): FieldDefinition =>
  definition as FieldDefinition
