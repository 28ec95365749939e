import { Map as PersistentMap } from 'immutable'
import type { ComponentType } from 'react'
import type { FieldDefinition, PlacedFieldProps } from './FieldDefinition'
import { fieldDefinitions, stimulusDefinitions, type StimulusDefinition } from './fieldDefinitions'
import type { FieldId, FieldMetadata, FieldType } from './FieldMetadata'
import { fieldDataHof } from './fieldDataHof'
import { fieldHoc } from './fieldHoc'
import { getFieldType, isArrayType, isGroupType } from './fieldTypes'
import type { FormValueMap } from './FormValueMap'
import type { Validation } from './Validation'

export interface FieldEntry {
  id: FieldId
  Component: ComponentType<PlacedFieldProps>
  metadata: FieldMetadata
}

/** The components, defaults and checks of the fields of one form. */
export class FieldDefinitionsStore {
  private readonly definitions: Readonly<Record<string, FieldDefinition>>
  private readonly stimuli: Readonly<Record<string, StimulusDefinition>>
  private readonly composed = new Map<FieldType, ComponentType<PlacedFieldProps>>()

  constructor(
    definitions: Readonly<Record<string, FieldDefinition>> = {},
    stimuli: Readonly<Record<string, StimulusDefinition>> = {},
  ) {
    this.definitions = { ...fieldDefinitions, ...definitions }
    this.stimuli = { ...stimulusDefinitions, ...stimuli }
  }

  getField(key: FieldType): ComponentType<PlacedFieldProps> {
    const definition = this.definitions[key]
    const Field =
      this.composed.get(key) ?? (definition ? composeField(definition) : this.stimuli[key]?.Component)
    if (!Field) throw new Error(`getField Field type ${key} not found.`)
    this.composed.set(key, Field)
    return Field
  }

  getFieldDefinition(metadata: FieldMetadata): FieldEntry {
    const key = getFieldType(metadata)
    return {
      id: metadata.id,
      Component: this.getField(key),
      metadata: { ...this.definitions[key]?.defaultMetadata, ...withoutNulls(metadata) },
    }
  }

  /** Those that the app can show: a template may be newer than the app. */
  getFields(fields: readonly FieldMetadata[]): FieldEntry[] {
    const known = fields.filter((field) => this.isKnown(field))
    if (known.length < fields.length)
      console.error(
        '[gt]: A form has fields of unknown types:',
        fields.filter((field) => !known.includes(field)),
      )
    return known.map((field) => this.getFieldDefinition(field))
  }

  private isKnown(metadata: FieldMetadata): boolean {
    if (isArrayType(metadata.type) && metadata.field) return this.isKnown(metadata.field)
    return this.isStimulus(metadata.type) || Object.hasOwn(this.definitions, getFieldType(metadata))
  }

  /** What only shows something has none, and neither has a field that can't be shown. */
  hasAnswer(metadata: FieldMetadata): boolean {
    return this.isKnown(metadata) && !this.isStimulus(metadata.type)
  }

  isStimulus(type: FieldType): boolean {
    return Object.hasOwn(this.stimuli, type)
  }

  getDefault(metadata: FieldMetadata): unknown {
    if (isGroupType(metadata.type)) return this.getDefaults(metadata.fields ?? [])
    const definition = this.definitions[getFieldType(metadata)]
    if (!definition) throw new Error(`Field type ${metadata.type} not found.`)
    return definition.defaultValue
  }

  getDefaults(fields: readonly FieldMetadata[]): FormValueMap {
    const withAnswer = fields.filter((field) => this.hasAnswer(field))
    return PersistentMap(withAnswer.map((field) => [field.id, this.getDefault(field)]))
  }

  /** Puts the defaults where a group has no answers, also in the groups that it holds. */
  withDefaults(fields: readonly FieldMetadata[], answers: FormValueMap): FormValueMap {
    return fields.reduce((whole, field) => {
      const answer = answers.get(field.id)
      if (answer === undefined || (answer === null && isGroupType(field.type)))
        return this.hasAnswer(field) ? whole.set(field.id, this.getDefault(field)) : whole
      return isGroupType(field.type) && PersistentMap.isMap(answer)
        ? whole.set(field.id, this.withDefaults(field.fields ?? [], answer as FormValueMap))
        : whole
    }, answers)
  }

  getValidations(): Record<string, Validation> {
    const validated = Object.entries(this.definitions).filter(([, { validation }]) => validation)
    return Object.fromEntries(validated.map(([key, { validation }]) => [key, validation!]))
  }
}

/** Puts around a field's component what gives it its place in a form. */
function composeField(definition: FieldDefinition): ComponentType<PlacedFieldProps> {
  if (definition.withoutFieldHoc) return definition.Component
  const { Component, requiresData, defaultValue } = definition
  return fieldHoc(requiresData ? fieldDataHof(Component) : Component, defaultValue)
}

/** The server may write null for what a template leaves out. */
const withoutNulls = (metadata: FieldMetadata) =>
  Object.fromEntries(
    Object.entries(metadata).filter(([, value]) => value !== null),
  ) as unknown as FieldMetadata
