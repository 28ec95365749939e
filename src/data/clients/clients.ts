import { RestClient } from './RestClient'

/** Commands: form results, timesheets, allocations. */
export const getCommandClient = () => new RestClient('command', true)

/** Sign-in: no service token yet. */
export const getAuthClient = (region?: string) => new RestClient('auth', false, region)
