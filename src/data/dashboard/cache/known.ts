import type { MissingFieldError } from '@apollo/client'

type Missing = MissingFieldError['missing']

const isPlace = (key: string) => /^\d+$/.test(key)

/** Whether a field is missing that is no more than so many names away; the places in a list don't count. */
const isMissingWithin = (names: number, missing: Missing): boolean =>
  typeof missing === 'string' ||
  (names > 0 &&
    Object.entries(missing).some(([key, part]) => isMissingWithin(isPlace(key) ? names : names - 1, part)))

function withNulls(value: unknown, missing: Missing): unknown {
  if (typeof missing === 'string') return null
  const whole = (Array.isArray(value) ? [...value] : { ...Object(value) }) as Record<string, unknown>
  for (const [key, part] of Object.entries(missing)) whole[key] = withNulls(whole[key], part)
  return whole
}

/**
 * What the device knows of an answer. A record deep inside may lack a field: another question has just brought it, and
 * asked for less. It reads as null then, and nothing else is lost by it. The answer is unknown only if the records that
 * were asked for lack something themselves: those of a fragment are one name away, those of a question two.
 */
export const knownPart = <Answer>(
  answer: unknown,
  missing: Missing | undefined,
  of: 'question' | 'fragment',
): Answer | undefined => {
  if (!missing) return answer as Answer
  if (isMissingWithin(of === 'question' ? 2 : 1, missing)) return undefined
  return withNulls(answer, missing) as Answer
}
