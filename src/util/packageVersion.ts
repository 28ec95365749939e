import { version } from '../../package.json'

export function getPackageVersion(): string {
  return version
}
