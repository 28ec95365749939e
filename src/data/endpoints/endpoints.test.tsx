import { afterEach, expect, test, vi } from 'vitest'
import { apiEndpoints, dashboardGraphqlUri, environmentConfig, findEnvironment } from './endpoints'

afterEach(() => vi.unstubAllEnvs())

const all = ['login', 'query', 'command', 'dashboard'] as const

function addresses(environment: string, region: string) {
  const { getLoginEndpoint, getQueryEndpoint, getCommandEndpoint, getDashboardEndpoint } =
    findEnvironment(environment)
  return [getLoginEndpoint, getQueryEndpoint, getCommandEndpoint, getDashboardEndpoint].map((get) =>
    get(region),
  )
}

test('each environment serves a region from its own addresses', () => {
  for (const environment of ['PRODUCTION', 'STAGING', 'DEVELOPMENT'])
    for (const service of all)
      for (const region of ['AUS', 'US'])
        vi.stubEnv(
          `VITE_${environment}_${service.toUpperCase()}_${region}`,
          `https://${service}.${region}.${environment}/`.toLowerCase(),
        )

  for (const region of ['aus', '', 'none', 'eu'])
    expect(addresses('production', region)[0]).toBe('https://login.aus.production')
  expect(addresses('no such name', 'us')).toEqual([
    'https://login.us.production',
    'https://query.us.production/v5',
    'https://command.us.production/v1',
    'https://dashboard.us.production',
  ])
  expect(addresses('development', 'us')).toEqual([
    'https://login.aus.development',
    'https://query.aus.development/v5',
    'https://command.aus.development/v1',
    'https://dashboard.aus.staging',
  ])
})

test('the project as it lies here talks to the local platform, each region to its own services', () => {
  expect(environmentConfig.environment).toBe('local')
  expect(apiEndpoints.standard('us')).toBe(`${location.origin}/services/us/query/standard`)
  expect(apiEndpoints.command('none')).toBe(`${location.origin}/services/aus/command`)
  expect(dashboardGraphqlUri('us')).toBe(`${location.origin}/services/us/dashboard/graphql`)
})
