import type { Parser } from './parsers'
import { tryOrDefault } from './tryOrDefault'

/** A text that can be read as a token. */
export const tokenText: Parser<string> = (given) =>
  typeof given === 'string' && tryOrDefault(() => readJwtPayload(given)) ? given : undefined

/** The claims of a token (its middle part); throws when the text is no token. Nothing is verified here. */
export function readJwtPayload<Claims extends object = Record<string, unknown>>(token: string): Claims {
  const part = token.split('.')[1] ?? ''
  const bytes = Uint8Array.from(atob(part.replaceAll('-', '+').replaceAll('_', '/')), (char) =>
    char.charCodeAt(0),
  )
  const claims: unknown = JSON.parse(new TextDecoder().decode(bytes))
  if (typeof claims !== 'object' || claims === null) throw new Error('The token holds no claims')
  return claims as Claims
}
