import { List } from 'immutable'
import type { ComponentType } from 'react'
import { ArrayField } from './ArrayField'
import { ChipAhead } from './autocomplete/ChipAhead'
import { DropAhead } from './autocomplete/DropAhead'
import { defineField, type FieldDefinition, type PlacedFieldProps } from './FieldDefinition'
import { Checkbox } from './fields/Checkbox'
import { DateRange } from './fields/daterange/DateRange'
import { dateRangeRequiredValidation } from './fields/daterange/dateRangeRequiredValidation'
import { FileField, ImageField } from './fields/files/fileFields'
import type { FileValue } from './fields/files/FileUpload'
import { Radio } from './fields/Radio'
import { Signature } from './fields/Signature'
import { GroupField } from './GroupField'
import { Dropdown } from './inputs/Dropdown'
import { HeadingField } from './inputs/HeadingField'
import { TypedInput, type TypedAnswer } from './inputs/TypedInput'
import { withMessages } from './inputs/withMessages'
import { isRequiredValidation, requiredIfDataValidation } from './requiredValidation'
import { emptyShift, Shift } from './spans/Shift'
import { emptySpan, Span } from './spans/Span'
import { spanValidation } from './spans/spanValidation'

const typed = (emptyAnswer: TypedAnswer) =>
  defineField({
    Component: withMessages<TypedAnswer>((props) => TypedInput({ ...props, emptyAnswer })),
    defaultValue: emptyAnswer,
    validation: isRequiredValidation,
  })
const typedText = typed('')
const typedValue = typed(null)

/** Every family of fields, by its `parent_type` or else its `type`. */
export const fieldDefinitions: Readonly<Record<string, FieldDefinition>> = {
  text: typedText,
  textarea: typedText,
  time: typedText,
  number: typedValue,
  date: typedValue,
  datetime: typedValue,
  dropdown: defineField({
    Component: withMessages(Dropdown),
    defaultValue: '',
    validation: isRequiredValidation,
  }),
  radio: defineField({ Component: Radio, defaultValue: '', validation: isRequiredValidation }),
  checkbox: defineField({
    Component: Checkbox,
    defaultValue: List<number | string>(),
    validation: isRequiredValidation,
  }),
  dropahead: defineField({
    Component: DropAhead,
    defaultValue: null,
    validation: requiredIfDataValidation,
    requiresData: true,
  }),
  chipahead: defineField({
    Component: ChipAhead,
    defaultValue: null,
    validation: isRequiredValidation,
    requiresData: true,
  }),
  daterange: defineField({
    Component: DateRange,
    defaultValue: null,
    validation: dateRangeRequiredValidation,
    requiresData: true,
  }),
  file: defineField({
    Component: FileField,
    defaultValue: List<FileValue>(),
    validation: isRequiredValidation,
  }),
  imagecapture: defineField({
    Component: ImageField,
    defaultValue: List<FileValue>(),
    validation: isRequiredValidation,
  }),
  signature: defineField({ Component: Signature, defaultValue: '', validation: isRequiredValidation }),
  span: defineField({ Component: Span, defaultValue: emptySpan, validation: spanValidation }),
  shift: defineField({ Component: Shift, defaultValue: emptyShift, validation: spanValidation }),
  // Their fields are checked one by one.
  fieldgroup: defineField({ Component: GroupField, defaultValue: null, withoutFieldHoc: true }),
  array: defineField({ Component: ArrayField, defaultValue: List(), withoutFieldHoc: true }),
}

export interface StimulusDefinition {
  Component: ComponentType<PlacedFieldProps>
}

/** What only shows something: it has no answer. */
export const stimulusDefinitions: Readonly<Record<string, StimulusDefinition>> = {
  heading: { Component: HeadingField },
}
