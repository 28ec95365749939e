import { useRef, useState } from 'react'
import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { useToast } from '#/foundation/hooks'
import { OfflineStore } from '#/offline/OfflineStore'
import { tellOnce } from '#/state/edits'
import { whileSessionLasts } from '#/state/session'
import { findClashes } from './othersChanges'
import { refreshSiteDiary } from './refreshSiteDiary'
import { saveSiteDiary, type ShowSaved } from './saveSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

export interface SectionToSave {
  input: SupervisorSaveSiteDiaryInput
  show?: ShowSaved
  /** The record that is changed, as the form has found it. */
  begunWith?: object | null
  /** Already translated, like `errorText`. */
  successText: string
  /** The form goes on with something else, and the usual place of a message is over its name. */
  goesOn?: boolean
  /** Or what to make of the server's reason. */
  errorText: string | ((reason?: string) => string)
}

function whyNot(errorText: SectionToSave['errorText'], reason?: string): string {
  if (typeof errorText === 'function') return errorText(reason)
  return OfflineStore.isOffline ? `${errorText}. ${reason}` : errorText
}

/**
 * Saves one section and tells the supervisor how it went; true when the server has it. When it has not, nothing has
 * changed: the caller keeps what was typed.
 */
export function useSaveSiteDiary(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const toast = useToast()
  const [running, setRunning] = useState(0)
  const draft = useRef<string>(undefined)
  const [untold] = useState(() => tellOnce('siteDiary.changedByOther.save'))
  const save = async (section: SectionToSave): Promise<boolean> => {
    const { input, show, begunWith, successText, goesOn, errorText } = section
    setRunning((count) => count + 1)
    draft.current ??= crypto.randomUUID()
    const result = await whileSessionLasts(async (here) => {
      const newest = begunWith && (await here(refreshSiteDiary(siteDiaryIdentifier)))?.supervisorSiteDiary
      const clash = newest && untold(findClashes(input, begunWith, newest))
      return clash
        ? { clash }
        : here(saveSiteDiary(siteDiaryIdentifier, input, { show, draft: draft.current }))
    })
    setRunning((count) => count - 1)
    if (!result) return false
    if ('clash' in result) {
      toast.error(result.clash, { duration: 8000 })
      return false
    }
    if (result.success)
      toast.success(successText, goesOn ? { position: 'bottom', positionAnchor: undefined } : undefined)
    else toast.error(whyNot(errorText, result.error), { duration: 3000 })
    return result.success
  }
  /** What is saved from now on has nothing to do with what failed before. */
  const beginAnew = () => {
    draft.current = undefined
  }
  return { saveSiteDiary: save, isLoading: running > 0, beginAnew }
}
