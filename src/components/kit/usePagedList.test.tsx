/*
 * Runs the paged list against a real Apollo client whose link leaves each request open until the
 * test answers it. This lets a test choose the order of the answers, lose the connection or hold
 * back a page. What the hook shows then comes through the cache, which joins the pages of one
 * search.
 */
import { ApolloClient, ApolloLink, InMemoryCache, Observable } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { getAllowances } from '#/data/dashboard/documents'
import { noteThrough } from '#/offline/nextChance'
import { usePagedList } from './usePagedList'

afterEach(cleanup)

/** Without names the connection is lost. */
type Answer = (names: string[] | null, endCursor?: string) => void

/** A server that answers each search when the test says so. */
function open(search: string) {
  // The open requests by search and cursor. A repeated request replaces the entry of the one
  // before it, which is how a test notices a retry.
  const answers: Record<string, Answer> = {}
  const link = new ApolloLink(
    ({ variables }) =>
      new Observable((observer) => {
        // A first page has no cursor, so its key is the bare search, such as `a`; the page after
        // cursor `c1` is `a/c1`.
        answers[[variables.search, variables.after].filter(Boolean).join('/')] = (names, endCursor) => {
          if (!names) return observer.error(new TypeError('Failed to fetch'))
          const edges = names.map((name, at) => ({
            __typename: 'AllowanceEdge',
            node: { __typename: 'Allowance', id: name, allowanceId: at, name, sortOrder: at },
          }))
          // An answer without a cursor is the last page.
          const pageInfo = { __typename: 'PageInfo', hasNextPage: !!endCursor, endCursor: endCursor ?? null }
          observer.next({ data: { allowances: { __typename: 'AllowanceConnection', edges, pageInfo } } })
          observer.complete()
        }
      }),
  )
  const cache = new InMemoryCache({
    typePolicies: {
      Query: {
        fields: {
          allowances: {
            keyArgs: ['search'],
            // Adds the new edges after the known ones and takes the page info of the newest page,
            // so the next cursor is always the latest. `keyArgs` leaves the cursor out, or each
            // page would be a list of its own.
            merge: (known, page) => ({ ...page, edges: [...(known?.edges ?? []), ...page.edges] }),
          },
        },
      },
    },
  })
  const defaultOptions = { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } } as const
  const client = new ApolloClient({ link, cache, defaultOptions })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  // Rerendering with another text is what typing in a search field does to the hook.
  const { result, rerender } = renderHook(
    (text: string) => usePagedList(getAllowances, { search: text }, (data) => data.allowances),
    { initialProps: search, wrapper },
  )
  const names = () => result.current.nodes.map(({ name }) => name)
  return { answers, list: () => result.current, names, rerender }
}

test('only the answer to the newest text counts, whatever comes last', async () => {
  const { answers, list, names, rerender } = open('m')
  rerender('me')
  await waitFor(() => expect(answers.me).toBeDefined())
  act(() => answers.me(['Meal']))
  await waitFor(() => expect(names()).toEqual(['Meal']))
  act(() => answers.m(['Meal', 'Mobile']))
  // Nothing visible is expected to happen, so there is nothing to wait for but time.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(names()).toEqual(['Meal'])
  expect(list().isLoading).toBe(false)
})

test('a list that had no answer comes as soon as anything gets through', async () => {
  const { answers, list, names } = open('a')
  await waitFor(() => expect(answers.a).toBeDefined())
  // Kept to tell the retry's entry from this one.
  const lost = answers.a
  act(() => lost(null))
  await waitFor(() => expect(list().hasFailed).toBe(true))
  // The argument is still read from the real clock; from then on the clock stands ten seconds
  // later.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 10_000)
  noteThrough()
  await waitFor(() => expect(answers.a).not.toBe(lost))
  act(() => answers.a(['Away']))
  await waitFor(() => expect(names()).toEqual(['Away']))
})

test('the next page is added, and the last one ends the list', async () => {
  const { answers, list, names } = open('a')
  expect(list().isLoading).toBe(true)
  act(() => answers.a(['Away'], 'c1'))
  await waitFor(() => expect(list().hasMore).toBe(true))
  let more: Promise<void> | undefined
  // Not awaited here: it can't finish before the page is answered below. The promise is kept for
  // that.
  act(() => void (more = list().loadMore()))
  await waitFor(() => expect(answers['a/c1']).toBeDefined())
  await act(async () => {
    answers['a/c1'](['Axle'])
    await more
  })
  await waitFor(() => expect(names()).toEqual(['Away', 'Axle']))
  expect(list().hasMore).toBe(false)
})
