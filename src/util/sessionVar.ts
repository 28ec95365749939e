import { makeVar, type ReactiveVar } from '@apollo/client'
import { onSessionEnd } from './sessionEnd'

/**
 * Something of the user's in memory, which is forgotten when their session ends. Read it with `value()`, set it with
 * `value(next)`; a component follows it with `useReactiveVar`. What is made anew for each session is given as a function.
 */
export function sessionVar<Value>(initial: Value | (() => Value)): ReactiveVar<Value> {
  const make = () => (typeof initial === 'function' ? (initial as () => Value)() : initial)
  const value = makeVar(make())
  onSessionEnd(() => void value(make()))
  return value
}
