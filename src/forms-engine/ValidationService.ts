/*
 * Turns the answers of a form into a tree of messages that mirrors them, and judges the form by
 * that tree. Both public checks first bring the answers into persistent form, then walk down: a
 * field with validations of its own or of its type is checked by them, otherwise a group or
 * repeating field is entered part by part. The plain answers of the whole form travel along
 * unchanged, so a nested check can look beyond its group. Only validate tells the listeners;
 * findInvalid stays silent.
 */
import { is, isImmutable, List, Map as PersistentMap } from 'immutable'
import type { DataManager } from './autocomplete/DataManager'
import { checkValidation } from './checkValidation'
import { checkCondition } from './conditions'
import type { FieldMetadata } from './FieldMetadata'
import { FieldDefinitionsStore } from './FieldDefinitionsStore'
import { hasAtLeastOneDaySelected, type Weeks } from './fields/daterange/weeks'
import { getFieldType, getInvalidMsgsDefault, isArrayType, isGroupType } from './fieldTypes'
import type { FormValueMap, InvalidMessages } from './FormValueMap'
import { toFormValueMap } from './toFormValueMap'
import type { Validation } from './Validation'

type GroupMessages = PersistentMap<FieldMetadata['id'], InvalidMessages>
type OnValidate = (messages: GroupMessages, isValid: boolean) => void

/** Plain data goes by the ids of the fields. */
type Answers = FormValueMap | Readonly<Record<string, unknown>>

const toPlain = (value: unknown) => (isImmutable(value) ? value.toJS() : value)

/** Checks the answers of one form; the form that it is given to shows what is wrong. */
export class ValidationService {
  private readonly validations: Readonly<Record<string, Validation>>
  /**
   * Being a set, it tells a callback that was added twice only once, and the first removal ends
   * it.
   */
  private readonly onValidateCallbacks = new Set<OnValidate>()

  constructor(
    private readonly fieldDefinitionsStore = new FieldDefinitionsStore(),
    private readonly dataManager?: Pick<DataManager, 'hasData'>,
  ) {
    this.validations = fieldDefinitionsStore.getValidations()
  }

  /** Gives the end of it. */
  onValidate(callback: OnValidate): () => void {
    this.onValidateCallbacks.add(callback)
    return () => void this.onValidateCallbacks.delete(callback)
  }

  /**
   * Listeners are told before this returns, and of a valid form too, so that they can drop earlier
   * messages.
   */
  validate(fields: readonly FieldMetadata[], value: Answers): boolean {
    const messages = this.messagesOf(fields, value)
    const isValid = checkValidation(messages)
    for (const tell of this.onValidateCallbacks) tell(messages, isValid)
    return isValid
  }

  /** The fields that keep the answers from passing. */
  findInvalid(fields: readonly FieldMetadata[], value: Answers): FieldMetadata[] {
    // Only the given fields are returned: a fault deep in a group yields the group itself.
    const messages = this.messagesOf(fields, value)
    return fields.filter(({ id }) => !checkValidation(messages.get(id, List())))
  }

  private messagesOf(fields: readonly FieldMetadata[], value: Answers): GroupMessages {
    const answers = toFormValueMap(fields, value)
    return this.validateFields(fields, answers, answers.toJS())
  }

  /**
   * Choices are looked up by the field's type, not its id. The data manager may be left out as
   * long as no checked field has is_required_if_data.
   */
  hasData({ id, type, is_required_if_data }: FieldMetadata): boolean {
    if (!is_required_if_data) return true
    if (this.dataManager) return this.dataManager.hasData(type)
    throw new Error(
      `${id} can not have is_required_if_data when no dataManager with hasData() supplied to Form or Field.`,
    )
  }

  getValidations(metadata: FieldMetadata): Validation[] {
    const ofType = this.validations[getFieldType(metadata)]
    return [metadata.validation, ofType].filter((validation) => validation !== undefined)
  }

  validateFields(
    fields: readonly FieldMetadata[],
    answers: FormValueMap,
    formValue: Readonly<Record<string, unknown>>,
  ): GroupMessages {
    const byId = new Map(fields.map((field) => [field.id, field]))
    // Walks the answers, not the fields: a question without a key here gets no entry. Conditions
    // see the answers of this group only, and a hidden field gets an empty list, with its parts
    // left unvisited.
    return answers.map((answer, id) => {
      const field = byId.get(id)
      const isChecked =
        field && checkCondition({ fieldMetadata: field, fieldGroupValue: answers, allMetadata: fields })
      return isChecked ? this.validateField(field, answer, formValue) : List()
    })
  }

  private validateField(
    metadata: FieldMetadata,
    answer: unknown,
    formValue: Readonly<Record<string, unknown>>,
  ): InvalidMessages {
    const validations = this.getValidations(metadata)
    // Any validation ends the walk here, so the parts of a group or list that has one are not
    // visited.
    if (validations.length > 0) {
      const props = {
        fieldValue: toPlain(answer),
        formValue,
        defaultValue: toPlain(this.fieldDefinitionsStore.getDefault(metadata)),
        metadata,
        hasData: this.hasData(metadata),
      }
      return List(validations.flatMap((validation) => validation(props) ?? []))
    }
    if (isGroupType(metadata.type) && metadata.fields)
      return this.validateFields(metadata.fields, groupOf(answer), formValue)
    if (isArrayType(metadata.type) && metadata.field)
      return this.validateItems(metadata, List.isList(answer) ? answer : List(), formValue)
    return List()
  }

  /**
   * An item that was never answered is not checked; a started one is, with all that is still missing in it. A required
   * field asks for one item at least.
   */
  private validateItems(
    { field: template, is_required }: FieldMetadata,
    items: List<unknown>,
    formValue: Readonly<Record<string, unknown>>,
  ): GroupMessages {
    if (!template) return PersistentMap()
    // Holds for an empty list as well as for one with blank items only.
    const isMissing = is_required && items.every((item) => this.isUnanswered(template, item))
    // The added null gives the message a place at index 0; the answers themselves are not changed.
    const checked = isMissing && items.isEmpty() ? List([null]) : items
    // The keys are item indexes, which FormState shifts when an item is deleted.
    return checked.toMap().map((item, index) => {
      const isWanted = isMissing && index === 0
      if (!isWanted && this.isUnanswered(template, item)) return getInvalidMsgsDefault(template.type)
      // Defaults add the keys that a started item lacks, since validateFields visits only keys
      // that are there: { note: 'late' } gains a name, which can then be reported.
      const whole = isGroupType(template.type)
        ? this.fieldDefinitionsStore.withDefaults(template.fields ?? [], groupOf(item))
        : item
      return this.validateField(isWanted ? asRequired(template) : template, whole, formValue)
    }) as GroupMessages
  }

  /** Some fields write an empty answer as they appear, and a user may take theirs back. */
  private isUnanswered(field: FieldMetadata, answer: unknown): boolean {
    // A field that holds no answer by its definition can not make an item count as started.
    if (answer === null || answer === undefined || !this.fieldDefinitionsStore.hasAnswer(field)) return true
    if (isGroupType(field.type))
      return (field.fields ?? []).every((part) => this.isUnanswered(part, groupOf(answer).get(part.id)))
    if (isArrayType(field.type))
      return (
        List.isList(answer) && answer.every((item) => !field.field || this.isUnanswered(field.field, item))
      )
    if (field.type === 'daterange') return !hasAtLeastOneDaySelected(toPlain(answer) as Weeks)
    // Compares by value, so an answer set back to its default counts as unanswered again.
    return is(answer, this.fieldDefinitionsStore.getDefault(field))
  }
}

/** With something in it that must be answered. */
function asRequired(template: FieldMetadata): FieldMetadata {
  const { type, fields = [] } = template
  if (!isGroupType(type)) return { ...template, is_required: true }
  // One required question is enough to make a blank item fail. Otherwise the first question is
  // made required, in a copy that leaves the shared metadata as it was.
  if (fields.some((field) => field.is_required || field.is_required_if_data)) return template
  return { ...template, fields: fields.map((field, at) => (at === 0 ? asRequired(field) : field)) }
}

const groupOf = (answer: unknown) => (PersistentMap.isMap(answer) ? answer : PersistentMap()) as FormValueMap
