import { useState } from 'react'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { useFormSheet } from '#/components/kit/FormSheet'
import { getUnitOfMeasureActivityIds } from '#/components/kit/recommendedActivities'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useImageChanges } from '../parts/imageChanges'
import type { QuantityMode } from '../parts/QuantityInput'
import type { SectionProps } from '../parts/SectionProps'
import type { ActivityProgress } from './orderProgress'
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
  if (!budget) track('Progress Tracking', 'Loose Progress')
}

/** The measured activities that the diary does not tell of yet: first those of the order, then all others. */
function activitiesToChoose({ siteDiary }: Pick<SectionProps, 'siteDiary'>) {
  const tracked = (siteDiary.orderActivityActuals ?? []).map(({ activity }) => activity?.id)
  const ofOrder = (siteDiary.order?.orderActivities?.edges ?? [])
    .map(({ node }) => node.activity)
    .flatMap((activity) => (activity?.unitOfMeasureLabel ? activity.id : []))
  return {
    recommendedActivityIds: ofOrder.filter((id) => !tracked.includes(id)),
    otherActivityIds: getUnitOfMeasureActivityIds().filter(
      (id) => !tracked.includes(id) && !ofOrder.includes(id),
    ),
  }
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
  const [choice] = useState(() => activitiesToChoose({ siteDiary }))
  const [chosen, setChosen] = useState<readonly ActivityEntityFragment[]>([])
  const [place, setPlace] = useState(0)
  const [mode, setMode] = useState<QuantityMode>('unit')
  const activity = chosen[place]
  if (!activity)
    return (
      <ActivityPicker viewContext="modal" showUnits {...choice} onBack={cancel} onMultiSelect={setChosen} />
    )

  const isLast = place === chosen.length - 1
  const progress = progressOf(activity.activityId)
  const save = async (values: ProgressValues): Promise<boolean> => {
    const images = await toImageChanges(values)
    if (!images) return false
    const { unitValue: amount, comment } = values
    const entry = { activityId: activity.id, amount, comment, ...images }
    const isSaved = await saveProgress({ input: { addOrderActivityActuals: [entry] } }, { goesOn: !isLast })
    if (isSaved) trackAddProgress(chosen.length, values, progress.budget)
    return isSaved
  }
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
        onSaved()
        if (isLast) done()
        else setPlace(place + 1)
      }}
    />
  )
}
