import {
  saveSiteDiary,
  type AddTimesheetInput,
  type SaveSiteDiaryMutation,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { Once } from '#/data/clients/ApiClient'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import type { FirstTry, Write } from '#/data/sendOnce'
import { t } from '#/foundation/texts/translator'
import { refreshSiteDiary, readSiteDiary } from './refreshSiteDiary'
import { findAdded, findArrived, idsBefore, inPlaceOf, isAnonymous } from './sections'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'
import { allocationsWithout } from './untrackedWorkers'

interface DiarySave {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** One section. */
  input: SupervisorSaveSiteDiaryInput
}

/** A success without data was found in the diary, which the device then knows as it is. */
type Saved = MutationResult<SaveSiteDiaryMutation> & { arrived?: Awaited<ReturnType<typeof findArrived>> }

/** One section of a diary. */
export const diaryWrite: Write<DiarySave, Saved> = {
  name: 'siteDiary',
  isAnonymous: ({ input }) => isAnonymous(input),
  // Where the phone is changes from one try to the next.
  essence: (save) =>
    JSON.parse(
      JSON.stringify(save, (name, value: unknown) => (name === 'coordinates' ? undefined : value)),
    ) as DiarySave,
  before: ({ siteDiaryIdentifier, input }) => idsBefore(input, () => readSiteDiary(siteDiaryIdentifier)),
  send,
  async find({ siteDiaryIdentifier, input }, first) {
    const arrived = await findArrived(input, () => readSiteDiary(siteDiaryIdentifier), first)
    return arrived && { success: true, arrived }
  },
  correct: ({ arrived }, { siteDiaryIdentifier, input }, sending) =>
    send({ siteDiaryIdentifier, input: inPlaceOf(arrived ?? [], input) }, sending),
}

async function send(variables: DiarySave, sending: Once, first?: FirstTry): Promise<Saved> {
  const error = await whyNotWrite(variables, first)
  return error
    ? { success: false, error, isUnanswered: false }
    : runMutation(saveSiteDiary, { variables, sending })
}

/**
 * A shift gets no second timesheet: its worker or another supervisor may have been quicker, and the hours would count
 * twice.
 */
async function whyNotWrite(
  { siteDiaryIdentifier, input }: DiarySave,
  first?: FirstTry,
): Promise<string | undefined> {
  const timesheets: readonly AddTimesheetInput[] = input.addTimesheets ?? []
  const now =
    timesheets.some(({ allocationId }) => allocationId) && (await refreshSiteDiary(siteDiaryIdentifier))
  if (!now) return undefined
  const own = first ? findAdded(input, now, first) : []
  const others = (now.supervisorTimesheets?.timesheets ?? []).filter((timesheet) => !own.includes(timesheet))
  const allocations = (now.supervisorTrackingAllocations?.trackingAllocations ?? []).filter(({ id }) =>
    timesheets.some(({ allocationId }) => allocationId === id),
  )
  const written = allocations.length - allocationsWithout(others, allocations).length
  return written > 0 ? t(`siteDiary.submittedTimesheet${written === 1 ? '' : 's'}`, written) : undefined
}
