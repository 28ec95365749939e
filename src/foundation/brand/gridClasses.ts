interface GridTheme {
  columns: number
  breakpoints: { keys: readonly string[]; up(key: string | number): string }
}

type Rules = Record<string, { flexBasis: string | number; flexGrow?: number; maxWidth: string }>

/**
 * For hosts of the forms engine; the app's screens have style sheets of their own. Cells of a row: "grid-md" shares the free
 * room, "grid-md-5" takes 5 columns from that width up.
 */
export function gridClasses({ columns, breakpoints }: GridTheme): Record<string, Rules | Rules[string]> {
  const group = (key: string): Rules => ({
    [`grid-${key}`]: { flexBasis: 0, flexGrow: 1, maxWidth: '100%' },
    ...Object.fromEntries(
      Array.from({ length: columns }, (_, at) => {
        const width = `${Number((((at + 1) / columns) * 100).toFixed(4))}%`
        return [`grid-${key}-${at + 1}`, { flexBasis: width, maxWidth: width }]
      }),
    ),
  })
  const [first, ...wider] = breakpoints.keys
  return {
    ...group(first),
    ...Object.fromEntries(wider.map((key) => [breakpoints.up(key), group(key)])),
  }
}
