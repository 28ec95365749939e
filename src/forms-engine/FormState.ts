import { is, isImmutable, List, Map as PersistentMap } from 'immutable'
import type { FieldPath } from './FieldDefinition'
import type { FieldId, FieldMetadata } from './FieldMetadata'
import type { FormChange, FormValueMap, InvalidMessages } from './FormValueMap'
import { emptyNarrowedFields, findNarrowedFields, type NarrowedField } from './narrowedFields'
import { WatchedTree, withPart } from './WatchedTree'

type Report = (value: FormValueMap, change?: FormChange) => void

/** Follows an answer whose field may have left the page. */
interface Place {
  moveTo: (path: FieldPath) => void
  /** Nothing when its item was deleted. */
  find: () => FieldPath | undefined
}

/** The answers and messages of one form. Its host hears of the settled first value once, then of each change. */
export class FormState {
  readonly answers: WatchedTree<FormValueMap>
  readonly messages = new WatchedTree(PersistentMap<FieldId, InvalidMessages>())
  private narrowedFields: readonly NarrowedField[] = []
  private hasSettled = false
  /** The items that were deleted, in that order. */
  private readonly deleted: { path: FieldPath; index: number }[] = []

  constructor(
    value: FormValueMap,
    private readonly report: Report,
  ) {
    this.answers = new WatchedTree(value)
  }

  setFields(fields: readonly FieldMetadata[]): void {
    this.narrowedFields = findNarrowedFields(fields)
  }

  /**
   * For the effect that follows the last field's mount. Fields that work out an answer as they mount have written it by
   * the next task, and so have the fields that came with such an answer.
   */
  settle = (): (() => void) => {
    const nextTask = setTimeout(this.reportFirstValue)
    return () => clearTimeout(nextTask)
  }

  /** Also called before the user's first touch, so that no typing passes for the value that the form came with. */
  reportFirstValue = (): void => {
    if (this.hasSettled) return
    this.hasSettled = true
    this.report(this.answers.value)
  }

  /** The later items of a repeating field move up, with what is wrong in them. */
  removeItem(path: FieldPath, index: number): void {
    this.deleted.push({ path, index })
    const messages = this.messages.read(path) as InvalidMessages | undefined
    if (messages) this.messages.write(path, withoutItem(messages, index))
    const items = this.answers.read(path)
    if (List.isList(items)) this.setFieldValue(path, items.delete(index))
  }

  placeOf(path: FieldPath): Place {
    let [at, since] = [path, this.deleted.length]
    return {
      moveTo: (next) => {
        at = next
        since = this.deleted.length
      },
      find: () =>
        this.deleted
          .slice(since)
          .reduce<FieldPath | undefined>(
            (now, { path: list, index }) => now && without(now, list, index),
            at,
          ),
    }
  }

  setFieldValue = (path: FieldPath, given: unknown): void => {
    // An emptied item is one that was never answered.
    const answer = given === '' && List.isList(this.answers.read(path.slice(0, -1))) ? null : given
    // A field that comes back into view works out its answer again: the same one is no change.
    if (is(this.answers.read(path), answer)) return
    const before = this.answers.value
    const written = withPart(before, path, answer) as FormValueMap
    this.answers.replace(emptyNarrowedFields(this.narrowedFields, before, written))
    // Those of a group are a map and stay until the next validation.
    const messages = this.messages.read(path)
    if (List.isList(messages) && messages.size > 0) this.messages.write(path, List())
    if (this.hasSettled) this.report(this.answers.value, describeChange(path, answer))
  }
}

/** Where a place is after an item of a list has gone. */
function without(place: FieldPath, list: FieldPath, index: number): FieldPath | undefined {
  const itsIndex = Number(place[list.length])
  if (place.length <= list.length || !list.every((id, depth) => id === place[depth]) || itsIndex < index)
    return place
  return itsIndex === index ? undefined : place.with(list.length, itsIndex - 1)
}

function withoutItem(messages: InvalidMessages | undefined, index: number): InvalidMessages | undefined {
  if (!PersistentMap.isMap(messages)) return messages
  return messages.delete(index).mapKeys((at) => (Number(at) > index ? Number(at) - 1 : at)) as InvalidMessages
}

function describeChange(path: FieldPath, answer: unknown): FormChange {
  const texts = path.map(String)
  return { id: texts.at(-1) ?? '', value: isImmutable(answer) ? answer.toJS() : answer, path: texts }
}
