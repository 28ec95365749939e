import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { getSavedTimesheets, type SavedTimesheetFragment as Saved } from '#/data/dashboard/documents'
import { toOutcome } from '#/data/dashboard/graphErrors'

/** A day's timesheets as the server has them; none when it does not tell. */
export async function fetchSaved(date: unknown): Promise<readonly Saved[]> {
  try {
    const { data } = await AppStore.graphClient!.query({
      query: getSavedTimesheets,
      variables: { date: String(date) },
      fetchPolicy: 'no-cache',
    })
    return data?.workerDay?.timesheets ?? []
  } catch (error) {
    const outcome = toOutcome(error)
    if (outcome instanceof NoAnswer) throw outcome
    // Hours as this device knows them are better than none.
    console.error('[gt]: Unable to ask for the timesheets of a day:', error)
    return []
  }
}
