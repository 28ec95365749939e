/*
 * Works out which fields of a group show, from the answers to the questions that they depend on.
 * The constructor indexes the conditions by question and checks them all once; after that
 * updateValue reruns those of the changed question, and isVisible reads the outcome.
 */
import { List, Map as PersistentMap } from 'immutable'
import { createConditionCheck, isConditionValid, type ConditionCheck } from './conditions'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { FormValueMap } from './FormValueMap'

interface ConditionalField {
  fieldId: FieldId
  check: ConditionCheck
}

type ConditionsMap = PersistentMap<FieldId, List<ConditionalField>>

/** Which fields of one group show. A hidden field keeps its answer, and the fields that ask about it go by that. */
export class ConditionsService {
  private readonly metadataById: ReadonlyMap<FieldId, FieldMetadata>
  /**
   * Replaced, not altered, when visibility changes. Setting an equal value returns the same map,
   * so its identity changes only with its content.
   */
  isVisibleMap: PersistentMap<FieldId, boolean>
  /** By the field that they ask about: an answer costs only the checks that depend on it. */
  readonly conditionsMap: ConditionsMap

  /**
   * The order matters: building the conditions looks questions up in metadataById, and running
   * them needs both maps in place.
   */
  constructor({ metadata, value }: { metadata: readonly FieldMetadata[]; value: FormValueMap }) {
    this.metadataById = new Map(metadata.map((field) => [field.id, field]))
    this.isVisibleMap = PersistentMap(metadata.map(({ id }) => [id, true]))
    this.conditionsMap = this.buildConditionsMap(metadata)
    this.runAllConditions(value)
  }

  /**
   * Without an id each question that has conditions is checked again; with one, only the fields
   * that ask about it.
   */
  updateValue(value: FormValueMap, changedId?: FieldId): void {
    if (changedId === undefined) return this.runAllConditions(value)
    this.conditionsMap.get(changedId)?.forEach(this.runCondition(value.get(changedId)))
  }

  isVisible(fieldId: FieldId): boolean {
    // A field that this group doesn't know counts as visible.
    return this.isVisibleMap.get(fieldId, true)
  }

  private buildConditionsMap(metadata: readonly FieldMetadata[]): ConditionsMap {
    return metadata.reduce(this.prepareConditions, PersistentMap() as ConditionsMap)
  }

  /**
   * An arrow function, as reduce calls it without its object and "this" would be lost. A field
   * whose condition is off, invalid or about a question outside the group gets no entry, and so
   * stays visible.
   */
  private readonly prepareConditions = (map: ConditionsMap, field: FieldMetadata): ConditionsMap => {
    const question = this.metadataById.get(field.condition?.question ?? '')
    if (!field.is_conditional || !field.condition || !question || !isConditionValid(field)) return map
    const entry = { fieldId: field.id, check: createConditionCheck(field.condition, question) }
    // Several fields may ask about one question, so their checks gather in one list under its id.
    return map.update(question.id, List(), (entries) => entries.push(entry))
  }

  private runAllConditions(value: FormValueMap): void {
    for (const question of this.conditionsMap.keys()) this.updateValue(value, question)
  }

  /**
   * Takes the answer first, so that one reading of it serves each check in the list. It returns
   * nothing, because forEach of an immutable List stops at a callback that returns false.
   */
  private readonly runCondition =
    (answer: unknown) =>
    ({ fieldId, check }: ConditionalField): void => {
      this.isVisibleMap = this.isVisibleMap.set(fieldId, check(answer))
    }
}
