import type { Describe, Edit } from '#/state/edits'
import { inThisSession } from '#/state/session'
import { layOverNewest } from './overNewest'
import { type NotRead, tryReading } from '../reading/reading'
import { type Answer, isOpen } from './sendOnce'

interface EditedRecord<Record extends object, Fields extends object, Result> {
  /** As its form has found it: the same object for each try. */
  found: Record
  own: Fields
  toFields(record: Record): Fields
  isSame?: Edit<Fields>['isSame']
  describe(newest: Record): Describe<Fields>
  /** Nothing, when there is none: the server says itself that it is gone. */
  read(): Promise<Record | null | undefined>
  send(fields: Fields, newest: Fields): Promise<Result>
}

/** What has gone out of a form without an answer, by what the form has found. */
const unanswered = new WeakMap<object, object[]>()

/** Saves what somebody has changed in a record over what others have made of it since its form was opened. */
export async function saveEdit<Record extends object, Fields extends object, Result extends Answer>(
  edit: EditedRecord<Record, Fields, Result>,
): Promise<Result | NotRead> {
  const { found, own, toFields, isSame, describe, read, send } = edit
  const here = inThisSession()
  const sent = (unanswered.get(found) ?? []) as Fields[]
  const laid = await here(
    layOverNewest({
      before: toFields(found),
      own,
      sent,
      isSame,
      read: () => tryReading(read()),
      toFields: (record) => toFields(record ?? found),
      describe: (record) => describe(record ?? found),
    }),
  )
  if (!laid.success) return laid
  const { fields, newest } = laid.data
  const result = await here(send(fields, newest))
  if (isOpen(result)) unanswered.set(found, [...sent, fields])
  return result
}
