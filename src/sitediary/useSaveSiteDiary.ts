import { useRef, useState } from 'react'
import { NOT_SENT } from '#/data/clients/ApiResult'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { withSecondTry } from '#/data/clients/patience'
import { useBusy, useToast } from '#/foundation/hooks'
import { OfflineStore } from '#/offline/OfflineStore'
import { whileSessionLasts } from '#/state/session'
import { signersOf } from './diaryContent'
import { shownSiteDiary } from './readSiteDiary'
import { type DiaryList, type Removed, removeRecord } from './removeRecord'
import { lookBeforeSaving, saveSiteDiary, shownSigners, whyNotSaved } from './saveSiteDiary'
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

function whyNot(errorText: SavingTexts['errorText'], error?: string): string {
  const reason = whyNotSaved(error)
  if (typeof errorText === 'function') return errorText(reason)
  return OfflineStore.isOffline ? `${errorText}. ${reason}` : errorText
}

/**
 * Saves what one form changes in a diary, over what others have made of it since the form was opened. When the server has not
 * taken it, nothing has changed: the caller keeps what was typed.
 */
export function useSaveSiteDiary(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const toast = useToast()
  const [isLoading, whileBusy] = useBusy()
  const begin = (): Opening => ({
    draft: crypto.randomUUID(),
    seen: shownSiteDiary(siteDiaryIdentifier),
    signers: shownSigners(siteDiaryIdentifier),
    sent: [],
  })
  const [first] = useState(begin)
  const latest = useRef(first)

  const sendNow = <Fields extends object>(change: Change | RecordEdit<Fields>) =>
    whileSessionLasts(async (here): Promise<(SaveResult & { isThere?: boolean }) | undefined> => {
      const opening = latest.current
      let { signers } = opening
      const look = async () => {
        const newest = await here(lookBeforeSaving(siteDiaryIdentifier, signers))
        if (newest.success) signers = signersOf(newest.data)
        return newest
      }
      const prepared = await here(prepareChange(change, look, opening))
      if (prepared === 'open') return undefined
      if (prepared === 'done') return { success: true, isThere: true }
      if ('success' in prepared) return { ...prepared, error: whyNotSaved(prepared.error) }
      const { draft, sent } = opening
      const { newest } = prepared
      const { input, ...how } = prepared.change
      const result = await here(saveSiteDiary(siteDiaryIdentifier, input, { ...how, draft, newest }))
      const after = result.success
        ? // A save takes the signatures back: who signs after that is news.
          { draft: crypto.randomUUID(), signers: [], sent: [] }
        : {
            signers,
            sent: result.isUnanswered
              ? [...sent, { input, own: 'own' in change ? change.own : undefined }]
              : sent,
          }
      // Something else may have been opened meanwhile.
      if (latest.current === opening) latest.current = { ...opening, ...after }
      return result
    })

  /** Nothing comes back when there is nothing to tell: the supervisor has decided otherwise. */
  const send = <Fields extends object>(change: Change | RecordEdit<Fields>) =>
    withSecondTry(
      () => sendNow(change),
      (result) => !!result?.isUnanswered && 'own' in change,
      (again) => again?.status !== NOT_SENT,
    )

  const tell = (
    { success, error, isChanged }: Removed,
    { successText, errorText, goesOn }: SavingTexts,
  ): void => {
    if (!success) toast.error((isChanged && error) || whyNot(errorText, error), { duration: 3000 })
    else toast.success(successText, goesOn ? { position: 'bottom', positionAnchor: undefined } : undefined)
  }

  /** True when the server has it, or had it already. */
  const save = async <Fields extends object>(
    change: Change | RecordEdit<Fields>,
    texts: SavingTexts,
  ): Promise<boolean> => {
    const result = await whileBusy(send(change))
    if (result && !result.isThere) tell(result, texts)
    return !!result?.success
  }
  /**
   * Takes a record out of its list as the form was opened with it. When others have changed it since, that is to be seen
   * first: the form closes all the same.
   */
  const remove = async (
    list: DiaryList,
    record: { id: string },
    texts: SavingTexts,
  ): Promise<Partial<Removed>> => {
    const result = await whileBusy(
      whileSessionLasts(() => removeRecord(siteDiaryIdentifier, list, record, latest.current)),
    )
    if (result) tell(result, texts)
    return result ?? {}
  }
  /** For who stays on the page: what is saved from now on has nothing to do with what was before. */
  const beginAnew = () => {
    latest.current = begin()
  }
  return { saveSiteDiary: save, removeRecord: remove, send, isLoading, beginAnew }
}
