import type {
  ApolloCache,
  Cache,
  DefaultContext,
  DocumentNode,
  OperationVariables,
  TypedDocumentNode,
} from '@apollo/client'
import { useApolloClient } from '@apollo/client/react'
import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { onReturn } from '#/device/lifecycle'
import { useOffline } from '#/foundation/hooks'
import { askAtNextChance } from '#/offline/nextChance'
import { Refused } from '#/offline/queue/outcome'
import { knownPart } from './cache/known'
import { toOutcome } from './graphErrors'

export interface CachedQuery<Data> {
  /** What the device knows; follows every change of the cache. */
  data: Data | undefined
  /** The server is being asked for the first time. */
  loading: boolean
  /** The server has answered the newest question: what is shown is what it has. */
  isFresh: boolean
  /** Asks again; what is shown stays meanwhile. Without a connection nothing is asked. */
  refetch: () => Promise<unknown>
}

/** What the cache answers, for as long as somebody watches; undefined while that is unknown. */
function watchAnswer<Data>(cache: ApolloCache, query: DocumentNode, variables: OperationVariables) {
  const question = { query: cache.transformDocument(query), variables, optimistic: true }
  const toKnown = ({ result, missing }: Cache.DiffResult<Data>) =>
    knownPart<Data>(result, missing?.missing, 'question')
  let last = toKnown(cache.diff<Data>({ ...question, returnPartialData: true }))
  return {
    current: () => last,
    subscribe: (notify: () => void) =>
      cache.watch<Data>({
        ...question,
        returnPartialData: true,
        immediate: true,
        callback(diff) {
          last = toKnown(diff)
          notify()
        },
      }),
  }
}

/** What follows from the device's own answer: draws anew only when that changes. Nobody is asked. */
export function useKnown<Data, Variables extends OperationVariables, Result>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
  derive: (answer: Data | undefined) => Result,
): Result {
  const { cache } = useApolloClient()
  const name = JSON.stringify(variables)
  const watched = useMemo(() => watchAnswer<Data>(cache, query, JSON.parse(name)), [cache, query, name])
  return useSyncExternalStore(watched.subscribe, () => derive(watched.current()))
}

/** The device's own answer; nobody is asked. */
export const useKnownAnswer = <Data, Variables extends OperationVariables>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Data | undefined => useKnown(query, variables, (answer) => answer)

/**
 * The device's own answer at once, and the server's as soon as it comes. A question that fails takes nothing away: a
 * query that watches cache and server in one forgets what it showed when the server is silent. Who comes back to the app
 * may have done something by another device: then it asks again. What is shown can be less than what is asked for: the
 * whole answer is on the device then.
 */
export function useCachedQuery<Answer, Variables extends OperationVariables, Data = Answer>(
  query: TypedDocumentNode<Answer, Variables>,
  variables: Variables,
  shown = query as DocumentNode as TypedDocumentNode<Data, Variables>,
): CachedQuery<Data> {
  const { offline } = useOffline()
  const client = useApolloClient()
  const name = JSON.stringify(variables)
  const data = useKnownAnswer(shown, variables)

  const question = offline ? null : name
  const [answered, setAnswered] = useState<{ question: string; isFresh: boolean } | null>(null)
  const ask = useCallback(
    async (context?: DefaultContext) => {
      if (offline) return
      const asked = JSON.parse(name) as OperationVariables
      const question = { query: query as DocumentNode, variables: asked, context }
      try {
        await client.query({ ...question, fetchPolicy: 'network-only' })
      } catch (error) {
        throw toOutcome(error)
      }
    },
    [client, query, name, offline],
  )
  // Something was saved, or somebody wants to know: an answer that is on its way is too old.
  const refetch = useCallback(() => ask({ queryDeduplication: false }), [ask])

  useEffect(() => {
    if (!question) return
    let isCurrent = true
    let stopAsking = () => undefined as void
    const tell = (isFresh: boolean) => isCurrent && setAnswered({ question, isFresh })
    const update = async () => {
      stopAsking()
      try {
        await ask()
        tell(true)
      } catch (error) {
        console.error('[gt]: Unable to bring a question up to date:', error)
        tell(false)
        if (isCurrent && !(error instanceof Refused))
          stopAsking = askAtNextChance(() => ask().then(() => tell(true)))
      }
    }
    void update()
    const stop = onReturn(() => void update())
    return () => {
      isCurrent = false
      stop()
      stopAsking()
    }
  }, [ask, question])

  const isAnswered = answered?.question === question
  return { data, loading: !!question && !isAnswered, isFresh: isAnswered && answered.isFresh, refetch }
}
