import { t } from '#/foundation/texts/translator'

const texts = {
  incomplete: [
    'siteDiary.incompleteTimesheetBanner.primaryText.singular',
    'siteDiary.incompleteTimesheetBanner.primaryText.plural',
  ],
  untracked: [
    'siteDiary.untrackedWorkerCountInfo.primary.single',
    'siteDiary.untrackedWorkerCountInfo.primary.plural',
  ],
} as const

/** How many are still busy with their timesheet, or have none; nothing for nobody. */
export const workersNotice = (kind: keyof typeof texts, count: number): string | null =>
  count > 0 ? t(texts[kind][count === 1 ? 0 : 1], count) : null
