import type { TypedDocumentNode } from '@apollo/client'
import { type DefinitionNode, type DocumentNode, parse } from 'graphql'

const defined = new WeakSet<object>()

/** Asks for every `__typename` as it stands. */
export const isDefined = (document: DocumentNode): boolean => defined.has(document)

/**
 * A document of one definition and all fragments that it spreads, each once. The text is read when the document is
 * first used, so that a start pays only for what it shows.
 */
export function define<Data, Variables extends Record<string, unknown> = Record<string, never>>(
  text: string,
  ...fragments: TypedDocumentNode<unknown, never>[]
): TypedDocumentNode<Data, Variables> {
  const document: TypedDocumentNode<Data, Variables> = {
    kind: 'Document' as TypedDocumentNode['kind'],
    get definitions(): readonly DefinitionNode[] {
      const own = parse(text, { noLocation: true }).definitions
      const value = [...new Set([...own, ...fragments.flatMap((fragment) => fragment.definitions)])]
      Object.defineProperty(this, 'definitions', { value, enumerable: true, writable: true })
      return value
    },
  }
  defined.add(document)
  return document
}
