/*
 * Feeds rowsOf answers with loose types and gaps, and checks which values it mends and which it
 * leaves alone.
 */
import { expect, test } from 'vitest'
import { flag, fragment, json, number, orNull, text } from './fragment'
import { rowsOf } from './rowsOf'

const person = fragment('person', 'User', { id: number, 'name: full_name': text })
const shift = fragment('shift', 'Shift', {
  id: number,
  'label: job_number': orNull(text),
  'crew: team @top(count: 5)': [person],
  site: orNull({ tags: [{ id: number }], is_open: flag }),
  answers: json<object>(),
})

test('gives each record the fields that its type promises, whatever the server makes of them', () => {
  // The '5' must survive as text, since answers is a json leaf.
  const answers = { count: '5' }
  const answered = [
    {
      id: '12',
      label: 4101,
      crew: [{ id: '7', name: 'Mia' }, null],
      site: { tags: null, is_open: 1 },
      answers,
    },
    null,
    { id: 13, label: null, crew: null, site: null },
  ]
  // A null list becomes empty, but a null record such as site stays null.
  expect(rowsOf(answered, shift)).toEqual([
    { id: 12, label: '4101', crew: [{ id: 7, name: 'Mia' }], site: { tags: [], is_open: 1 }, answers },
    { id: 13, label: null, crew: [], site: null },
  ])
  // Without a fragment there is no shape to follow, so only the ids are turned into numbers.
  expect([rowsOf(null, shift), rowsOf(undefined), rowsOf([null, { id: '1' }])]).toEqual([[], [], [{ id: 1 }]])
})
