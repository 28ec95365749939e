import { readFileSync } from 'node:fs'
import {
  buildSchema,
  GraphQLError,
  isInterfaceType,
  isListType,
  isObjectType,
  isScalarType,
  isUnionType,
  type GraphQLField,
  type GraphQLFieldResolver,
  type GraphQLSchema,
} from 'graphql'
import { DateTime } from 'luxon'
import { globalId } from './ids'
import type { Context, Fields, TypeSet } from './context'
import { dayTypes } from './types/days'
import { diaryTypes } from './types/diaries'
import { leaveTypes } from './types/leave'
import { listTypes } from './types/lists'
import { orderTypes } from './types/orders'
import { peopleTypes } from './types/people'
import { shiftTypes } from './types/shifts'
import { timesheetTypes } from './types/timesheets'

const SETS: TypeSet[] = [
  peopleTypes,
  listTypes,
  orderTypes,
  shiftTypes,
  dayTypes,
  timesheetTypes,
  diaryTypes,
  leaveTypes,
]

/** Who asks for a new password has no token yet: that is answered before the schema is asked. */
const answeredBefore = ['requestPasswordReset']

/** The agreed schema with the answers of all sets. An answer without its question stops the start, and so does the reverse. */
export function makeSchema(): GraphQLSchema {
  const schema = buildSchema(readFileSync(new URL('../../api/dashboard.graphql', import.meta.url), 'utf8'))
  const date = schema.getType('Date')
  if (isScalarType(date)) date.parseValue = readDate
  const answer = (typeName: string, fields: Fields<never> = {}) => {
    const type = schema.getType(typeName)
    if (!isObjectType(type)) throw new Error(`The schema has no type ${typeName}`)
    for (const [name, resolver] of Object.entries(fields)) {
      const field = type.getFields()[name]
      if (!field) throw new Error(`The schema has no field ${typeName}.${name}`)
      field.resolve = (source, args, context: Context) => resolver(source as never, args as never, context)
    }
  }
  for (const { queries, mutations, types = {}, kinds = {} } of SETS) {
    answer('Query', queries)
    answer('Mutation', mutations && inOnePiece(mutations))
    for (const [name, fields] of Object.entries(types)) answer(name, fields)
    for (const [name, kind] of Object.entries(kinds)) {
      const type = schema.getType(name)
      if (!isUnionType(type) && !isInterfaceType(type)) throw new Error(`${name} is one type`)
      type.resolveType = (record: unknown, context: Context) => kind(record as never, context)
    }
  }
  for (const type of [schema.getQueryType()!, schema.getMutationType()!])
    for (const [name, { resolve }] of Object.entries(type.getFields()))
      if (!resolve && !answeredBefore.includes(name))
        throw new Error(`No set of local-platform/dashboard/schema.ts answers ${type.name}.${name}`)
  for (const type of Object.values(schema.getTypeMap()))
    if (isObjectType(type)) for (const field of Object.values(type.getFields())) letBePlain(field)
  return schema
}

/** What may be null is, where there is nothing to list. */
function letBePlain(field: GraphQLField<unknown, Context>) {
  if (!isListType(field.type)) return
  const { resolve = readRecord } = field
  field.resolve = (source, args, context, info) => {
    const list = resolve(source, args, context, info) as unknown[] | null
    return context.isPlain && !list?.length ? null : list
  }
}

function readDate(value: unknown): string {
  if (typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) && DateTime.fromISO(value).isValid)
    return value
  throw new GraphQLError(`"${value}" is not a date`)
}

/** A change that is refused halfway leaves nothing behind. */
const inOnePiece = (mutations: Fields<unknown>): Fields<unknown> =>
  Object.fromEntries(
    Object.entries(mutations).map(([name, change]) => [
      name,
      (source, args, context) => context.work.together(() => change(source, args, context)),
    ]),
  )

/**
 * What a record says itself. Its `id` goes out as a global id, and as it is under names such as `orderId` of an `Order`
 * and `siteDiaryDbId` of a `SiteDiary`. What takes work to find out is a function.
 */
export const readRecord: GraphQLFieldResolver<unknown, Context> = (source, _args, _context, info) => {
  const record = source as Record<string, unknown>
  const type = info.parentType.name
  const { fieldName } = info
  if (fieldName === 'id' && typeof record.id === 'number') return globalId(type, record.id)
  const own = type[0].toLowerCase() + type.slice(1)
  if (!(fieldName in record) && (fieldName === `${own}Id` || fieldName === `${own}DbId`)) return record.id
  const value = record[fieldName]
  return typeof value === 'function' ? value() : value
}
