import { nextMillisId } from './ids'

const PREFIX = 'localOnly'

/** The id of a record that only this device knows. */
export type LocalOnlyId = `${typeof PREFIX}-${number}`

export function makeLocalOnlyId(number?: unknown): LocalOnlyId {
  return `${PREFIX}-${typeof number === 'number' ? number : nextMillisId()}`
}

export const isLocalOnlyId = (id: unknown): id is LocalOnlyId => String(id).split('-')[0] === PREFIX

export const localOnlyIdNumber = (id: string): number => Number(id.split('-')[1])

/** A number for a record that has none from the server yet. */
export const randomLocalNumber = (): number => Math.floor(nextMillisId() * Math.random())
