import {
  saveSiteDiary,
  type AddTimesheetInput,
  type SaveSiteDiaryMutation,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { Once } from '#/data/clients/ApiClient'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { notSent, tryReading } from '#/data/reading/reading'
import type { FirstTry, Write } from '#/data/writing/sendOnce'
import { t } from '#/foundation/texts/translator'
import { unseenSignature } from './diaryContent'
import { type DiaryAnswer, readSiteDiary } from './readSiteDiary'
import type { Change } from './sectionChange'
import { findAdded, findArrived, idsBefore, inPlaceOf, isAnonymous } from './sections'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'
import { findWritten } from './writtenHours'

interface DiarySave {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** One section. */
  input: SupervisorSaveSiteDiaryInput
  over?: Change['over']
  seen?: {
    /** The diary as it was just read; nothing once this has gone out: before it does so again, others may go on. */
    newest?: DiaryAnswer
    /** Whose signatures this may take back. */
    signers: readonly string[]
  }
}

/** A success without data was found in the diary, which the device then knows as it is. */
type Saved = MutationResult<SaveSiteDiaryMutation> & { arrived?: Awaited<ReturnType<typeof findArrived>> }

/** One section of a diary. */
export const diaryWrite: Write<DiarySave, Saved> = {
  name: 'siteDiary',
  isAnonymous: ({ input }) => isAnonymous(input),
  // Where the phone is changes from one try to the next.
  essence: ({ siteDiaryIdentifier, input, over }) =>
    JSON.parse(
      JSON.stringify({ siteDiaryIdentifier, input, over }, (name, value: unknown) =>
        name === 'coordinates' ? undefined : value,
      ),
    ) as DiarySave,
  before: (save) => idsBefore(save.input, () => look(save)),
  send,
  async find({ siteDiaryIdentifier, input }, first) {
    const arrived = await findArrived(input, () => readSiteDiary(siteDiaryIdentifier), first)
    return arrived && { success: true, arrived }
  },
  correct: ({ arrived }, save, sending) =>
    send({ ...save, input: inPlaceOf(arrived ?? [], save.input) }, sending),
}

const look = async ({ siteDiaryIdentifier, seen }: DiarySave): Promise<DiaryAnswer> =>
  seen?.newest ?? readSiteDiary(siteDiaryIdentifier)

async function send(save: DiarySave, sending: Once, first?: FirstTry): Promise<Saved> {
  const { siteDiaryIdentifier, input, seen } = save
  const timesheets: readonly AddTimesheetInput[] = input.addTimesheets ?? []
  if (seen || timesheets.length > 0) {
    const now = await tryReading(look(save))
    if (!now.success) return now
    const objection = seen && unseenSignature(now.data, seen.signers)
    if (objection) return notSent(objection)
    if (seen) seen.newest = undefined
    const own = first ? findAdded(input, now.data, first) : []
    const written = findWritten(timesheets, now.data, (timesheet) => own.includes(timesheet))
    if (written.length > 0) return { success: false, error: hoursTaken(written), isUnanswered: false }
  }
  return runMutation(saveSiteDiary, { variables: { siteDiaryIdentifier, input }, sending })
}

const hoursTaken = (workers: readonly string[]) =>
  `${t(`siteDiary.submittedTimesheet${workers.length === 1 ? '' : 's'}`, workers.length)}: ${workers.join(', ')}`
