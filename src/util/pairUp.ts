/** For each item the first of the others that fits; none of these is taken twice. */
export function pairUp<Item, Other>(
  items: readonly Item[],
  others: readonly Other[],
  fits: (item: Item, other: Other) => boolean,
): (Other | undefined)[] {
  const left = [...others]
  return items.map((item) => {
    const place = left.findIndex((other) => fits(item, other))
    return place < 0 ? undefined : left.splice(place, 1)[0]
  })
}
