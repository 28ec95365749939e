import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { clearSessionData } from '#/util/sessionEnd'
import { SearchableListPage } from './SearchableListPage'

type Params = { query: string; page: number }
const asked: string[] = []
let answers: Record<string, (count: number | null) => void>
const onSearchFinish = vi.fn()

/** Answers each page when the test says so. */
async function action(params: Params) {
  const name = `${params.query}/${params.page}`
  asked.push(name)
  const count = await new Promise<number | null>((resolve) => (answers[name] = resolve))
  if (count === null) return null
  const rows = Array.from({ length: count }, (_, at) => ({ id: `${name}/${at}`, first_name: name }))
  PagedStore.contacts.setData(rows as never, params)
  return rows
}

beforeEach(() => {
  vi.useFakeTimers()
  answers = {}
  asked.length = 0
  onSearchFinish.mockClear()
  clearSessionData()
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (entries: object[]) => void) {
        reachEnd = () => tell([{ isIntersecting: true }])
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

let reachEnd = () => {}
const answer = (name: string, count: number | null) => act(async () => answers[name]!(count))
const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
const cards = () => screen.queryAllByTestId('global-card-information').map((card) => card.textContent)

const open = (search?: string) =>
  render(
    <SearchableListPage
      title="contact.title"
      store="contacts"
      icon="contact"
      searchRoute="/myitems/contacts/:search?"
      match={{ params: search ? { search } : {} }}
      action={action}
      onSearchFinish={onSearchFinish}
      layoutGenerator={({ first_name }) => ({ rows: [{ text: first_name }] })}
    />,
  )

test('a search begins when the typing has settled, is kept in the address, and no older answer stands in its list', async () => {
  RouteStore.push('/myitems/contacts/:search?', { search: 'smith' })
  open('smith')
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'smith')
  await answer('smith/0', 26)
  expect(cards()).toHaveLength(25)
  act(reachEnd)

  type('a/')
  await wait(900)
  type('a/b')
  await wait(1000)
  expect(asked).toEqual(['smith/0', 'smith/1', 'a/b/0'])
  expect(RouteStore.getCurrentPath()).toBe('/myitems/contacts/a%2Fb')
  await answer('a/b/0', 2)
  await answer('smith/1', 5)
  expect(cards()).toEqual(['a/b/0', 'a/b/0'])
  screen.getByText('2 items found')
  expect(onSearchFinish).toHaveBeenCalledOnce()
})

test('pages are added until the last one, and one that is lost is asked for again', async () => {
  open()
  await answer('/0', 26)
  act(reachEnd)
  await answer('/1', null)
  expect(cards()).toHaveLength(25)
  expect(screen.queryByText(/items found/)).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Load more' }))
  await answer('/1', 5)
  expect(cards()).toHaveLength(30)
  screen.getByText('No more items found')
})

test('a list that can’t be had is not called empty', async () => {
  open()
  await answer('/0', null)
  expect(screen.queryByText('No items found')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Retry' }))
  await answer('/0', 0)
  screen.getByText('No items found')
})

test('who comes back finds as many cards as they left, also where the list can’t be read again', async () => {
  const { unmount } = open()
  await answer('/0', 26)
  act(() => reachEnd())
  await answer('/1', 3)
  RouteStore.push('/menu')
  unmount()
  RouteStore.pop()
  open()
  expect(cards()).toHaveLength(28)
  await answer('/0', 26)
  expect(cards()).toHaveLength(28)
  await answer('/1', null)
  expect(cards()).toHaveLength(28)
})
