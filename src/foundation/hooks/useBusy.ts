import { useCallback, useState } from 'react'

/** Whether some work is under way, and what tells of it. Work that fails is over, too: nobody waits for it for ever. */
export function useBusy(): [isBusy: boolean, whileBusy: <Result>(work: Promise<Result>) => Promise<Result>] {
  const [running, setRunning] = useState(0)
  const whileBusy = useCallback(async <Result>(work: Promise<Result>): Promise<Result> => {
    setRunning((others) => others + 1)
    try {
      return await work
    } finally {
      setRunning((others) => others - 1)
    }
  }, [])
  return [running > 0, whileBusy]
}
