import { settings } from '#/util/settings'

/** Where a tenant is hosted. Before a tenant is known `AppStore` holds "none"; everything but "us" is served as "aus". */
export type Region = 'aus' | 'us'

type Service = 'login' | 'query' | 'command' | 'dashboard'

type Environment = 'production' | 'staging' | 'development' | 'local'

export interface EnvironmentConfig {
  environment: string
  environment_full: Environment
  getLoginEndpoint(region: string): string
  getQueryEndpoint(region: string): string
  getCommandEndpoint(region: string): string
  getDashboardEndpoint(region: string): string
}

const upper = <Text extends string>(text: Text) => text.toUpperCase() as Uppercase<Text>

/**
 * An address is a setting of the build, e.g. VITE_STAGING_LOGIN_US. Without one the page's own origin serves it,
 * as the local platform does.
 */
function address(environment: Environment, service: Service, region: string): string {
  const hosted: Region = region === 'us' ? 'us' : 'aus'
  const set = settings[upper(`VITE_${environment}_${service}_${hosted}`)]
  return (set || `${location.origin}/services/${hosted}/${service}`).replace(/\/+$/, '')
}

function hostedPerRegion(environment: string, environment_full: Environment): EnvironmentConfig {
  return {
    environment,
    environment_full,
    getLoginEndpoint: (region) => address(environment_full, 'login', region),
    getQueryEndpoint: (region) => `${address(environment_full, 'query', region)}/v5`,
    getCommandEndpoint: (region) => `${address(environment_full, 'command', region)}/v1`,
    getDashboardEndpoint: (region) => address(environment_full, 'dashboard', region),
  }
}

const environments: EnvironmentConfig[] = [
  hostedPerRegion('prd', 'production'),
  hostedPerRegion('stg', 'staging'),
  {
    environment: 'dev',
    environment_full: 'development',
    getLoginEndpoint: () => address('development', 'login', 'aus'),
    getQueryEndpoint: () => `${address('development', 'query', 'aus')}/v5`,
    getCommandEndpoint: () => `${address('development', 'command', 'aus')}/v1`,
    getDashboardEndpoint: () => address('staging', 'dashboard', 'aus'),
  },
  {
    environment: 'local',
    environment_full: 'local',
    getLoginEndpoint: (region) => address('local', 'login', region),
    getQueryEndpoint: (region) => address('local', 'query', region),
    getCommandEndpoint: (region) => address('local', 'command', region),
    getDashboardEndpoint: (region) => address('local', 'dashboard', region),
  },
]

/** A name that no environment has gives production. */
export function findEnvironment(name: string | undefined): EnvironmentConfig {
  return environments.find((each) => each.environment_full === name) ?? environments[0]
}

export const environmentConfig = findEnvironment(settings.VITE_ENVIRONMENT)

/**
 * Whether the servers carry out a write once, however often it arrives under one `Idempotency-Key`. A browser refuses
 * every write with a header that a server on another host does not name.
 */
export const takesWriteKeys =
  settings[upper(`VITE_${environmentConfig.environment_full}_IDEMPOTENCY_KEY`)] === 'yes'

const queryEndpoint = (key: string) => (region: string) =>
  `${environmentConfig.getQueryEndpoint(region)}/${key}`

export const apiEndpoints = {
  standard: queryEndpoint('standard'),
  personal: queryEndpoint('personal'),
  mutation: queryEndpoint('mutation'),
  auth: environmentConfig.getLoginEndpoint,
  command: environmentConfig.getCommandEndpoint,
  dashboard: environmentConfig.getDashboardEndpoint,
}
export type EndpointKey = keyof typeof apiEndpoints

export function dashboardGraphqlUri(region: string): string {
  return `${environmentConfig.getDashboardEndpoint(region)}/graphql`
}
