import { useCallback, useEffect, useRef, useState } from 'react'

interface Run<Row> {
  isLoading: boolean
  data: Row[]
}

export interface LazyFetch<Args, Row> extends Run<Row> {
  /** Those of the latest run. */
  args: Args | undefined
}

/** Runs a fetcher when it is asked to and keeps the answers apart by their arguments. */
export function useLazyFetch<Args extends object, Row>(
  fetcher: (args: Args) => Promise<Row[] | null>,
): [run: (args: Args) => Promise<void>, state: LazyFetch<Args, Row>] {
  const [args, setArgs] = useState<Args>()
  const [runs, setRuns] = useState<Record<string, Run<Row>>>({})

  const latest = useRef(fetcher)
  useEffect(() => {
    latest.current = fetcher
  })
  const run = useCallback(async (wanted: Args) => {
    const note = (its: Run<Row>) => setRuns((others) => ({ ...others, [JSON.stringify(wanted)]: its }))
    setArgs(wanted)
    note({ isLoading: true, data: [] })
    note({ isLoading: false, data: (await latest.current(wanted)) ?? [] })
  }, [])
  const current = (args && runs[JSON.stringify(args)]) ?? { isLoading: true, data: [] }
  return [run, { ...current, args }]
}
