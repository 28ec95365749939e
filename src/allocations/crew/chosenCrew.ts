/** In the address: everyone, however many they are. */
const EVERYONE = 'all'

/** The ids that an address names, of those that there are. */
export function readChosen(text: string | undefined, crew: readonly number[]): number[] {
  if (text === EVERYONE) return [...crew]
  const named = new Set((text ?? '').split(',').map((id) => Number.parseInt(id, 10)))
  return crew.filter((id) => named.has(id))
}

/** The address of a choice. Without anyone there is nothing to name. */
export const writeChosen = (chosen: readonly number[], crew: readonly number[]): string | undefined =>
  chosen.length > 0 && chosen.length === crew.length ? EVERYONE : chosen.join() || undefined
