import { ApolloClient, ApolloLink, gql, InMemoryCache, type TypedDocumentNode } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { of } from 'rxjs'
import { expect, test } from 'vitest'
import { useCachedQuery } from './useCachedQuery'

const query = gql`
  query crew {
    crew
  }
` as TypedDocumentNode<{ crew: string }, Record<string, never>>

test('whoever comes back to the app sees what was done elsewhere', async () => {
  const crews = ['Formwork', 'Steel fixing']
  const client = new ApolloClient({
    cache: new InMemoryCache(),
    link: new ApolloLink(() => of({ data: { crew: crews.shift() } })),
    defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
  })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  const { result } = renderHook(() => useCachedQuery(query, {}).data?.crew, { wrapper })
  await waitFor(() => expect(result.current).toBe('Formwork'))
  window.dispatchEvent(new Event('focus'))
  document.dispatchEvent(new Event('visibilitychange'))
  await waitFor(() => expect(result.current).toBe('Steel fixing'))
  expect(crews).toEqual([])
})

test('an answer is there as soon as the question has ended', async () => {
  const client = new ApolloClient({
    cache: new InMemoryCache(),
    link: new ApolloLink(() => of({ data: { crew: 'Formwork' } })),
    defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
  })
  const shown: unknown[] = []
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  renderHook(
    () => {
      const { data, loading } = useCachedQuery(query, {})
      shown.push(loading ? 'loading' : data?.crew)
    },
    { wrapper },
  )
  await waitFor(() => expect(shown).toContain('Formwork'))
  expect(new Set(shown)).toEqual(new Set(['loading', 'Formwork']))
})
