import { useEffect, useEffectEvent } from 'react'
import { askAtNextChance } from '#/offline/nextChance'
import { NoAnswer } from '#/offline/queue/outcome'
import { onTabChange } from '#/offline/tabInUse'
import { quietly } from './quietly'

/** While something is missing from a screen, it is read again at each chance. `read` gives null when it still can't be had. */
export function useAtNextChance(isMissing: boolean, read: () => Promise<unknown>): void {
  const readNow = useEffectEvent(() => quietly(read))
  useEffect(() => {
    if (!isMissing) return
    return askAtNextChance(async () => {
      if ((await readNow()) === null) throw new NoAnswer('It can’t be had yet')
    })
  }, [isMissing])
}

/** What is on screen is read again when the worker comes from another tab, where they may have changed it. */
export function useAfterOtherTab(read: () => Promise<unknown>): void {
  const readNow = useEffectEvent(() => void quietly(read))
  useEffect(() => onTabChange(() => readNow()), [])
}
