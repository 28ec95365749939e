/*
 * Checks on the rendered page what card lists and single cards show and where taps lead, and how
 * rows cope with missing data. Navigation is read back from RouteStore, which keeps its path
 * between taps.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { makeClientRow, makePhoneRow, makeTimeRangeRow } from './cardRows'
import { GroupedCardList, type GroupedCardListProps } from './GroupedCardList'
import { HeaderCard } from './HeaderCard'
import { InformationCard } from './InformationCard'

// This observer never calls back, so nothing that waits for it fires during a test.
beforeEach(() => {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(cleanup)

const cards = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ key: `${at}`, rows: [{ text: 'Pour the slab' }] }))
const onLoadMore = async () => undefined

// Each row gives a name, the props and the exact texts of the p elements, in order. With a limit
// of 25, 25 cards may not be all, so the line says 'Showing first 25 items', while 24 are counted
// as found. Once onLoadMore is given, the closing line names no number, even for 3 cards with that
// limit.
test.each<[string, GroupedCardListProps, string[]]>([
  ['as many as asked for', { cards: cards(25), limit: 25 }, ['Showing first 25 items']],
  ['fewer', { cards: cards(24), limit: 25 }, ['24 items found']],
  ['one', { cards: cards(1), limit: 25 }, ['1 item found']],
  ['one in a group', { cards: [{ groupTitle: 'May', cards: cards(1) }], limit: 2 }, ['1 item found']],
  ['no limit', { cards: cards(3) }, []],
  ['the last page', { cards: cards(3), limit: 25, onLoadMore }, ['No more items found']],
  ['a page before the last', { cards: cards(3), onLoadMore, canLoadMore: true }, ['Loading more']],
  ['none', {}, ['No items found']],
  [
    'none, but a hint',
    { helperText: 'Search for a form', limit: 25 },
    ['Search for a form', '0 items found'],
  ],
  [
    'empty days',
    {
      cards: [
        { groupTitle: 'Mon', cards: [] },
        { groupTitle: 'Tue', cards: cards(1) },
      ],
      customCardGroupEmptyMessage: 'allocations.noallocations.day',
    },
    ['No allocations for this day'],
  ],
])('the list says how much there is: %s', (_, props, lines) => {
  const { container } = render(<GroupedCardList {...props} />)
  expect([...container.querySelectorAll('p')].map((line) => line.textContent)).toEqual(lines)
})

// The empty text, the null and the client row without a client drop out, which leaves two rows and
// one line.
test('a card shows the rows that have a text, and a line between two of them', () => {
  const { container } = render(
    <InformationCard
      rows={[{ label: 'Task', text: '' }, null, makeClientRow(null), { text: 'A' }, { text: 'B' }]}
    />,
  )
  expect(screen.getAllByTestId('global-card-information').map((row) => row.textContent)).toEqual(['A', 'B'])
  expect(container.querySelectorAll('hr')).toHaveLength(1)
})

// An empty sub-header still counts as given; a check for truthiness would choose the other layout.
test('a sub-header makes a compact card, even an empty one', () => {
  render(
    <GroupedCardList
      cards={[{ key: '1', title: 'Prestart', subheader: '', rows: [{ secondaryText: 'B' }] }]}
    />,
  )
  expect(screen.queryByTestId('global-card-information')).toBeNull()
  screen.getByText('Prestart')
  screen.getByText('B')
})

test('a tap leads where the card leads now, and one on its parts nowhere else', () => {
  const [onAction, onText] = [vi.fn(), vi.fn()]
  const card = (id: number) => (
    <HeaderCard
      subheader=""
      title="Order"
      rows={[{ text: 'Call', onTextClick: onText }]}
      actions={[
        { label: 'View', onClick: onAction },
        { label: 'Delete', onClick: onAction, isDisabled: true },
      ]}
      onClick={{ location: '/allocation/:id', params: { id } }}
    />
  )
  // The target changes from 1 to 2 before any tap, so a handler kept from the first render would
  // lead to the wrong path.
  const { rerender } = render(card(1))
  rerender(card(2))
  const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  tap('View')
  tap('Delete')
  tap('Call')
  // View and Call ran once each; the disabled Delete added nothing to onAction.
  expect([onAction.mock.calls.length, onText.mock.calls.length]).toEqual([1, 1])
  expect(RouteStore.getCurrentPath()).not.toContain('/allocation')
  fireEvent.click(screen.getByText('Order'))
  expect(RouteStore.getCurrentPath()).toBe('/allocation/2')
  // Goes back first, or the next check would pass on the path left by the tap before.
  RouteStore.pop()
  // The forward button is named by the whole body, title and row together.
  tap('Order Call')
  expect(RouteStore.getCurrentPath()).toBe('/allocation/2')
})

test('rows are made of records with holes', () => {
  const client = { name: 'Harbour Civil' }
  expect(makeClientRow({ client, project: { name: 'Bridge' } })).toMatchObject({
    label: 'ClientAndProject',
    text: 'Harbour Civil / Bridge',
  })
  expect(makeClientRow({ client, project: null })).toMatchObject({ label: 'Client', text: 'Harbour Civil' })
  const missing = undefined as unknown as { start: string }
  // Throws when called, since it reads from undefined; the row makers have to catch that.
  const get = () => missing.start
  expect(makeTimeRangeRow(get, get, 'ShiftDuration')).toBeNull()
  expect(makePhoneRow(get, 'Mobile', 'phoneMobile').text).toBe('')
})
