import type { TypedDocumentNode } from '@apollo/client'
import { useFragment } from '@apollo/client/react'
import { useMemo } from 'react'
import { knownPart } from './cache/known'
import { cacheId } from './cacheId'

/** A record as the device has it; follows every change. Nothing while it is unknown. */
export function useKnownRecord<Data>(
  type: string,
  key: string,
  fragment: TypedDocumentNode<Data, Record<string, never>>,
  fragmentName: string,
): Data | undefined {
  const { data, missing } = useFragment({ fragment, fragmentName, from: cacheId(type, key) })
  return useMemo(() => knownPart<Data>(data, missing, 'fragment'), [data, missing])
}
