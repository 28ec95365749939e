import { Refusal } from '../http'

export const globalId = (type: string, id: number | string): string =>
  Buffer.from(`${type}:${id}`).toString('base64')

/** One person is a worker to some queries and a user to others. */
const PERSON = ['Worker', 'WorkerV2', 'User']

/** The database id of an argument that holds it as it is or as a global id; one of another type is refused. */
export function databaseId(value: string | number, type: string): number {
  const text = String(value).trim()
  if (/^\d+$/.test(text)) return Number(text)
  const [, given, id] = /^(\w+):(\d+)$/.exec(Buffer.from(text, 'base64').toString()) ?? []
  const isRight = given === type || (PERSON.includes(type) && PERSON.includes(given))
  if (!isRight) throw new Refusal(400, `"${text}" does not name a ${type}`)
  return Number(id)
}

export const databaseIds = (values: (string | number)[] | null | undefined, type: string): number[] =>
  (values ?? []).map((value) => databaseId(value, type))

export const optionalId = (value: string | number | null | undefined, type: string): number | null =>
  value == null || value === '' ? null : databaseId(value, type)
