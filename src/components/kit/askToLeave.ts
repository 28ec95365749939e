import { t } from '#/foundation/texts/translator'
import type { LeaveQuestion } from '#/state/navigation/RouteStore'
import { aboutLeaving } from './lostChanges'
import { openGlobalDialog } from './openGlobalDialog'

/** The usual question before unsaved changes are lost: `onLeave={hasChanges && askToLeave}`. */
export const askToLeave: LeaveQuestion = (go, to) => {
  const question = aboutLeaving(go)
  openGlobalDialog({ ...question, header: to ? t('dialog.unsavedChanges') : question.header })
}
