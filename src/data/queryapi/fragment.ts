/** The text of a document: literal parts with the values between them, as they are. */
export function graphqlString(parts: TemplateStringsArray, ...values: unknown[]): string {
  return parts.reduce((text, part, place) => text + String(values[place - 1]) + part)
}

/** A field without fields of its own. Only its type counts. */
export class Leaf<Value> {
  declare readonly value: Value
}

interface OrNull<Kind> {
  readonly orNull: Kind
}

/**
 * The fields of a record by their text in a document: `label: name` gives the server's `name` as `label`, a directive
 * follows the name. `[kind]` is a list.
 */
export interface Fields {
  readonly [field: string]: unknown
}

type KeyOf<Field> = Field extends `${infer Plain} @${string}`
  ? KeyOf<Plain>
  : Field extends `${infer Alias}: ${string}`
    ? Alias
    : Field

type ValueOf<Kind> =
  Kind extends Leaf<infer Value>
    ? Value
    : Kind extends OrNull<infer Inner>
      ? ValueOf<Inner> | null
      : Kind extends Fragment<infer Row>
        ? Row
        : Kind extends readonly [infer Item]
          ? ValueOf<Item>[]
          : RecordOf<Kind>

/** The record that a server gives for these fields. */
export type RecordOf<Shape> = { [Field in keyof Shape as KeyOf<Field>]: ValueOf<Shape[Field]> }

export const text = new Leaf<string>()
export const number = new Leaf<number>()
export const flag = new Leaf<boolean>()
/** Whole JSON, such as the fields of a form. */
export const json = <Value>() => new Leaf<Value>()

/** The server may have nothing there. */
export const orNull = <const Kind>(kind: Kind) => kind as unknown as OrNull<Kind>

/** The records that a fragment reads. */
export type RowOf<Source> = Source extends Fragment<infer Row> ? Row : never

/** A record's shape: the text by which documents ask for it, and the type of what comes back. */
export class Fragment<Row> {
  declare readonly row: Row
  private texts: ReadonlyMap<string, string> | undefined

  constructor(
    readonly name: string,
    private readonly on: string,
    readonly shape: Fields,
  ) {}

  /** Its own text and those of the fragments inside it, by name. */
  get definitions(): ReadonlyMap<string, string> {
    return (this.texts ??= this.write())
  }

  get raw(): string {
    return [...this.definitions.values()].join('\n')
  }

  toString(): string {
    return this.raw
  }

  private write(): ReadonlyMap<string, string> {
    const inside = new Map<string, string>()
    const select = (fields: Fields): string =>
      Object.entries(fields)
        .map(([field, kind]) => field + selection(kind))
        .join(' ')
    const selection = (kind: unknown): string => {
      const [one] = [kind].flat()
      if (one instanceof Leaf) return ''
      if (!(one instanceof Fragment)) return ` { ${select(one as Fields)} }`
      for (const [name, its] of one.definitions) inside.set(name, its)
      return ` { ...${one.name} }`
    }
    const own = `fragment ${this.name} on ${this.on} { ${select(this.shape)} }`
    return new Map([[this.name, own], ...inside])
  }
}

export const fragment = <const Shape extends Fields>(
  name: string,
  on: string,
  shape: Shape,
): Fragment<RecordOf<Shape>> => new Fragment(name, on, shape)
