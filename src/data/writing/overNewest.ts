import { type Describe, type Edit, layOver, takeUpNewest } from '#/state/edits'
import { inThisSession } from '#/state/session'
import type { Reading } from '../reading/reading'

interface OverNewest<Record, Fields extends object, Newest extends Fields | null | undefined> extends Omit<
  Edit<Fields>,
  'newest'
> {
  read(): Promise<Reading<Record>>
  /** Nothing, when what is edited is gone. */
  toFields(record: Record): Newest
  describe(record: Record): Describe<Fields>
}

interface Laid<Record, Fields, Newest> {
  record: Record
  newest: Newest
  /** What its user wants of it. */
  fields: Fields
}

/**
 * What somebody has changed, over what others have made of the record by now. Whoever is asked whose changes count takes
 * their time, in which others go on: the record is read again after each question.
 */
export async function layOverNewest<Record, Fields extends object, Newest extends Fields | null | undefined>({
  before,
  own,
  sent,
  isSame,
  read,
  toFields,
  describe,
}: OverNewest<Record, Fields, Newest>): Promise<Reading<Laid<Record, Fields, Newest>>> {
  const here = inThisSession()
  const reading = await here(read())
  if (!reading.success) return reading
  const record = reading.data
  const newest = toFields(record)
  if (!newest) return { success: true, data: { record, newest, fields: own } }
  const edit = { before, own, newest, sent, isSame }
  const { fields, contested } = layOver<Fields>(edit)
  if (contested.length === 0) return { success: true, data: { record, newest, fields } }
  const decided = await here(takeUpNewest<Fields>(edit, describe(record)))
  return layOverNewest({ before: newest, own: decided, sent, isSame, read, toFields, describe })
}
