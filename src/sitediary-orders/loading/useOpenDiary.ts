import { useCallback, useEffect, useState } from 'react'
import { useAtNextChance } from '#/data/reading/useAtNextChance'
import { onBackground } from '#/device/lifecycle'
import { keepChanges, saveSiteDiaryDraft } from './drafts'
import { loadSiteDiary } from './loadSiteDiary'
import { followClashes, followDraft } from './newest'

/** Opens the diary of a page, and keeps what is changed in it whenever its user may leave. Tells whether it could not be read. */
export function useOpenDiary(siteDiaryId: string): boolean {
  const [hasFailed, setFailed] = useState(false)
  const open = useCallback(
    () =>
      loadSiteDiary(siteDiaryId).then(
        () => setFailed(false),
        (error: unknown) => {
          console.error('[gt]: The site diary could not be opened:', error)
          setFailed(true)
          return null
        },
      ),
    [siteDiaryId],
  )
  useEffect(() => void open(), [open])
  useAtNextChance(hasFailed, open)
  useEffect(() => {
    const keep = () => void saveSiteDiaryDraft()
    const stops = [onBackground(keep), keepChanges(), followDraft(), followClashes()]
    return () => {
      stops.forEach((stop) => stop())
      keep()
    }
  }, [])
  return hasFailed
}
