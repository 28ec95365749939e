import { useFragment } from '@apollo/client/react'
import { useEffect, useMemo, useState } from 'react'
import { fragments } from '#/data/dashboard/documents'
import { onActiveChange } from '#/device/lifecycle'
import { storageService } from '#/offline/storageService'
import { arePicturesComing } from '#/state/media'
import { RouteStore } from '#/state/navigation/RouteStore'
import { beginEditing, editIdOf, giveUpEditing, isChanged } from '../editing'
import { useIsSheetOpen } from './openSheets'
import { writePendingTexts } from './pendingTexts'
import { bringBackTypedWords, forgetTypedWords, keepTypedWords } from './typedWords'

const KEY = 'open_timesheet'

/**
 * For a page that edits a timesheet. The edit begins with the record, and follows it until something is changed; from then
 * on it stays, whatever way the page is left by. Tells whether something is changed.
 */
export function useEditing(id: string, edit: unknown, isReadOnly = false): boolean {
  const [path] = useState(() => RouteStore.currentPath ?? '')
  const { data: record } = useFragment({
    from: { __typename: 'Timesheet', id },
    fragment: fragments.timesheet,
    fragmentName: 'timesheet',
  })
  const isSheetOpen = useIsSheetOpen()
  useEffect(() => {
    if (!isSheetOpen) beginEditing(id, isReadOnly)
  }, [id, record, isReadOnly, isSheetOpen])
  useEffect(() => {
    bringBackTypedWords(editIdOf(id))
    storageService.setItem(KEY, { id, path }).catch(console.error)
    const stop = onActiveChange((isActive) => (isActive ? forgetTypedWords() : keepTypedWords(editIdOf(id))))
    return () => {
      stop()
      writePendingTexts()
      // A form or a docket that was opened from here leads back.
      if (RouteStore.navigationStack.flat().includes(path)) return
      if (!isChanged(id) && !arePicturesComing()) giveUpEditing(id)
      storageService.removeItem(KEY).catch(console.error)
    }
  }, [id, path])
  return useMemo(() => !!edit && isChanged(id), [id, edit])
}

/** After a start: phones end an app while the worker takes a picture, and they go on where that happened. */
export async function resumeEditing(): Promise<void> {
  const open = await storageService.getItem(KEY)
  if (!open) return
  const { id, path } = open
  beginEditing(id)
  bringBackTypedWords(editIdOf(id))
  if (!isChanged(id)) return storageService.removeItem(KEY)
  if (RouteStore.navigationStack.flat().includes(path)) return
  RouteStore.setNavigationStack([[RouteStore.rootPath, path]])
  RouteStore.setHash(path)
}
