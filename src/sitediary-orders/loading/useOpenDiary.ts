import { useEffect, useState } from 'react'
import { onBackground } from '#/device/lifecycle'
import { keepChanges, saveSiteDiaryDraft } from './drafts'
import { loadSiteDiary } from './loadSiteDiary'
import { followClashes, followDraft } from './newest'

/** Opens the diary of a page, and keeps what is changed in it whenever its user may leave. Tells whether it could not be read. */
export function useOpenDiary(siteDiaryId: string): boolean {
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => {
    loadSiteDiary(siteDiaryId).catch((error: unknown) => {
      console.error('[gt]: The site diary could not be opened:', error)
      setFailed(true)
    })
  }, [siteDiaryId])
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
