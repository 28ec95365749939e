import type { UpdateSiteDiaryTimesheetInput } from '#/data/dashboard/documents'
import { tryReading } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { isMe } from '#/state/isMe'
import { whileSessionLasts } from '#/state/session'
import { mergeTimesheets, type TimesheetVersion } from '#/timesheets/merging/mergeTimesheets'
import { toContent } from '#/timesheets/record/fields'
import { isLeftOut } from '#/timesheets/sending/replacedWrites'
import { MessageService } from '#/util/MessageService'
import { wait } from '#/util/wait'
import { signersOf } from '../diaryContent'
import { readSiteDiary } from '../readSiteDiary'
import { saveSiteDiary } from '../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

/** By then a save that has crossed this one is there. */
const delay = () => 4000 * (1 + Math.random())

/**
 * A worker who saves in the same moment has not seen the correction, and replaces it: then it is sent again, over what they
 * have written. `before`: what the server had.
 */
export function keepCorrection(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  before: TimesheetVersion,
  sent: UpdateSiteDiaryTimesheetInput,
): Promise<void> {
  return whileSessionLasts(async (here) => {
    await here(wait(delay()))
    const newest = await here(tryReading(readSiteDiary(siteDiaryIdentifier)))
    if (!newest.success) return
    const there = newest.data.supervisorTimesheets?.timesheets?.find(({ id }) => id === sent.timesheetId)
    if (!there || isMe(there.modifiedBy)) return
    const theirs = toContent(there)
    if (!isLeftOut(before, sent, theirs)) return
    // A supervisor reads and sends fewer fields than the worker.
    const isSent = ([field]: [string, unknown]) => sent[field as keyof typeof sent] !== undefined
    const joined = Object.fromEntries(Object.entries(mergeTimesheets(before, sent, theirs)).filter(isSent))
    // Nobody’s signature is taken back unasked.
    const isOpen = signersOf(newest.data).length === 0 && !there.clientSignature
    const saving = { newest: newest.data, show: () => ({}) }
    const isSaved =
      isOpen &&
      (await here(saveSiteDiary(siteDiaryIdentifier, { updateTimesheets: [{ ...sent, ...joined }] }, saving)))
    if (!isSaved || !isSaved.success)
      MessageService.addMessage({
        variant: 'warning',
        text: t('siteDiary.correctionReplaced', there.worker?.fullName ?? ''),
      })
  })
}
