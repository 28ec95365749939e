/*
 * Checks the documents of the catalogue against the schema and the cache's options, without a
 * server. Each operation is executed on the schema with made-up values, the answer is written to a
 * DashboardCache, and a diff then tells what the cache cannot give back. The tests use two sets of
 * answers: one where each number is 1, so that records of a type meet, and one with rising
 * numbers, so that they stay apart.
 */
import { readFileSync } from 'node:fs'
import type { Cache, DocumentNode, StoreObject } from '@apollo/client'
import * as graphql from 'graphql'
import { expect, test } from 'vitest'
import { dashboardCacheOptions } from '../cache/cacheOptions'
import { DashboardCache } from '../cache/DashboardCache'
import * as fragments from '../generated/fragments'
import * as operations from '../generated/operations'

/**
 * Both texts are joined before they are built, so that one may refer to types of the other. The
 * paths hang on the working directory, which must be the folder that holds api.
 */
const schema = graphql.buildSchema(
  ['dashboard', 'client'].map((name) => readFileSync(`api/${name}.graphql`, 'utf8')).join('\n'),
)
const DAY = '2024-05-01'
/**
 * A leaf type that is not listed here, enumerations apart, takes the next number of the counter.
 */
const values: Record<string, unknown> = {
  Date: DAY,
  DateTime: `${DAY}T07:00:00+10:00`,
  Boolean: true,
  String: 'text',
}

/** A whole value of a type; `count` gives the numbers, and with them the ids. */
function sample(type: graphql.GraphQLType, count: () => number): unknown {
  if (graphql.isNonNullType(type)) return sample(type.ofType, count)
  if (graphql.isListType(type)) {
    // A list of a union or interface gets one item for each possible type, so that every inline
    // fragment is answered; any other list gets a single item.
    const item = graphql.getNullableType(type.ofType)
    if (!graphql.isAbstractType(item)) return [sample(item, count)]
    return schema.getPossibleTypes(item).map(({ name }) => ({ __typename: name }))
  }
  if (graphql.isInputObjectType(type)) {
    // Optional fields are left out, which also ends the descent where an input type refers to
    // itself.
    const needed = Object.values(type.getFields()).filter(graphql.isRequiredInputField)
    return Object.fromEntries(needed.map((field) => [field.name, sample(field.type, count)]))
  }
  if (graphql.isEnumType(type)) return type.getValues()[0]!.value
  if (graphql.isLeafType(type)) return values[type.name] ?? count()
  // The fields of an object are resolved one by one later, so an empty object is enough. An
  // abstract type needs a `__typename`, by which the executor picks the concrete type.
  return graphql.isAbstractType(type) ? { __typename: schema.getPossibleTypes(type)[0]!.name } : {}
}

const isLocal = ({ directives }: graphql.FieldNode) =>
  !!directives?.some(({ name }) => name.value === 'client')

/**
 * Holds what cache.write takes, so that an answer can be spread into it, and the operation's name
 * for the messages.
 */
interface Answer {
  name: string
  query: DocumentNode
  variables: Record<string, unknown>
  dataId: 'ROOT_QUERY' | 'ROOT_MUTATION'
  result: Record<string, unknown>
}

/** What the server might say to a question. */
function answerTo(name: string, query: DocumentNode, count: () => number): Answer {
  // Returning null removes a field and undefined leaves it. Only the executed copy loses its local
  // fields; the answer keeps the full query, by which it is written and read.
  const document = graphql.visit(query, { Field: (field) => (isLocal(field) ? null : undefined) })
  const { operation, variableDefinitions = [] } = graphql.getOperationAST(document)!
  // The counter is fixed at 1 here, whatever the results use, so that an id argument is alike in
  // all answers.
  const variables = Object.fromEntries(
    variableDefinitions.map(({ variable, type }) => [
      variable.name.value,
      sample(graphql.typeFromAST(schema, type as graphql.NamedTypeNode)!, () => 1),
    ]),
  )
  const { data, errors } = graphql.executeSync({
    schema,
    document,
    variableValues: variables,
    // A shift that has a timesheet is not listed.
    fieldResolver: (_source, _arguments, _context, { fieldName, returnType }) =>
      fieldName === 'timesheetGlobalId' ? null : sample(returnType, count),
  })
  // A failed field would otherwise pass as a null in the data.
  if (errors) throw errors[0]
  const dataId = operation === 'query' ? 'ROOT_QUERY' : 'ROOT_MUTATION'
  // The executor builds objects without a prototype; the round trip through JSON makes plain ones
  // of them.
  return { name, query, variables, dataId, result: JSON.parse(JSON.stringify(data)) }
}

const isAnsweredHere = (query: DocumentNode) =>
  graphql
    .getOperationAST(query)!
    .selectionSet.selections.every((field) => isLocal(field as graphql.FieldNode))
const all = Object.entries<DocumentNode>(operations)
const asked = all.filter(([, query]) => !isAnsweredHere(query))
const answers = (count: () => number) => asked.map(([name, query]) => answerTo(name, query, count))

const cacheWith = (...known: Answer[]) => {
  const cache = new DashboardCache(dashboardCacheOptions)
  for (const answer of known) take(cache, answer)
  return cache
}
const take = (cache: DashboardCache, answer: Answer) =>
  cache.write({ ...answer, extensions: { fromServer: 1 } })

/**
 * Lists the paths to the leaves of a tree: { a: { b: 'x' }, c: 'y' } gives a.b and c. An empty
 * object gives none.
 */
const pathsIn = (tree: unknown, path = ''): string[] =>
  tree && typeof tree === 'object'
    ? Object.entries(tree).flatMap(([name, part]) => pathsIn(part, path ? `${path}.${name}` : name))
    : [path]

/** What the cache lacks for a whole answer. */
function missing(cache: DashboardCache, read: Pick<Cache.DiffOptions, 'query' | 'variables' | 'id'>) {
  const diff = cache.diff({ ...read, optimistic: false, returnPartialData: true })
  return diff.missing ? pathsIn(diff.missing.missing) : []
}

/** Each type has one record, so that all answers meet in it. */
const meeting = answers(() => 1)

/** Comes with the number of the asset in the place of its id, and stays apart from the asset itself. */
const apart = 'recommendedAssetsForShift.recommendedAssets.edges.0.node.asset'

test('every record is read with its key', () => {
  const cache = cacheWith()
  const nameless = (value: unknown, path: string): string[] => {
    if (!value || typeof value !== 'object') return []
    const type = schema.getType(String((value as StoreObject).__typename))
    // A value without a `__typename` has no known type and is passed over, though its parts are
    // still searched.
    const hasId = graphql.isObjectType(type) && !!type.getFields().id
    const parts = Object.entries(value).flatMap(([name, part]) => nameless(part, `${path}.${name}`))
    return hasId && !cache.identify(value as StoreObject) ? [path, ...parts] : parts
  }
  expect(meeting.flatMap(({ name, result }) => nameless(result, name))).toEqual([apart])
})

test('no answer takes anything away that another one has brought', () => {
  const losses = new Set<string>()
  // The changes of the reference lists are never kept as they come.
  const kept = meeting.filter(({ result }) => !result.offlineChanges)
  // Going through the answers in both directions lets each of a pair come after the other once.
  for (const order of [kept, kept.toReversed()]) {
    const cache = cacheWith()
    // Holds what each question lacked when last looked at, so that a gap it had from the start is
    // not taken for a loss.
    const lackedBefore = new Map<Answer, string[]>()
    for (const answer of order) {
      take(cache, answer)
      for (const [other, before] of lackedBefore) {
        const lacks = missing(cache, other)
        for (const path of lacks)
          if (!before.includes(path)) losses.add(`${answer.name} takes from ${other.name}: ${path}`)
        // The new state replaces the old one, so that a loss is blamed on the answer that caused
        // it and not on those that follow.
        lackedBefore.set(other, lacks)
      }
      if (answer.dataId === 'ROOT_QUERY') lackedBefore.set(answer, missing(cache, answer))
    }
  }
  expect([...losses]).toEqual([])
})

/** What is read on the device alone: some questions, and any fragment of a record. */
function* readsIn(cache: DashboardCache) {
  for (const [name, query] of all) if (isAnsweredHere(query)) yield { name, query, id: 'ROOT_QUERY' }
  const records = Object.keys(cache.extract())
  for (const [name, { definitions }] of Object.entries<DocumentNode>(fragments)) {
    // The fragment's own definition comes first in its document, as define puts it there, so its
    // type is the one to look for among the records.
    const type = (definitions[0] as graphql.FragmentDefinitionNode).typeCondition.name.value
    const query = graphql.parse(`{ ...${name} }`)
    // The parsed query holds only the spread; the definitions are added so that it can be
    // resolved.
    const whole = { ...query, definitions: [...query.definitions, ...definitions] }
    for (const id of records) if (id.startsWith(`${type}:`)) yield { name, query: whole, id }
  }
}

test('what is read on the device is brought whole by one question', () => {
  let last = 0
  // Keeps for each name the shortest list of gaps that any single answer leaves.
  const least = new Map<string, string[]>()
  for (const answer of answers(() => ++last)) {
    const cache = cacheWith(answer)
    for (const { name, ...read } of readsIn(cache)) {
      // The dates equal those the answers were asked with, because a field with arguments is found
      // again only under the same ones.
      const paths = missing(cache, { ...read, variables: { date: DAY, oneDayBefore: DAY, id: '1' } })
      // A path without a dot is a whole field of the root: if `dailyLog` itself is lacking, this
      // answer says nothing about the question, whereas a lacking `dailyLog.feed` counts as a gap.
      const isNothing = paths.some((path) => !path.includes('.') && read.id === 'ROOT_QUERY')
      const before = least.get(name)
      if (!isNothing && !(before && before.length <= paths.length)) least.set(name, paths)
    }
  }
  expect([...least].filter(([, paths]) => paths.length > 0)).toEqual([])
})
