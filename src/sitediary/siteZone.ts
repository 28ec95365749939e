import { IANAZone } from 'luxon'
import type { Weather } from '#/data/weatherHistory'
import { timesheetZone, withOffsets, zoneNameOf } from '#/timesheets/record/zones'
import type { SiteDiaryData } from './useSiteDiary'

type Known = Pick<SiteDiaryData, 'trackingAllocations' | 'linkedTimesheets'>

/** By whose clock a diary's hours are written: its shifts tell it, else its timesheets, else the weather of the place. */
export function siteZone(
  { trackingAllocations, linkedTimesheets }: Known,
  weather: readonly Pick<Weather, 'timezone'>[],
): string | undefined {
  const [shift] = trackingAllocations.flatMap((allocation) => allocation.shift ?? [])
  if (shift) {
    const { startAt, endAt } = withOffsets(shift)
    return zoneNameOf(startAt, endAt)
  }
  const written = linkedTimesheets.find(({ startAt }) => startAt)
  if (written) return timesheetZone(written.id).name
  const [there] = weather
  return there?.timezone && IANAZone.isValidZone(there.timezone) ? there.timezone : undefined
}
