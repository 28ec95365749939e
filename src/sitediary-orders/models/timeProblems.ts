import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { entriesOverlap, isBreakEntry, summariseActivities } from './activityEntries'
import type { DiaryDay } from './Diary'
import { bookedMinutes, type DiaryActivityEntry, type TimeBlock } from './TimeBlock'

/** Texts that say what is wrong with somebody's time. */
export interface TimeProblems {
  break?: string
  activities?: string
  workItems?: string
}

const message = (key: string) => t(`siteDiary.formValidation.${key}`)
const anyOverlap = (entries: readonly DiaryActivityEntry[]) =>
  entries.some((entry, place) => entries.slice(place + 1).some((other) => entriesOverlap(entry, other)))

type OfBlock = Pick<TimeBlock, 'time' | 'workItems' | 'activities'>

const isByActivity = () => FeatureFlags.site_diary_activities.isEnabled()

/** What is left of the worked time. */
const payable = ({ time, activities = [] }: OfBlock, day: DiaryDay) =>
  isByActivity() && activities.length ? summariseActivities(time.break, activities, day).total : time.total

const validateBreakTime = (block: OfBlock, day: DiaryDay) =>
  payable(block, day) < 0 ? message('breakTime') : undefined

/** A break may lie in work: that is how it is taken out of it. */
function validateActivityOverlaps({ activities = [] }: OfBlock, day: DiaryDay): string | undefined {
  if (!isByActivity()) return undefined
  const isBreak = (entry: DiaryActivityEntry) => isBreakEntry(entry, day)
  if (anyOverlap(activities.filter((entry) => !isBreak(entry))))
    return message('activitiesValidation.nonBreak')
  return anyOverlap(activities.filter(isBreak)) ? message('activitiesValidation.Break') : undefined
}

function validateWorkItemTime({ time, workItems }: OfBlock): string | undefined {
  return !isByActivity() && bookedMinutes(workItems) > time.total ? message('workItemTime') : undefined
}

export const timeProblems = (block: OfBlock, day: DiaryDay): TimeProblems => ({
  break: validateBreakTime(block, day),
  activities: validateActivityOverlaps(block, day),
  workItems: validateWorkItemTime(block),
})

export const hasProblems = (problems: TimeProblems): boolean => Object.values(problems).some(Boolean)
