import { askToLeave } from '#/components/kit/askToLeave'
import { arePicturesComing } from '#/state/media'
import { giveUpEditing, isChanged } from '../editing'
import { writePendingTexts } from './pendingTexts'

/** The own way back of a page that edits a timesheet: it asks before changes are given up. */
export function leaveEditor(id: string, leave: () => void): void {
  const giveUp = () => {
    giveUpEditing(id)
    leave()
  }
  writePendingTexts()
  if (isChanged(id) || arePicturesComing()) askToLeave(giveUp)
  else giveUp()
}
