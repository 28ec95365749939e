/*
 * Checks AllocationCardList through what it renders: the grouping by day, the choice of rows and
 * the buttons. One helper builds allocations, another renders the list and reads the page back as
 * nested arrays: per day the heading, then for each card the texts of its rows. The first two
 * tests compare these arrays, so the order of days, cards and rows counts as much as the texts.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { AllocationCardList, type AllocationCardListProps } from './AllocationCardList'

afterEach(cleanup)

/**
 * The day must be a single digit, as it follows a fixed 0 in the dates. Fields in rest replace
 * whole top-level fields and are not merged into nested ones.
 */
const allocation = (id: number, day: number, rest: object = {}) =>
  ({
    id,
    date: `2024-05-0${day}T00:00:00`,
    start_time: `2024-05-0${day}T07:00:00`,
    end_time: `2024-05-0${day}T15:30:00`,
    user: { full_name: 'Jo Sand', contact_number: '61400000123', email: 'jo@example.com' },
    order: { id: 9, client: { name: 'Harbour Civil' }, project: null, location: null },
    order_task: { task: { name: 'Pour' }, description: null },
    my_assets: [{ asset: { name: 'Crane' } }, { asset: { name: 'Pump' } }],
    ...rest,
  }) as unknown as LegacyAllocation

/**
 * At least one day has to be rendered, since getAllByTestId throws when it finds nothing.
 */
const show = (props: AllocationCardListProps<LegacyAllocation>) => {
  render(<AllocationCardList {...props} />)
  return screen
    .getAllByTestId('global-grouped-card-list')
    .map((day) => [
      day.querySelector('h2')!.textContent,
      ...[...day.querySelectorAll('[data-testid="global-list-card"]')].map((card) =>
        [...card.querySelectorAll('[data-testid="global-card-information"]')].map((row) => row.textContent),
      ),
    ])
}

/**
 * textContent joins label and value without a space between them.
 */
const time = 'Shift duration7:00 AM - 3:30 PM'

// Allocation 3 stands after 1 in the input but has a check-in time, so its card leads May 7. The
// null entry leaves no trace.
test('each day has its cards once, and whoever is at work comes first', () => {
  const order_task = { task: { name: 'At work' } }
  const allocations = [
    allocation(1, 7),
    allocation(2, 8),
    null,
    allocation(3, 7, { check_in_time: '2024-05-07T07:00:00+10:00', order_task }),
  ]
  expect(show({ allocations, show: {} })).toEqual([
    ['Tuesday, May 7, 2024', ['TaskAt work ', time], ['TaskPour ', time]],
    ['Wednesday, May 8, 2024', ['TaskPour ', time]],
  ])
})

// The second case replaces the default show as a whole: the order and asset rows go, while
// contactDetails alone still brings the user row.
test.each<[Partial<AllocationCardListProps<LegacyAllocation>>, string[]]>([
  [{}, ['JSNameJo Sand', 'Order# 9', 'ClientHarbour Civil', 'TaskPour ', 'AssetsCrane, Pump', time]],
  [
    { show: { contactDetails: true } },
    ['JSNameJo Sand', 'Mobile+61400000123', 'Emailjo@example.com', 'TaskPour ', time],
  ],
])('a card has the rows that %j asks for', (props, rows) => {
  expect(show({ allocations: [allocation(1, 7)], ...props })[0]![1]).toEqual(rows)
})

test('buttons stand on the cards of allocations that have a task', () => {
  const allocations = [allocation(1, 7), allocation(2, 7, { order_task: { task: null } })]
  show({ allocations, allocationActions: ({ id }) => <button>Confirm {id}</button> })
  expect(screen.getAllByText(/Confirm/).map((button) => button.textContent)).toEqual(['Confirm 1'])
})
