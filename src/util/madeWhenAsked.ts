type Made<Rows, Entry> = { readonly [Name in keyof Rows]: Entry }

/** A table whose entries are made of their rows when somebody first asks for them: a start needs few of them. */
export function madeWhenAsked<Rows extends object, Entry>(
  rows: Rows,
  make: (row: Rows[keyof Rows], name: keyof Rows) => Entry,
): Made<Rows, Entry> {
  const table = {}
  for (const name of Object.keys(rows) as (keyof Rows)[])
    Object.defineProperty(table, name, {
      enumerable: true,
      configurable: true,
      get() {
        const value = make(rows[name], name)
        Object.defineProperty(table, name, { enumerable: true, value })
        return value
      },
    })
  return table as Made<Rows, Entry>
}
