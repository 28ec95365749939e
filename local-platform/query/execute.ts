import {
  Kind,
  parse,
  valueFromASTUntyped,
  type DirectiveNode,
  type DocumentNode,
  type FieldNode,
  type FragmentDefinitionNode,
  type SelectionSetNode,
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
  errors?: { message: string; path?: (string | number)[] }[]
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

/** The document itself is wrong: there are no data at all. */
class InvalidDocument extends Error {}

/**
 * Answers an operation from plain records. The documents of this API fit no common schema, so declared types count only
 * for what must be given; a field or fragment that isn't there is refused as any server would.
 */
export function execute(
  { query, variables = {} }: Operation,
  roots: Record<'query' | 'mutation', Fields>,
): Result {
  try {
    const document = parse(query)
    const operation = document.definitions.find((definition) => definition.kind === Kind.OPERATION_DEFINITION)
    if (!operation || operation.operation === 'subscription')
      throw new InvalidDocument('No operation to carry out')
    const given: Arguments = {}
    for (const { variable, type, defaultValue } of operation.variableDefinitions ?? []) {
      const name = variable.name.value
      const value = variables[name] ?? (defaultValue && valueFromASTUntyped(defaultValue))
      if (value == null && type.kind === Kind.NON_NULL_TYPE)
        throw new InvalidDocument(`Variable "$${name}" of a required type was not provided.`)
      given[name] = value
    }
    const selection = new Selection(document, given)
    const data = selection.read(roots[operation.operation], operation.selectionSet, [])
    return selection.errors.length ? { data, errors: selection.errors } : { data }
  } catch (error) {
    // A document that doesn't parse is told like one that asks for the wrong thing.
    if (error instanceof Refusal || error instanceof InvalidDocument || isSyntaxError(error))
      return { errors: [{ message: (error as Error).message }] }
    throw error
  }
}

const isSyntaxError = (error: unknown) => error instanceof Error && error.name === 'GraphQLError'

class Selection {
  readonly errors: NonNullable<Result['errors']> = []
  private readonly fragments: Map<string, FragmentDefinitionNode>

  constructor(
    document: DocumentNode,
    private readonly variables: Arguments,
  ) {
    this.fragments = new Map(
      document.definitions.flatMap((definition) =>
        definition.kind === Kind.FRAGMENT_DEFINITION ? [[definition.name.value, definition]] : [],
      ),
    )
  }

  read(value: unknown, wanted: SelectionSetNode | undefined, path: (string | number)[]): unknown {
    if (value == null) return null
    if (Array.isArray(value)) return value.map((item, i) => this.read(item, wanted, [...path, i]))
    // JSON such as a form's fields is read whole.
    if (!wanted || typeof value !== 'object') return value
    const record = value as Fields
    const result: Fields = {}
    for (const field of this.fieldsOf(wanted)) {
      const key = field.alias?.value ?? field.name.value
      result[key] = this.resolve(record, field, [...path, key])
    }
    return result
  }

  private resolve(record: Fields, field: FieldNode, path: (string | number)[]): unknown {
    const name = field.name.value
    if (name === '__typename') return record[name] ?? ''
    if (!(name in record)) throw new InvalidDocument(`Cannot query field "${name}" at ${path.join('.')}.`)
    const args = this.argumentsOf(field)
    try {
      const found = record[name]
      const value = typeof found === 'function' ? found(args) : found
      return resized(this.read(value, field.selectionSet, path), field, this.variables)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      this.errors.push({ message: error.message, path })
      return error instanceof RefusalWithData ? this.read(error.data, field.selectionSet, path) : null
    }
  }

  private *fieldsOf({ selections }: SelectionSetNode): Generator<FieldNode> {
    for (const selection of selections) {
      if (selection.kind === Kind.FIELD) yield selection
      else if (selection.kind === Kind.INLINE_FRAGMENT) yield* this.fieldsOf(selection.selectionSet)
      else {
        const fragment = this.fragments.get(selection.name.value)
        if (!fragment) throw new InvalidDocument(`Unknown fragment "${selection.name.value}".`)
        yield* this.fieldsOf(fragment.selectionSet)
      }
    }
  }

  private argumentsOf({ arguments: given = [] }: FieldNode | DirectiveNode): Arguments {
    return Object.fromEntries(
      given.map(({ name, value }) => [name.value, valueFromASTUntyped(value, this.variables)]),
    )
  }
}

/** `@resize` gives the address of the same picture in another size. */
function resized(value: unknown, { directives = [] }: FieldNode, variables: Arguments): unknown {
  const resize = directives.find(({ name }) => name.value === 'resize')
  if (!resize || typeof value !== 'string') return value
  const size = (resize.arguments ?? []).map(
    (argument) => `${argument.name.value}=${valueFromASTUntyped(argument.value, variables)}`,
  )
  return `${value}${value.includes('?') ? '&' : '?'}${size.join('&')}`
}
