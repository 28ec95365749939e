import type { IconName } from '#/components/classic/iconPictures'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import type { ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { OrderTaskWarningsStore } from '../models/OrderTaskWarningsStore'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

export interface DiaryWarning {
  testId: string
  text: string
  icon: IconName
  look: 'hint' | 'error' | 'locked'
}

export const hasOpenQuestions = ({ additionalAnswers }: OrderStore): boolean =>
  hasUnansweredRequiredFields(
    SiteDiaryStore.additionalQuestions ?? {},
    additionalAnswers as ResultDataEntry[] | null,
  )

/** What matters most of all that speaks against the open diary. */
export function diaryWarning(order: OrderStore): DiaryWarning | null {
  const { orderWarning } = OrderTaskWarningsStore
  const submitted = order.workerSubmittedTimesheetCount
  const hasOwnTimesheets =
    FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled() &&
    submitted > 0 &&
    !SiteDiaryEditState.isEditingSiteDiary
  const warnings: [applies: boolean, name: string, text: () => string, look: DiaryWarning['look']][] = [
    [SiteDiaryStore.dateIsInFuture, 'future-date', () => t('siteDiary.futureWarning'), 'hint'],
    [
      order.approvedTimesheetCount > 0,
      'approved-timesheets',
      () => t('siteDiary.approvedTimesheets'),
      'locked',
    ],
    [!!orderWarning, 'overlapping-timesheets', () => orderWarning!, 'error'],
    [
      order.activeOrderTasks.some(({ isComplete }) => !isComplete),
      'incomplete-orderTasks',
      () => t('siteDiary.incompleteOrderTasks'),
      'error',
    ],
    [
      hasOpenQuestions(order),
      'incomplete-required-additional-questions',
      () => t('siteDiary.incompleteRequiredAdditionalQuestions'),
      'error',
    ],
    [
      hasOwnTimesheets,
      'duplicate-timesheets',
      () =>
        submitted === 1 ? t('siteDiary.submittedTimesheet') : t('siteDiary.submittedTimesheets', submitted),
      'hint',
    ],
  ]
  const first = warnings.find(([applies]) => applies)
  if (!first) return null
  const [, name, text, look] = first
  const isLocked = name === 'future-date' || look === 'locked'
  return { testId: `warning-${name}`, text: text(), look, icon: isLocked ? 'lock' : 'warning' }
}

/** A diary that was handed in before may be signed anew as it is, unless somebody's hours can't be right. */
export function canSign(order: OrderStore): boolean {
  const { isSiteDiaryInitialising, isEditingSiteDiary } = SiteDiaryEditState
  return (
    !isSiteDiaryInitialising &&
    !SiteDiaryStore.dateIsInFuture &&
    order.approvedTimesheetCount === 0 &&
    !hasOpenQuestions(order) &&
    !OrderTaskWarningsStore.orderWarning &&
    (isEditingSiteDiary
      ? order.activeOrderTasks.every(({ hasWrongTimes }) => !hasWrongTimes)
      : order.orderIsComplete)
  )
}
