import { useRef, useState } from 'react'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { useToast } from '#/foundation/hooks'
import { OfflineStore } from '#/offline/OfflineStore'
import { whileSessionLasts } from '#/state/session'
import { shownSiteDiary } from './readSiteDiary'
import { lookBeforeSaving, saveSiteDiary, whyNotSaved } from './saveSiteDiary'
import { type Change, type Opening, prepareChange, type RecordEdit } from './sectionChange'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

export interface SavingTexts {
  /** Already translated, like `errorText`. */
  successText: string
  /** The form goes on with something else, and the usual place of a message is over its name. */
  goesOn?: boolean
  /** Or what to make of the server's reason. */
  errorText: string | ((reason?: string) => string)
}

function whyNot(errorText: SavingTexts['errorText'], reason?: string): string {
  if (typeof errorText === 'function') return errorText(reason)
  return OfflineStore.isOffline ? `${errorText}. ${reason}` : errorText
}

/**
 * Saves what one form changes in a diary, over what others have made of it since the form was opened. When the server has not
 * taken it, nothing has changed: the caller keeps what was typed.
 */
export function useSaveSiteDiary(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const toast = useToast()
  const [running, setRunning] = useState(0)
  const begin = (): Opening => ({ draft: crypto.randomUUID(), seen: shownSiteDiary(siteDiaryIdentifier) })
  const [first] = useState(begin)
  const latest = useRef(first)

  /** Nothing comes back when there is nothing to tell: the supervisor has decided otherwise. */
  const send = <Fields extends object>(change: Change | RecordEdit<Fields>) =>
    whileSessionLasts(async (here): Promise<(SaveResult & { isThere?: boolean }) | undefined> => {
      const opening = latest.current
      const newest = await here(lookBeforeSaving(siteDiaryIdentifier, opening.seen))
      if (!newest.success) return { ...newest, error: whyNotSaved(newest.error) }
      const prepared = await here(prepareChange(change, newest.data, opening))
      if (prepared === 'open') return undefined
      if (prepared === 'done') return { success: true, isThere: true }
      const { draft } = opening
      const { input, show } = prepared
      const result = await here(
        saveSiteDiary(siteDiaryIdentifier, input, { show, draft, newest: newest.data }),
      )
      // Something else may have been opened meanwhile.
      if (latest.current === opening)
        latest.current = result.success
          ? begin()
          : { draft, seen: newest.data, sent: { input, ...('own' in change && { own: change.own }) } }
      return result
    })

  /** True when the server has it, or had it already. */
  const save = async <Fields extends object>(
    change: Change | RecordEdit<Fields>,
    { successText, errorText, goesOn }: SavingTexts,
  ): Promise<boolean> => {
    setRunning((count) => count + 1)
    const result = await send(change)
    setRunning((count) => count - 1)
    if (!result) return false
    if (!result.success) toast.error(whyNot(errorText, result.error), { duration: 3000 })
    else if (!result.isThere)
      toast.success(successText, goesOn ? { position: 'bottom', positionAnchor: undefined } : undefined)
    return result.success
  }
  /** For who stays on the page: what is saved from now on has nothing to do with what was before. */
  const beginAnew = () => {
    latest.current = begin()
  }
  return { saveSiteDiary: save, send, isLoading: running > 0, beginAnew }
}
