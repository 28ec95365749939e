import { ApolloClient, ApolloLink } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'
import { dashboardCacheOptions } from '#/data/dashboard/cache/cacheOptions'
import { DashboardCache } from '#/data/dashboard/cache/DashboardCache'
import { writeRawRecord } from '#/data/dashboard/cache/rawRecord'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { AppStore } from '#/state/stores/AppStore'
import { createLooseTimesheet } from './creation/creation'
import { useInProgressTimesheet } from './useInProgressTimesheet'

test('a timesheet opens, though a diary has brought a task for it with less than the day asks for', () => {
  const cache = new DashboardCache(dashboardCacheOptions)
  const client = new ApolloClient({
    cache,
    link: ApolloLink.empty(),
    defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
  })
  AppStore.graphClient = client
  const id = createLooseTimesheet('2024-05-01')
  const role = { __typename: 'WorkerRole', id: 'r', workerRoleId: 99, name: 'Rigger' }
  writeRawRecord(cache, 'WorkerRole:99', role)
  writeCacheFields(`Timesheet:${id}`, { workerRole: { __ref: 'WorkerRole:99' } })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  const { result } = renderHook(() => useInProgressTimesheet(id).data, { wrapper })
  expect(result.current?.workerRole).toMatchObject({ name: 'Rigger' })
})
