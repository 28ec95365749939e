import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { entriesOverlap, isBreakEntry, payableMinutesWithBreaks } from '../../models/activityEntries'
import type { DiaryActivityEntry, TimeBlock } from '../../models/TimeBlock'

/** Texts that say what is wrong with somebody's time. */
export interface TimeProblems {
  break?: string
  activities?: string
  workItems?: string
}

const message = (key: string) => t(`siteDiary.formValidation.${key}`)
const anyOverlap = (entries: readonly DiaryActivityEntry[]) =>
  entries.some((entry, place) => entries.slice(place + 1).some((other) => entriesOverlap(entry, other)))

/** A break may lie in work: that is how it is taken out of it. */
function overlapOf(entries: readonly DiaryActivityEntry[]): string | undefined {
  if (anyOverlap(entries.filter((entry) => !isBreakEntry(entry))))
    return message('activitiesValidation.nonBreak')
  return anyOverlap(entries.filter(isBreakEntry)) ? message('activitiesValidation.Break') : undefined
}

export function timeProblems(block: Pick<TimeBlock, 'time' | 'workItems' | 'activities'>): TimeProblems {
  const { time, workItems, activities = [] } = block
  if (FeatureFlags.site_diary_activities.isEnabled())
    return {
      break: payableMinutesWithBreaks(activities) < 0 ? message('breakTime') : undefined,
      activities: overlapOf(activities),
    }
  const booked = workItems.reduce((total, item) => total + item.time.total, 0)
  return {
    break: time.total < 0 ? message('breakTime') : undefined,
    workItems: booked > time.total ? message('workItemTime') : undefined,
  }
}

export const hasProblems = (problems: TimeProblems): boolean => Object.values(problems).some(Boolean)
