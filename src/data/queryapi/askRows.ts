import type { FetchOptions } from '../clients/ApiClient'
import { personalClient, type QueryResult } from '../clients/GraphQLBatchClient'
import { graphqlString } from './fragment'
import { rowsOf } from './rowsOf'

/** A question for the records of one root field. */
export interface Question<Row = unknown> {
  /** The query's name. */
  operation: string
  /** The root field, and the name under which it answers when that is another. */
  field: string
  alias?: string
  /** The type of each variable. */
  declares?: Readonly<Record<string, string>>
  /** The field's arguments, when they are not the variables themselves. */
  passes?: string
  /** A `Fragment`, or the text of the fields. */
  selects: { readonly name: string; readonly raw: string; readonly row?: Row } | string
}

export function queryText({ operation, field, alias, declares = {}, passes, selects }: Question): string {
  const names = Object.keys(declares)
  const inParentheses = (text: string) => text && `(${text})`
  const declared = inParentheses(names.map((name) => `$${name}: ${declares[name]}`).join(', '))
  const passed = inParentheses(passes ?? names.map((name) => `${name}: $${name}`).join(', '))
  const [selection, fragments] =
    typeof selects === 'string' ? [selects, ''] : [`...${selects.name}`, selects.raw]
  const root = `${alias ? `${alias}: ` : ''}${field}${passed}`
  return graphqlString`query ${operation}${declared} { ${root} { ${selection} } } ${fragments}`
}

/** Nothing of the answer is kept. */
export async function askRows<Row>(
  question: Question<Row>,
  variables: object,
  options: FetchOptions = {},
): Promise<QueryResult<Row[]>> {
  const payload = { query: queryText(question), variables: { ...variables } }
  const answer = await personalClient.query<Record<string, unknown>>(payload, !options.isQuiet, options)
  if (!answer.success) return { ...answer, body: null }
  return { ...answer, body: rowsOf<Row>(answer.body[question.alias ?? question.field], question.selects) }
}
