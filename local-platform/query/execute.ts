import {
  executeSync,
  GraphQLError,
  getDirectiveValues,
  isListType,
  parse,
  responsePathAsArray,
  validate,
  type DocumentNode,
  type GraphQLFieldResolver,
  type GraphQLSchema,
} from 'graphql'
import { Refusal } from '../http'

export type Arguments = Record<string, unknown>

/** A record as documents read it. A function stands for a field that is made when it is asked for. */
export interface Fields {
  [name: string]: unknown
}

export interface Operation {
  query: string
  variables?: Arguments
}

export interface Result {
  data?: unknown
  errors?: { message: string; path?: readonly (string | number)[] }[]
}

/** A refusal that still has something to tell in the field's place. */
export class RefusalWithData extends Refusal {
  constructor(
    status: number,
    message: string,
    readonly data: Fields,
  ) {
    super(status, message)
  }
}

type Errors = NonNullable<Result['errors']>

interface Context {
  told: Errors
  /** Null stands for an empty list, and a text for a number. */
  isPlain: boolean
}

/** Answers an operation from plain records. A document that the schema doesn't allow is refused before anything is done. */
export function execute(
  { query, variables }: Operation,
  { schema, root, isPlain = false }: { schema: GraphQLSchema; root: Fields; isPlain?: boolean },
): Result {
  const tell = (errors: readonly GraphQLError[]) => ({ errors: errors.map(({ message }) => ({ message })) })
  let document: DocumentNode
  try {
    document = parse(query)
  } catch (error) {
    return tell([error as GraphQLError])
  }
  const faults = validate(schema, document)
  if (faults.length) return tell(faults)

  const told: Errors = []
  const { data, errors = [] } = executeSync({
    schema,
    document,
    rootValue: root,
    variableValues: variables,
    contextValue: { told, isPlain },
    fieldResolver,
  })
  for (const { message, path, originalError } of errors) {
    const isTold = !originalError || originalError instanceof Refusal || originalError instanceof GraphQLError
    if (!isTold) throw originalError
    told.push({ message, path })
  }
  return { data, ...(told.length && { errors: told }) }
}

const fieldResolver: GraphQLFieldResolver<Fields, Context> = (record, args, { told, isPlain }, info) => {
  const { fieldName, path, schema, fieldNodes, variableValues } = info
  if (!(fieldName in record)) throw new Error(`${info.parentType.name} lacks its field "${fieldName}"`)
  try {
    const found = record[fieldName]
    const value = typeof found === 'function' ? found(args) : found
    if (isPlain && Array.isArray(value) && !value.length && isListType(info.returnType)) return null
    if (isPlain && typeof value === 'number') return String(value)
    const size = getDirectiveValues(schema.getDirective('resize')!, fieldNodes[0]!, variableValues)
    return size && typeof value === 'string' ? resized(value, size) : value
  } catch (error) {
    if (!(error instanceof RefusalWithData)) throw error
    told.push({ message: error.message, path: responsePathAsArray(path) })
    return error.data
  }
}

/** The address of the same picture in another size. */
const resized = (address: string, size: Arguments) =>
  `${address}${address.includes('?') ? '&' : '?'}${Object.entries(size)
    .map(([name, value]) => `${name}=${value}`)
    .join('&')}`
