import { askToLeave } from '#/components/kit/askToLeave'
import { giveUpEditing, isChanged } from '../editing'
import { writePendingTexts } from './pendingTexts'

/** The own way back of a page that edits a timesheet: it asks before changes are given up. */
export function leaveEditor(id: string, leave: () => void): void {
  const giveUp = () => {
    giveUpEditing(id)
    leave()
  }
  writePendingTexts()
  if (isChanged(id)) askToLeave(giveUp)
  else giveUp()
}
