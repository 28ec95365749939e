/*
 * Lets a test play a worker on this page: it starts the app's offline parts, tells which taps the
 * day's cards would offer, and carries one out through the app's own check-in, check-out and
 * tracking functions. `begin` must run first, because it sets the date and fills the cache that
 * `offers` and `tap` read. Starting, connecting and turning to a tab come from `app`.
 */
import { AppStore } from '../../src/state/stores/AppStore'
import { getActivities, getWorkerDayByDate } from '#/data/dashboard/documents'
import { checkInTrackingAllocation } from '#/dailylog/checkIn'
import { checkOutTrackingAllocation } from '#/dailylog/checkOut'
import { trackBreak, trackLabour } from '#/dailylog/trackEntry'
import { setFlagTargetingProperties, setupFeatureFlags } from '#/state/flags/featureFlags'
import { app } from './appOnPage'

export type Tap = 'checkIn' | 'rest' | 'work' | 'checkOut'

const fetchPolicy = 'network-only'
/**
 * Shared by the query and the cache read below, which must name the same date to find the same
 * day.
 */
let variables = { date: '' }
const askForDay = () => AppStore.graphClient!.query({ query: getWorkerDayByDate, variables, fetchPolicy })
/**
 * Reads the cache without asking the server, so it works offline and sees what the cache holds at
 * that moment.
 */
const day = () => AppStore.graphClient!.readQuery({ query: getWorkerDayByDate, variables })!.workerDay!
const activities = () =>
  AppStore.graphClient!.query({ query: getActivities }).then(({ data }) =>
    data!.activities!.edges.map(({ node }) => node),
  )

/** Longer than a tap takes to be safe on the device, shorter than a worker waits for the server. */
const SAFE_MS = 300

/** What `devices.ts` asks of each page. */
const bench = {
  ...app,
  async begin(token: string, date: string) {
    variables = { date }
    await app.start(token, true)
    await setupFeatureFlags()
    await setFlagTargetingProperties({ tenantId: 'ridgeline' })
    // Fetches both while still online, so that the cache can answer later when the connection is
    // gone.
    await Promise.all([askForDay(), AppStore.graphClient!.query({ query: getActivities, fetchPolicy })])
  },
  /** The worker takes up this device: it asks again, but does not keep them waiting. */
  lookAtDay: () =>
    Promise.race([
      askForDay().catch(() => undefined),
      new Promise((resolve) => setTimeout(resolve, 1000)),
    ]).then(() => undefined),
  /** What the cards of the shifts offer. */
  offers(): [shift: number, tap: Tap][] {
    const { trackingAllocations, timesheets } = day()
    const running = timesheets!.filter(({ statusV2 }) => statusV2 === 'STARTED')
    // One shift to check in to and one that is running give four offers: a `checkIn` for the
    // first, and `rest`, `work` and `checkOut` for the second.
    return [
      ...trackingAllocations!.map(({ trackingAllocationId: id }): [number, Tap] => [id, 'checkIn']),
      ...running.flatMap(({ trackingAllocation }) =>
        (['rest', 'work', 'checkOut'] as const).map((tap): [number, Tap] => [
          trackingAllocation!.trackingAllocationId,
          tap,
        ]),
      ),
    ]
  },
  async tap(tap: Tap, shift: number, activityName: string) {
    const { trackingAllocations, timesheets } = day()
    const isIt = (allocation: { trackingAllocationId: number } | null) =>
      allocation?.trackingAllocationId === shift
    const activity = (await activities()).find(({ name }) => name === activityName)!
    const timesheet = timesheets!.find(({ trackingAllocation }) => isIt(trackingAllocation))
    // Once a shift has a timesheet, its allocation is taken from there. Before the check-in it is
    // found in the day's list, and there is no timesheet id yet.
    const allocationId = (timesheet?.trackingAllocation ?? trackingAllocations!.find(isIt))!.id
    const timesheetId = timesheet?.id ?? ''
    // Wrapped in functions, so that only the chosen tap is carried out.
    const taps: Record<Tap, () => Promise<unknown>> = {
      checkIn: () => checkInTrackingAllocation({ allocationId, activity }),
      rest: () => trackBreak(timesheetId),
      work: () => trackLabour(timesheetId, activity),
      checkOut: () => checkOutTrackingAllocation({ allocationId, timesheetId }),
    }
    // Waits 300 ms at most. A tap still waiting for the server goes on in the background while the
    // day continues.
    await Promise.race([taps[tap](), new Promise((resolve) => setTimeout(resolve, SAFE_MS))])
  },
}
export type DevicesBench = typeof bench
Object.assign(globalThis, { bench })
