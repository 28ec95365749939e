import { t } from '#/foundation/texts/translator'
import type { Change, RecordEdit } from '../sectionChange'
import type { ProgressEntry } from './orderProgress'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSaveSiteDiary } from '../useSaveSiteDiary'

/** Tells the server's own reason, which may come as a list in a text. */
const toReason = (error?: string) =>
  error?.replace('["', '').replace('"]', '') || t('siteDiary.progressError')

export function useSaveProgress(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const { saveSiteDiary, removeRecord, isLoading } = useSaveSiteDiary(siteDiaryIdentifier)
  const texts = { successText: t('siteDiary.progress.save.success'), errorText: toReason }
  return {
    isLoading,
    saveProgress: <Fields extends object>(
      change: Change | RecordEdit<Fields>,
      how?: { goesOn: boolean },
    ): Promise<boolean> => saveSiteDiary(change, { ...how, ...texts }),
    removeProgress: (entry: ProgressEntry) => removeRecord('orderActivityActuals', entry, texts),
  }
}
