import { aboutLeaving } from './lostChanges'
import { openGlobalDialog } from './openGlobalDialog'

/** Asks before a page with unsaved changes is left, whichever page it is. */
export const askToLeave = (onLeave: () => void, header?: string): void => {
  const question = aboutLeaving(onLeave)
  openGlobalDialog({ ...question, header: header ?? question.header })
}
