/*
 * Changes or deletes one progress entry in a sheet. Saving stores the pictures first and then
 * either updates the entry with the fields that differ or, when it is gone, adds a new one for the
 * same activity. A successful save or deletion ends in `finish`, which records it, tells the
 * parent and closes the sheet.
 */
import { useState } from 'react'
import { DeleteFooter } from '#/components/kit/DeleteFooter'
import { useFormSheet } from '#/components/kit/FormSheet'
import { keptImages } from '#/components/kit/QuantityImageField'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useImageChanges } from '../parts/imageChanges'
import type { QuantityMode } from '../parts/QuantityInput'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import type { ActivityProgress, ProgressEntry } from './orderProgress'
import { ProgressEntryForm, type ProgressValues } from './ProgressEntryForm'
import { useSaveProgress } from './useSaveProgress'

interface EditProgressProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  entry: ProgressEntry
  /** Another supervisor has deleted it meanwhile: it is written anew. */
  isGone: boolean
  progressOf: (activityId: number | undefined) => ActivityProgress
  onSaved: () => void
}

export function EditProgress({ siteDiaryIdentifier, entry, isGone, progressOf, onSaved }: EditProgressProps) {
  const { done } = useFormSheet()
  const { saveProgress, isLoading } = useSaveProgress(siteDiaryIdentifier)
  const toImageChanges = useImageChanges()
  const [mode, setMode] = useState<QuantityMode>('unit')
  // It counts what is here already: that must not change under the supervisor's hands.
  const [progress] = useState(() => progressOf(entry.activity?.activityId))
  const { id, activity, images } = entry
  // An entry without amount or comment is treated as 0 and "", so that the comparison in `save`
  // does not take an untouched field for a change.
  const [amount, comment] = [entry.amount ?? 0, entry.comment ?? '']

  const finish = (label: string) => {
    LegacyAnalytics.track('Site Diary', 'Progress Tracking', label)
    onSaved()
    done()
  }
  const save = async (values: ProgressValues): Promise<boolean> => {
    // Without an activity there is nothing to attach a new entry to, so such an entry takes the
    // update path even when it is gone.
    const isAnew = isGone && !!activity
    // `flatMap` with `url ?? []` drops pictures that have no address.
    const kept = keptImages(images ?? [], values).flatMap(({ url }) => url ?? [])
    // A new entry has no pictures yet: the kept ones are added by address along with the new ones,
    // and there are none to remove.
    const imageChanges = await toImageChanges(
      isAnew ? { addImages: [...values.addImages, ...kept], removeImages: [] } : values,
    )
    if (!imageChanges) return false
    if (isAnew) {
      const { unitValue, comment } = values
      const anew = { activityId: activity.id, amount: unitValue, comment, ...imageChanges }
      return saveProgress({ addOrderActivityActuals: [anew] })
    }
    // Spreading `false` adds nothing, so only changed fields are sent. An amount going from 5 to 7
    // with the same comment and pictures gives just `{ amount: 7 }`.
    const changes = {
      ...(values.unitValue !== amount && { amount: values.unitValue }),
      ...(values.comment !== comment && { comment: values.comment }),
      ...imageChanges,
    }
    return saveProgress({ updateOrderActivityActuals: [{ id, ...changes }] }, { begunWith: entry })
  }
  const remove = async () => {
    // When the deletion does not succeed, the sheet stays open and nothing is recorded.
    if (await saveProgress({ removeOrderActivityActuals: [id] })) finish('Delete Progress')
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
