/*
 * Feeds toDays messages out of order and compares each day's label and ids with the expected list.
 * It covers sorting, grouping by day, the label for today, and the leaving out of messages not
 * meant for mobile.
 */
import { DateTime } from 'luxon'
import { expect, it } from 'vitest'
import type { OrderJournalFragment } from '#/data/dashboard/documents'
import { toDays } from './conversation'

const noon = DateTime.local(2026, 8, 5, 12)
/**
 * Hours from local noon: 5 is 17:00 the same day, 13 is 01:00 on the next.
 */
const at = (hours: number) => noon.plus({ hours }).toSeconds()
const received = (id: string, addedAt: number, displayInMobile = true) =>
  ({ id, addedAt, displayInMobile }) as OrderJournalFragment
const failed = (id: string, addedAt: number) => ({
  id,
  addedAt,
  comment: '',
  actionedBy: 'Mia Torres',
  isRetrying: false,
})

it('orders messages by day and time, those that failed among those that were sent', () => {
  const days = toDays(
    [
      received('today', DateTime.now().toSeconds()),
      received('later', at(5)),
      received('next day', at(13)),
      received('for the office', at(1), false),
      received('first', at(0)),
    ],
    [failed('not sent', at(2))],
  )
  expect(days.map(({ label, messages }) => [label, ...messages.map(({ id }) => id)])).toEqual([
    ['Wed, 5 Aug', 'first', 'not sent', 'later'],
    ['Thu, 6 Aug', 'next day'],
    ['Today', 'today'],
  ])
})
