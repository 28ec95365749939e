import { List, Map as PersistentMap } from 'immutable'
import { createConditionCheck, isConditionValid, type ConditionCheck } from './conditions'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { FormValueMap } from './FormValueMap'

interface ConditionalField {
  fieldId: FieldId
  check: ConditionCheck
}

/** Which fields of one group show. A hidden field keeps its answer, and the fields that ask about it go by that. */
export class ConditionsService {
  isVisibleMap: PersistentMap<FieldId, boolean>
  /** By the field that they ask about: an answer costs only the checks that depend on it. */
  readonly conditionsMap: PersistentMap<FieldId, List<ConditionalField>>

  constructor({ metadata, value }: { metadata: readonly FieldMetadata[]; value: FormValueMap }) {
    this.isVisibleMap = PersistentMap(metadata.map(({ id }) => [id, true]))
    const fields = new Map(metadata.map((field) => [field.id, field]))
    this.conditionsMap = metadata.reduce((map, field) => {
      const question = fields.get(field.condition?.question ?? '')
      if (!field.is_conditional || !field.condition || !question || !isConditionValid(field)) return map
      const entry = { fieldId: field.id, check: createConditionCheck(field.condition, question) }
      return map.update(question.id, List(), (entries) => entries.push(entry))
    }, PersistentMap<FieldId, List<ConditionalField>>())
    this.updateValue(value)
  }

  /** Without the field that has changed, every condition is worked out. */
  updateValue(value: FormValueMap, changedId?: FieldId): void {
    if (changedId !== undefined) return this.runConditions(changedId, value)
    for (const question of this.conditionsMap.keys()) this.runConditions(question, value)
  }

  isVisible(fieldId: FieldId): boolean {
    return this.isVisibleMap.get(fieldId, true)
  }

  private runConditions(question: FieldId, value: FormValueMap): void {
    const answer = value.get(question)
    for (const { fieldId, check } of this.conditionsMap.get(question, []))
      this.isVisibleMap = this.isVisibleMap.set(fieldId, check(answer))
  }
}
