import { useState } from 'react'
import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { useToast } from '#/foundation/hooks'
import { whileSessionLasts } from '#/state/session'
import { saveSiteDiary, type ShowSaved } from './saveSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

interface SectionToSave {
  input: SupervisorSaveSiteDiaryInput
  show?: ShowSaved
  /** Already translated, like `errorText`. */
  successText: string
  errorText: string | ((reason?: string) => string)
}

/**
 * Saves one section and tells the supervisor how it went; true when the server has it. When it has not, nothing has
 * changed: the caller keeps what was typed.
 */
export function useSaveSiteDiary(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const toast = useToast()
  const [running, setRunning] = useState(0)
  const save = async ({ input, show, successText, errorText }: SectionToSave): Promise<boolean> => {
    setRunning((count) => count + 1)
    const result = await whileSessionLasts(() => saveSiteDiary(siteDiaryIdentifier, input, show))
    setRunning((count) => count - 1)
    if (!result) return false
    if (result.success) toast.success(successText)
    else toast.error(typeof errorText === 'string' ? errorText : errorText(result.error))
    return result.success
  }
  return { saveSiteDiary: save, isLoading: running > 0 }
}
