import type { IconName } from '#/components/classic/iconPictures'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import type { ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

interface DiaryWarning {
  name: string
  applies: boolean
  /** Nobody signs the diary: else that is so where it applies. */
  isBlocking?: boolean
  text: string | null
  look: 'hint' | 'error' | 'locked'
  icon: IconName
}

const submittedText = (count: number) =>
  count === 1 ? t('siteDiary.submittedTimesheet') : t('siteDiary.submittedTimesheets', count)

/** All that may speak against the open diary, what matters most first. */
function warningsOf(order: OrderStore): DiaryWarning[] {
  const { activeOrderTasks, workerSubmittedTimesheetCount: submitted } = order
  const { isEditingSiteDiary } = SiteDiaryEditState
  const { orderWarning } = OrderTaskWarningsStore
  const error = { look: 'error', icon: 'warning' } as const
  return [
    {
      name: 'future-date',
      applies: SiteDiaryStore.dateIsInFuture,
      text: t('siteDiary.futureWarning'),
      look: 'hint',
      icon: 'lock',
    },
    {
      name: 'approved-timesheets',
      applies: order.approvedTimesheetCount > 0,
      text: t('siteDiary.approvedTimesheets'),
      look: 'locked',
      icon: 'lock',
    },
    { name: 'overlapping-timesheets', applies: !!orderWarning, text: orderWarning, ...error },
    {
      name: 'incomplete-orderTasks',
      applies: activeOrderTasks.some(({ isComplete }) => !isComplete),
      // What was handed in before may be signed anew as it is, unless somebody's hours can't be right.
      isBlocking: isEditingSiteDiary
        ? activeOrderTasks.some(({ hasWrongTimes }) => hasWrongTimes)
        : !order.orderIsComplete,
      text: t('siteDiary.incompleteOrderTasks'),
      ...error,
    },
    {
      name: 'incomplete-required-additional-questions',
      applies: hasUnansweredRequiredFields(
        SiteDiaryStore.additionalQuestions ?? {},
        order.additionalAnswers as ResultDataEntry[] | null,
      ),
      text: t('siteDiary.incompleteRequiredAdditionalQuestions'),
      ...error,
    },
    {
      name: 'duplicate-timesheets',
      applies:
        FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled() && submitted > 0 && !isEditingSiteDiary,
      isBlocking: false,
      text: submittedText(submitted),
      look: 'hint',
      icon: 'warning',
    },
  ]
}

export const diaryWarning = (order: OrderStore): DiaryWarning | undefined =>
  warningsOf(order).find(({ applies }) => applies)

export const canSign = (order: OrderStore): boolean =>
  !SiteDiaryEditState.isSiteDiaryInitialising &&
  warningsOf(order).every(({ applies, isBlocking = applies }) => !isBlocking)
