import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { getSavedTimesheets, type SavedTimesheetFragment as Saved } from '#/data/dashboard/documents'
import { toOutcome } from '#/data/dashboard/graphErrors'

/** The server's own version of a timesheet; nothing when it has none, or does not tell. */
export async function fetchSaved(
  date: unknown,
  isIt: (timesheet: Saved) => boolean,
): Promise<Saved | undefined> {
  try {
    const { data } = await AppStore.graphClient!.query({
      query: getSavedTimesheets,
      variables: { date: String(date) },
      fetchPolicy: 'no-cache',
    })
    return data?.workerDay?.timesheets?.find(isIt)
  } catch (error) {
    const outcome = toOutcome(error)
    if (outcome instanceof NoAnswer) throw outcome
    // Hours as this device knows them are better than none.
    console.error('[gt]: Unable to ask for the timesheets of a day:', error)
    return undefined
  }
}
