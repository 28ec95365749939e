/*
 * Pins down what goes to the server after an edit: the changed fields, plus those that mean
 * nothing without each other. The first table edits one form value at a time against the same
 * stored timesheet. Further tests cover the offset when the date moves, and edits made while the
 * office has changed the record too. In the last of these the worker is asked through
 * `DialogStore`, and the test gives the answer.
 */
import { Settings } from 'luxon'
import { expect, test } from 'vitest'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { DialogStore } from '#/state/stores/DialogStore'
import { toPayload, valuesOf, type TimesheetValues } from '../form/timesheetValues'
import { getTimesheetUpdate, takeUpTimesheet } from './timesheetUpdate'

const named = (id: number) => ({ id, name: `Name ${id}` })
const photo = 'https://storage.example.com/paper.png?signed=1'
/**
 * The times carry +11:00, which is the 660 minutes expected as `utcOffset` below.
 */
const stored = {
  id: 70,
  user: { id: 11, full_name: 'Mia Torres' },
  order: null,
  submitted_date: '2024-05-06',
  client: named(301),
  project: named(501),
  task: named(251),
  location: 'North gate',
  comments: 'Rain',
  break_time: '30',
  assets: [named(201), named(202)],
  allowances: [named(1), named(2)],
  timesheet_activities: [
    {
      id: 5,
      activity: { ...named(101), rule: 1 },
      start_time: '2024-05-06T08:00:00+11:00',
      end_time: '2024-05-06T12:00:00+11:00',
    },
  ],
  docket: { id: 7, number: 'D-1', image: photo, comments: null },
  digital_dockets: [{ id: 9 }],
} as unknown as LegacyTimesheet

/**
 * The entry as the form holds it, with clock times only. Cases that send the hours unchanged
 * expect this very row.
 */
const [row] = valuesOf(stored).activities
const { image } = valuesOf(stored).photo

// A new break or date takes the activities along, and a new date the break too, while an edited
// activity goes without the break. Allowances in another order count as unchanged.
test.each<[what: string, change: Partial<TimesheetValues>, sent: object]>([
  ['nothing', {}, {}],
  ['the comments', { comments: '' }, { comments: '' }],
  ['the order of the allowances', { allowances: [2, 1] }, {}],
  ['an allowance', { allowances: [1, 3] }, { allowances: [{ id: 1 }, { id: 3 }] }],
  ['the asset', { assets: [{ id: 203 }] }, { assets: [{ id: 203 }] }],
  [
    'an end',
    { activities: [{ ...row!, end_time: '13:00' }] },
    { activities: [{ ...row, end_time: '13:00' }], utcOffset: 660 },
  ],
  // The server would lay them over times that the form has not shown.
  ['the break', { breakTime: '45' }, { break_time: 45, activities: [row], utcOffset: 660 }],
  [
    'the date',
    { date: '2024-05-07' },
    { submitted_date: '2024-05-07', activities: [row], break_time: 30, utcOffset: 660 },
  ],
  ['the project', { project: null }, { project: null }],
  ['the photo, taken away', { photo: { number: '', image: null } }, { docket: { image: null } }],
  [
    'the photo, by another',
    { photo: { number: 'D-1', image: { ...image!, s3Path: 'new.png' } } },
    { docket: { number: 'D-1', s3Path: 'new.png' } },
  ],
  ['the digital docket, taken away', { docket: null }, { digital_docket: null }],
  ['the signature', { signature: 'data:,x', signatureName: 'Mia' }, { signature: { name: 'Mia' } }],
])('an edit of %s sends that and nothing else', (_, change, sent) => {
  const { id, user, ...rest } = getTimesheetUpdate(toPayload({ ...valuesOf(stored), ...change }), stored)
  expect({ id, user }).toEqual({ id: 70, user: { id: 11 } })
  expect(rest).toMatchObject(sent)
  // `toMatchObject` would let additional fields pass, so the keys are compared too. Their order
  // counts: `break_time` comes first after an edit of the break, but after the activities when the
  // date was edited.
  expect(Object.keys(rest)).toEqual(Object.keys(sent))
})

// Sydney left daylight saving time on 7 April 2024, so 5 April is at 660 minutes and 8 April at
// 600. Brisbane is at 600 all year, so the 660 expected there can't be the device's own offset: it
// is that of the stored times.
test.each([
  ['Australia/Sydney', '2024-04-05', 660],
  ['Australia/Sydney', '2024-04-08', 600],
  ['Australia/Brisbane', '2024-04-08', 660],
])('from a device in %s, a move to %s goes out with %s minutes', (zone, date, utcOffset) => {
  Settings.defaultZone = zone
  const timesheet = { ...stored, submitted_date: '2024-04-04' }
  const sent = getTimesheetUpdate(toPayload({ ...valuesOf(timesheet), date }), timesheet)
  // Luxon's default zone is global, so it is put back before the expectation, which would skip
  // this line if it failed.
  Settings.defaultZone = 'system'
  expect(sent.utcOffset).toBe(utcOffset)
})

test('what the office has changed since, and the new address of a photo, are left alone', async () => {
  const first = valuesOf(stored)
  // The same picture under an address that differs only in its query. It must not count as a
  // change, or the update would carry a `docket`.
  const docket = { ...stored.docket!, image: photo.replace('signed=1', 'signed=2') }
  const now = { ...stored, location: 'South gate', docket }
  // Only the office has touched the location and only the worker the comments, so nobody needs to
  // be asked and the promise resolves by itself.
  const changed = await takeUpTimesheet(toPayload({ ...first, comments: 'Dry' }), first, now)
  expect(getTimesheetUpdate(changed, now)).toEqual({
    id: 70,
    user: { id: 11 },
    comments: 'Dry',
  })
})

test.each([
  ['mine', '13:00'],
  ['theirs', undefined],
])('the worker decides on hours that the office has corrected as well: %s', async (whose, end_time) => {
  const first = valuesOf(stored)
  const [entry] = stored.timesheet_activities
  const end = '2024-05-06T11:30:00+11:00'
  // Both sides have moved the end away from 12:00, the office to 11:30 and the worker to 13:00, so
  // the hours are in conflict.
  const now = { ...stored, location: 'South gate', timesheet_activities: [{ ...entry!, end_time: end }] }
  const own = toPayload({ ...first, activities: [{ ...row!, end_time: '13:00' }], comments: 'Dry' })
  // Left pending until the dialog is answered. The next line reads the dialog without waiting, so
  // the question has to be opened before the call first gives way.
  const changed = takeUpTimesheet(own, first, now)
  expect(DialogStore.settings?.rawBody).toContain('8:00 AM - 11:30 AM')
  const shown = DialogStore.shown!
  if (whose === 'theirs') void DialogStore.confirm(shown)
  else DialogStore.cancel(shown)
  // The comments were the worker's alone and go out whatever the answer. With "theirs" `end_time`
  // is undefined, so no hours are expected; with "mine" the activities go with their offset.
  expect(getTimesheetUpdate(await changed, now)).toEqual({
    id: 70,
    user: { id: 11 },
    comments: 'Dry',
    ...(end_time && { activities: [{ ...row, end_time }], utcOffset: 660 }),
  })
})
