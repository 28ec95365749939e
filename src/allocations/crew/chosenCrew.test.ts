import { expect, it } from 'vitest'
import { readChosen, writeChosen } from './chosenCrew'

const crew = [7, 8, 9]

it.each([
  { address: 'all', chosen: [7, 8, 9], becomes: 'all' },
  { address: '7,8,9', chosen: [7, 8, 9], becomes: 'all' },
  { address: '9,7,x,12', chosen: [7, 9], becomes: '7,9' },
  { address: undefined, chosen: [], becomes: undefined },
])('“$address” names $chosen', ({ address, chosen, becomes }) => {
  expect(readChosen(address, crew)).toEqual(chosen)
  expect(writeChosen(chosen, crew)).toBe(becomes)
})

it('names nobody of a crew that has not come yet', () => {
  expect([readChosen('all', []), writeChosen([], [])]).toEqual([[], undefined])
})
