import { useCallback, useEffect, useRef, useState } from 'react'
import { forgetState, keepState, keptState } from './keptStates'

/**
 * A screen's state that the user finds again when they come back to it, and that starts afresh after the screen was left
 * by the way back. `key` names the screen and its record; `isFound`: whether it is that one, and not the same screen opened anew.
 */
export function useKeptState<State extends object>(
  key: string,
  initial: State,
  isFound = true,
): [state: State, change: (changes: Partial<State>) => void] {
  const [state, setState] = useState<State>(() => ({ ...initial, ...(isFound && keptState(key)) }))
  const newest = useRef(state)
  useEffect(() => {
    newest.current = state
  })
  useEffect(() => {
    // Taken: the same screen may be opened anew before this one has gone.
    forgetState(key)
    return () => keepState(key, newest.current)
  }, [key])
  const change = useCallback((changes: Partial<State>) => setState((held) => ({ ...held, ...changes })), [])
  return [state, change]
}
