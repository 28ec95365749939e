import { t } from '#/foundation/texts/translator'

const words = {
  activityCount: ['Activity', 'Activities'],
  assetCount: ['Asset', 'Assets'],
  breakCount: ['Break', 'Breaks'],
  allowanceCount: ['Allowance', 'Allowances'],
} as const

type TimesheetEntryCounts = { [Kind in keyof typeof words]?: number }

/** "2 Breaks | 1 Asset", in the order in which the counts are given. */
export const formatTimesheetEntryCounts = (counts: TimesheetEntryCounts): string =>
  (Object.entries(counts) as [keyof typeof words, number][])
    .map(([kind, count]) => `${count} ${t(words[kind][count === 1 ? 0 : 1])}`)
    .join(' | ')
