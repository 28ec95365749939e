import type { ComponentType } from 'react'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { FieldProps } from './FieldProps'
import type { KeptAnswer } from './keptAnswers'
import type { Validation } from './Validation'

/** Where an answer stands in its form; an item of a repeating field goes by its index. */
export type FieldPath = readonly FieldId[]

/** What a field is given by the group that it stands in. */
export interface PlacedFieldProps {
  metadata: FieldMetadata
  path: FieldPath
  /** Its number among the group's questions, if they are numbered. */
  ordinal?: number
}

interface Family<Answer> {
  /** What an unanswered field holds; an emptied one must report exactly this. */
  defaultValue: NoInfer<Answer>
  /** What a template may leave out. */
  defaultMetadata?: Partial<FieldMetadata>
  validation?: Validation
  kept: KeptAnswer
}

/** A field of one answer: a frame shows its question and hands it what it needs. */
interface FramedField<Answer> extends Family<Answer> {
  Component: ComponentType<FieldProps<Answer>>
  withoutFieldHoc?: false
  /** The component gets `data` and `onRequestData`. */
  requiresData?: boolean
}

/** A field that holds others. */
interface UnframedField<Answer> extends Family<Answer> {
  Component: ComponentType<PlacedFieldProps>
  withoutFieldHoc: true
}

/** One family of fields: a row of `fieldDefinitions.ts`. */
export type FieldDefinition<Answer = unknown> = FramedField<Answer> | UnframedField<Answer>

/** Lets families with different answers stand in one table. */
export const defineField = <Answer>(definition: FieldDefinition<Answer>): FieldDefinition =>
  definition as FieldDefinition
