/*
 * Leads through adding progress for one or more activities within a single sheet. As long as
 * nothing is chosen it shows the activity selection; then it shows an entry form for the activity
 * at `place`. Each form stores its pictures, saves its own entry and moves `place` on, and the
 * last one closes the sheet. Entries are thus saved one by one: leaving halfway keeps those that
 * were saved before.
 */
import { useState } from 'react'
import { useFormSheet } from '#/components/kit/FormSheet'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useImageChanges } from '../parts/imageChanges'
import type { QuantityMode } from '../parts/QuantityInput'
import type { SectionProps } from '../parts/SectionProps'
import type { ActivityProgress } from './orderProgress'
import { ProgressActivitySelect } from './ProgressActivitySelect'
import { ProgressEntryForm, type ProgressValues } from './ProgressEntryForm'
import { useSaveProgress } from './useSaveProgress'

interface AddProgressFlowProps extends SectionProps {
  progressOf: (activityId: number | undefined) => ActivityProgress
  onSaved: () => void
}

function trackAddProgress(activities: number, values: ProgressValues, budget: number): void {
  const track = (action: string, label: string) => LegacyAnalytics.track('Site Diary', action, label)
  track('Add Progress', activities > 1 ? 'Multiple Progress' : 'Single Progress')
  if (values.comment) track('Progress Tracking', 'Contains Comments')
  if (values.addImages.length > 0) track('Progress Tracking', 'Contains Photo')
  // A budget of 0 counts as none.
  if (!budget) track('Progress Tracking', 'Loose Progress')
}

/** First the activities, then one after the other what was done of each. */
export function AddProgressFlow({
  siteDiaryIdentifier,
  siteDiary,
  progressOf,
  onSaved,
}: AddProgressFlowProps) {
  const { cancel, done } = useFormSheet()
  const { saveProgress } = useSaveProgress(siteDiaryIdentifier)
  const toImageChanges = useImageChanges()
  const [chosen, setChosen] = useState<readonly ActivityEntityFragment[]>([])
  const [place, setPlace] = useState(0)
  // Held here and not in the form, so the choice of unit or percentage carries over to the next
  // activity.
  const [mode, setMode] = useState<QuantityMode>('unit')
  const activity = chosen[place]
  // `chosen` starts empty, so `chosen[0]` is undefined and the selection shows first.
  if (!activity)
    return <ProgressActivitySelect siteDiary={siteDiary} onCancel={cancel} onMultiSelect={setChosen} />

  const isLast = place === chosen.length - 1
  // Two ids are in use: progress is looked up by `activityId`, while the new entry below refers to
  // the activity by its `id`.
  const progress = progressOf(activity.activityId)
  const save = async (values: ProgressValues): Promise<boolean> => {
    // Pictures go first because the entry carries their addresses. Null means that one could not
    // be stored, and then no entry is written.
    const images = await toImageChanges(values)
    if (!images) return false
    const { unitValue: amount, comment } = values
    const entry = { activityId: activity.id, amount, comment, ...images }
    const isSaved = await saveProgress({ input: { addOrderActivityActuals: [entry] } }, { goesOn: !isLast })
    if (isSaved) trackAddProgress(chosen.length, values, progress.budget)
    return isSaved
  }
  // The key gives each activity a freshly mounted form, so nothing typed for one shows up in the
  // next.
  return (
    <ProgressEntryForm
      key={activity.id}
      title={t('siteDiary.quantities.addProgress')}
      activity={activity}
      place={
        chosen.length > 1
          ? t('siteDiary.bulkTimesheets.shiftTimesSlider.xOfY', place + 1, chosen.length)
          : undefined
      }
      progress={progress}
      mode={mode}
      onModeChange={setMode}
      onSave={save}
      onSaved={() => {
        // Runs after each saved activity, not just the last. With three chosen, `place` goes 0, 1,
        // 2 and the sheet closes after the third.
        onSaved()
        if (isLast) done()
        else setPlace(place + 1)
      }}
    />
  )
}
