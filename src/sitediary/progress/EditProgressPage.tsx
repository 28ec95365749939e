/*
 * Changes or deletes one progress entry, taking into account that somebody else may have changed
 * or deleted it meanwhile. Saving stores new pictures first, then hands `saveProgress` the entry
 * as it was, the supervisor's own values, and functions for finding the newest entry, building an
 * update and writing the entry anew. Successful saves and deletions end in `finish`, which records
 * them, tells the parent and closes the sheet.
 */
import { useState } from 'react'
import { DeleteFooter } from '#/components/kit/DeleteFooter'
import { useFormSheet } from '#/components/kit/FormSheet'
import { keptImages } from '#/components/kit/QuantityImageField'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { describeBy } from '#/state/edits'
import { useImageChanges } from '../parts/imageChanges'
import type { QuantityMode } from '../parts/QuantityInput'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import type { ActivityProgress, ProgressEntry } from './orderProgress'
import { ProgressEntryForm, type ProgressValues } from './ProgressEntryForm'
import { useSaveProgress } from './useSaveProgress'

interface EditProgressPageProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  entry: ProgressEntry
  progressOf: (activityId: number | undefined) => ActivityProgress
  onSaved: () => void
}

/**
 * The common shape in which the old, the newest and the supervisor's own values are given.
 * `toFields` leaves the picture lists out, so they occur only among the supervisor's own values.
 */
interface ProgressFields {
  amount: number
  comment: string
  addImages?: string[]
  removeImages?: string[]
}
/**
 * Null becomes 0 or "", so an empty field and one holding that default look the same when
 * compared.
 */
const toFields = ({ amount, comment }: ProgressEntry): ProgressFields => ({
  amount: amount ?? 0,
  comment: comment ?? '',
})

export function EditProgressPage({ siteDiaryIdentifier, entry, progressOf, onSaved }: EditProgressPageProps) {
  const { done } = useFormSheet()
  const { saveProgress, removeProgress, isLoading } = useSaveProgress(siteDiaryIdentifier)
  const toImageChanges = useImageChanges()
  const [mode, setMode] = useState<QuantityMode>('unit')
  // It counts what is here already: that must not change under the supervisor's hands.
  const [progress] = useState(() => progressOf(entry.activity?.activityId))
  const { id, activity, images } = entry

  const finish = (label: string) => {
    LegacyAnalytics.track('Site Diary', 'Progress Tracking', label)
    onSaved()
    done()
  }
  const save = async (values: ProgressValues): Promise<boolean> => {
    const imageChanges = await toImageChanges(values)
    if (!imageChanges) return false
    return saveProgress({
      before: toFields(entry),
      own: { amount: values.unitValue, comment: values.comment, ...imageChanges },
      find({ orderActivityActuals }) {
        // Matched by id; the result is undefined when the diary no longer holds the entry.
        const newest = orderActivityActuals?.find((one) => one.id === id)
        return newest && toFields(newest)
      },
      describe: describeBy({ amount: 'Quantity', comment: 'Comments' }),
      toChange: (changes) => ({ input: { updateOrderActivityActuals: [{ id, ...changes }] } }),
      // Passes on the addresses of pictures stored above, so they are not uploaded a second time.
      // Without an activity it gives undefined, as there is nothing to add the entry to.
      writeAnew: async () => activity && toAddition(activity.id, values, imageChanges.addImages),
    })
  }
  /** Of an entry that somebody has deleted: with copies of its pictures. */
  const toAddition = async (activityId: string, values: ProgressValues, added: string[] = []) => {
    const kept = keptImages(images ?? [], values).flatMap(({ url }) => url ?? [])
    // With no pictures kept, this uploads nothing and gives an empty object, hence the fallback
    // below.
    const copies = await toImageChanges({ addImages: kept, removeImages: [] })
    // A copy that could not be stored gives null in place of an entry that lacks pictures.
    if (!copies) return null
    const { unitValue: amount, comment } = values
    // New pictures come first, then the copies: one added and two kept make three.
    const addImages = [...added, ...(copies.addImages ?? [])]
    return { input: { addOrderActivityActuals: [{ activityId, amount, comment, addImages }] } }
  }
  const remove = async () => {
    // Three outcomes: success finishes as a save does, `isChanged` closes the sheet without
    // recording a deletion or calling `onSaved`, and anything else leaves it open.
    const { success, isChanged } = await removeProgress(entry)
    if (success) finish('Delete Progress')
    else if (isChanged) done()
  }
  return (
    <ProgressEntryForm
      title={t('siteDiary.quantities.editProgress')}
      activity={activity}
      progress={progress}
      entry={entry}
      mode={mode}
      onModeChange={setMode}
      onSave={save}
      onSaved={() => finish('Edit Progress')}
      footer={
        <DeleteFooter
          text={t('Delete')}
          question={t('dialog.deleteProgressMessage')}
          disabled={isLoading}
          onDelete={() => void remove()}
        />
      }
    />
  )
}
