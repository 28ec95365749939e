import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { entriesOverlap, isBreakEntry, summariseActivities } from './activityEntries'
import type { DiaryDay } from './Diary'
import type { DiaryActivityEntry, TimeBlock } from './TimeBlock'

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
function overlapOf(entries: readonly DiaryActivityEntry[], day: DiaryDay): string | undefined {
  const isBreak = (entry: DiaryActivityEntry) => isBreakEntry(entry, day)
  if (anyOverlap(entries.filter((entry) => !isBreak(entry)))) return message('activitiesValidation.nonBreak')
  return anyOverlap(entries.filter(isBreak)) ? message('activitiesValidation.Break') : undefined
}

export function timeProblems(
  { time, workItems, activities = [] }: Pick<TimeBlock, 'time' | 'workItems' | 'activities'>,
  day: DiaryDay,
): TimeProblems {
  const isByActivity = FeatureFlags.site_diary_activities.isEnabled()
  const total =
    isByActivity && activities.length ? summariseActivities(time.break, activities, day).total : time.total
  const problems = { break: total < 0 ? message('breakTime') : undefined }
  if (isByActivity) return { ...problems, activities: overlapOf(activities, day) }
  const booked = workItems.reduce((sum, item) => sum + item.time.total, 0)
  return { ...problems, workItems: booked > total ? message('workItemTime') : undefined }
}

export const hasProblems = (problems: TimeProblems): boolean => Object.values(problems).some(Boolean)
