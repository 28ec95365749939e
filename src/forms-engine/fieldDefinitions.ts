/*
 * Ties each family of fields to what a form needs to handle it: a component, the way its answer is
 * kept, a default value and, for most, a validation. `definitionOf` is the way in for a type given
 * as text. Typeahead and date range fields also ask for data, while groups and arrays opt out of
 * the usual field wrapper and have no validation of their own. The lists used as defaults are
 * immutable, so one instance can serve many fields.
 */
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
import * as kept from './keptAnswers'
import { Dropdown } from './inputs/Dropdown'
import { HeadingField } from './inputs/HeadingField'
import { TypedInput, type TypedAnswer } from './inputs/TypedInput'
import { withMessages } from './inputs/withMessages'
import { isRequiredValidation, requiredIfDataValidation } from './requiredValidation'
import { Shift } from './spans/Shift'
import { emptyShift } from './spans/shiftTotal'
import { emptySpan, Span } from './spans/Span'
import { spanValidation } from './spans/spanValidation'

/**
 * Makes a definition whose empty answer is both the default of the field and what the input is
 * given as `emptyAnswer`, so that the two can't drift apart.
 */
const typed = (emptyAnswer: TypedAnswer) =>
  defineField({
    Component: withMessages<TypedAnswer>((props) => TypedInput({ ...props, emptyAnswer })),
    kept: kept.plain,
    defaultValue: emptyAnswer,
    validation: isRequiredValidation,
  })
/**
 * Made once and shared by its three entries, so text, textarea and time have the very same
 * component and an empty text as their default.
 */
const typedText = typed('')
/**
 * Numbers and dates start from null instead, which keeps "no answer" apart from any text.
 */
const typedValue = typed(null)

/** Every family of fields, by its `parent_type` or else its `type`. */
export const fieldDefinitions = {
  text: typedText,
  textarea: typedText,
  time: typedText,
  number: typedValue,
  date: typedValue,
  datetime: typedValue,
  dropdown: defineField({
    Component: withMessages(Dropdown),
    kept: kept.plain,
    defaultValue: '',
    validation: isRequiredValidation,
  }),
  radio: defineField({
    Component: Radio,
    kept: kept.oneChoice,
    defaultValue: '',
    validation: isRequiredValidation,
  }),
  checkbox: defineField({
    Component: Checkbox,
    kept: kept.choices,
    defaultValue: List<number | string>(),
    validation: isRequiredValidation,
  }),
  dropahead: defineField({
    Component: DropAhead,
    kept: kept.oneRecord,
    defaultValue: null,
    validation: requiredIfDataValidation,
    requiresData: true,
  }),
  chipahead: defineField({
    Component: ChipAhead,
    kept: kept.records,
    defaultValue: null,
    validation: isRequiredValidation,
    requiresData: true,
  }),
  daterange: defineField({
    Component: DateRange,
    kept: kept.plain,
    defaultValue: null,
    validation: dateRangeRequiredValidation,
    requiresData: true,
  }),
  file: defineField({
    Component: FileField,
    kept: kept.files,
    defaultValue: List<FileValue>(),
    validation: isRequiredValidation,
  }),
  imagecapture: defineField({
    Component: ImageField,
    kept: kept.files,
    defaultValue: List<FileValue>(),
    validation: isRequiredValidation,
  }),
  signature: defineField({
    Component: Signature,
    kept: kept.signature,
    defaultValue: '',
    validation: isRequiredValidation,
  }),
  span: defineField({
    Component: Span,
    kept: kept.bounds,
    defaultValue: emptySpan,
    validation: spanValidation,
  }),
  shift: defineField({
    Component: Shift,
    kept: kept.workedTime,
    defaultValue: emptyShift,
    validation: spanValidation,
  }),
  // Their fields are checked one by one.
  fieldgroup: defineField({
    Component: GroupField,
    kept: kept.group,
    defaultValue: null,
    withoutFieldHoc: true,
  }),
  array: defineField({
    Component: ArrayField,
    kept: kept.repeated,
    defaultValue: List(),
    withoutFieldHoc: true,
  }),
} satisfies Readonly<Record<string, FieldDefinition>>

/**
 * `satisfies` checks the table without widening its keys to string, so this union holds the
 * literal names and a new entry joins it by itself.
 */
type Family = keyof typeof fieldDefinitions

/** The fields of a family go by the type of their bounds in a form result. */
const spans = ['numberspan', 'datespan', 'datetimespan', 'timespan'] as const

/** What an entry of a form result can be. */
export type EntryType = Exclude<Family, 'span'> | (typeof spans)[number]

/**
 * 'datespan' leads to the definition of 'span' and 'radio' to its own. A type outside the table,
 * such as 'heading', gives undefined, so callers have to deal with a missing definition.
 */
export function definitionOf(type: string): FieldDefinition | undefined {
  const family = (spans as readonly string[]).includes(type) ? 'span' : type
  // Asks for own keys only: a type named 'constructor' would otherwise find a member that every
  // object inherits. The cast holds because of this check.
  return Object.hasOwn(fieldDefinitions, family) ? fieldDefinitions[family as Family] : undefined
}

/**
 * Unlike a FieldDefinition it names no default, no validation and no way of keeping an answer.
 */
export interface StimulusDefinition {
  Component: ComponentType<PlacedFieldProps>
}

/** What only shows something: it has no answer. */
export const stimulusDefinitions: Readonly<Record<string, StimulusDefinition>> = {
  heading: { Component: HeadingField },
}
