import { expect, test } from 'vitest'
import { noteSentFile } from '#/util/fileAt'
import { isSame, layOver } from './edits'

const file = 'https://files.example/notes/1%20a.png'

test.each<[string, boolean, unknown, unknown]>([
  ['a file’s address that was signed anew', true, { url: `${file}?sig=1` }, { url: `${file}?sig=2` }],
  ['a picture that was sent from here', true, { url: `${file}?sig=1` }, { url: 'notes/1 a.png' }],
  ['another picture', false, { url: `${file}?sig=1` }, { url: 'notes/2.png' }],
  ['a link that somebody has typed', false, 'https://maps.example/?q=gate+1', 'https://maps.example/?q=100%'],
  ['words after a link', false, 'https://a.example/?sig=1 Gate 1', 'https://a.example/?sig=1 Gate 2'],
])('%s', (_, areSame, one, other) => {
  noteSentFile('notes/1 a.png')
  expect(isSame(one, other)).toBe(areSame)
})

test('all that has gone out of a form without an answer is nobody else’s, and can be changed back', () => {
  const edit = { before: { phone: '1' }, own: { phone: '1' }, sent: [{ phone: '2' }, { phone: '3' }] }
  expect(layOver({ ...edit, newest: { phone: '2' } })).toEqual({ fields: { phone: '1' }, contested: [] })
  expect(layOver({ ...edit, own: { phone: '4' }, newest: { phone: '9' } }).contested).toEqual(['phone'])
})
