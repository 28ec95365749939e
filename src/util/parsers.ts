import { tryOrDefault } from './tryOrDefault'

/** Gives what is usable of a value that anybody may have written, else undefined. None of them throws. */
export type Parser<Value> = (given: unknown) => Value | undefined
export type Parsed<Parse> = Parse extends Parser<infer Value> ? Value : never

export const anything: Parser<unknown> = (given) => given
export const text: Parser<string> = (given) => (typeof given === 'string' ? given : undefined)
export const number: Parser<number> = (given) => (Number.isFinite(given) ? Number(given) : undefined)
export const flag: Parser<boolean> = (given) => (typeof given === 'boolean' ? given : undefined)
export const id: Parser<string | number> = (given) => text(given) ?? number(given)
/** An id that is handled as a text, and was a number once. */
export const idText: Parser<string> = (given) => text(given) ?? number(given)?.toString()

export const oneOf =
  <const Choice>(...choices: Choice[]): Parser<Choice> =>
  (given) =>
    choices.find((choice) => choice === given)

/** For what may be missing. */
export const orElse =
  <Value>(parse: Parser<Value>, otherwise: () => Value): Parser<Value> =>
  (given) =>
    parse(given) ?? otherwise()

/** The value itself, or its JSON text. */
export const json =
  <Value>(parse: Parser<Value>): Parser<Value> =>
  (given) =>
    parse(typeof given === 'string' ? tryOrDefault<unknown>(() => JSON.parse(given)) : given)

/** They can stay as they are. */
const areUsable = (values: readonly unknown[], parse: Parser<unknown>) =>
  values.every((value) => value !== undefined && parse(value) === value)

function parseEntry<Value>(value: unknown, parse: Parser<Value>): [Value] | [] {
  const parsed = parse(value)
  if (parsed !== undefined) return [parsed]
  console.error('[gt]: Left out what can’t be used:', value)
  return []
}

/** Without the entries that can't be used. */
export const list =
  <Entry>(parse: Parser<Entry>): Parser<Entry[]> =>
  (given) => {
    if (!Array.isArray(given)) return undefined
    return areUsable(given, parse) ? given : given.flatMap((entry) => parseEntry(entry, parse))
  }

const isObject = (given: unknown): given is Record<string, unknown> =>
  typeof given === 'object' && given !== null && !Array.isArray(given)

/** Values by any name, without those that can't be used. */
export const table =
  <Value>(parse: Parser<Value>): Parser<Record<string, Value>> =>
  (given) => {
    if (!isObject(given)) return undefined
    if (areUsable(Object.values(given), parse)) return given as Record<string, Value>
    return Object.fromEntries(
      Object.entries(given).flatMap(([name, entry]) =>
        parseEntry(entry, parse).map((value) => [name, value] as const),
      ),
    )
  }

/** Nothing for a list or a table in which there is nothing. */
export const filled =
  <Value extends object>(parse: Parser<Value>): Parser<Value> =>
  (given) => {
    const value = parse(given)
    return value && Object.keys(value).length > 0 ? value : undefined
  }

/** Nothing unless all of it can be used. */
export const whole =
  <Value>(parse: Parser<Value>): Parser<Value> =>
  (given) => {
    const value = parse(given)
    return value === given ? value : undefined
  }

export const pair =
  <First, Second>(first: Parser<First>, second: Parser<Second>): Parser<[First, Second]> =>
  (given) => {
    if (!Array.isArray(given)) return undefined
    const parsed = [first(given[0]), second(given[1])]
    return parsed.includes(undefined) ? undefined : (parsed as [First, Second])
  }

/** An object, usable only when these fields of it are. */
export function record<Type extends object>(fields: {
  [Name in keyof Type]?: Parser<Type[Name]>
}): Parser<Type> {
  const parsers = Object.entries<Parser<unknown> | undefined>(fields)
  return (given) => {
    if (!isObject(given)) return undefined
    let usable = given
    for (const [name, parse] of parsers) {
      const value = parse?.(given[name])
      if (value === undefined) return undefined
      if (value !== given[name]) usable = { ...usable, [name]: value }
    }
    return usable as Type
  }
}
