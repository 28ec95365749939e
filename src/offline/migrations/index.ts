import { sortAttachments } from './attachments'
import { handOverFormDrafts, moveDraftsToDatabase } from './drafts'
import { moveSavedForms, moveSharedPreferences, reshapeSavedForms } from './pageStorage'
import { isNewer } from './versions'

/** What to do to stored data, by the version that needs it, in this order. */
export const storageMigrations = [
  { version: '1.1.14', step: moveSharedPreferences },
  { version: '1.18.0', step: moveSavedForms },
  { version: '5.5.0', step: reshapeSavedForms },
  { version: '5.6.0', step: moveDraftsToDatabase },
  { version: '5.8.0', step: sortAttachments },
  { version: '5.11.0', step: handOverFormDrafts },
]

/** Runs every step newer than the stored data, one after the other; the first failure ends it. */
export async function migrateToCurrent(storedVersion: string): Promise<void> {
  for (const { version, step } of storageMigrations) if (isNewer(version, storedVersion)) await step()
}
