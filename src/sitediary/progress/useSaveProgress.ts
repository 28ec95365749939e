import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSaveSiteDiary, type SectionToSave } from '../useSaveSiteDiary'

/** Tells the server's own reason, which may come as a list in a text. */
const toReason = (error?: string) =>
  error?.replace('["', '').replace('"]', '') || t('siteDiary.progressError')

export function useSaveProgress(siteDiaryIdentifier: SiteDiaryIdentifier) {
  const { saveSiteDiary, isLoading } = useSaveSiteDiary(siteDiaryIdentifier)
  const saveProgress = (
    input: SupervisorSaveSiteDiaryInput,
    how?: Pick<SectionToSave, 'begunWith' | 'goesOn'>,
  ): Promise<boolean> =>
    saveSiteDiary({ input, ...how, successText: t('siteDiary.progress.save.success'), errorText: toReason })
  return { saveProgress, isLoading }
}
