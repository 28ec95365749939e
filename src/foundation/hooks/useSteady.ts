import { useLayoutEffect, useMemo, useRef } from 'react'

type Callback = ((...given: never[]) => unknown) | undefined

/** The same function from one render to the next, which calls the newest one. */
export function useSteady<Given extends Callback>(given: Given): Given {
  const newest = useRef<Callback>(given)
  useLayoutEffect(() => {
    newest.current = given
  })
  const isGiven = !!given
  return useMemo(
    () => (isGiven ? (...args: never[]) => newest.current?.(...args) : undefined),
    [isGiven],
  ) as Given
}
