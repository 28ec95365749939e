import { useState } from 'react'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { getUnitOfMeasureActivityIds } from '#/components/kit/recommendedActivities'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import type { SectionProps } from '../parts/SectionProps'

type Diary = Pick<SectionProps, 'siteDiary'>

/** The measured activities that the diary does not tell of yet: first those of the order, then all others. */
function activitiesToChoose({ siteDiary }: Diary) {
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

interface ProgressActivitySelectProps extends Diary {
  onCancel: () => void
  onMultiSelect: (activities: readonly ActivityEntityFragment[]) => void
}

/** Of which activities somebody wants to tell what was done. */
export function ProgressActivitySelect({ siteDiary, onCancel, onMultiSelect }: ProgressActivitySelectProps) {
  const [choice] = useState(() => activitiesToChoose({ siteDiary }))
  return (
    <ActivityPicker
      viewContext="modal"
      showUnits
      {...choice}
      onBack={onCancel}
      onMultiSelect={onMultiSelect}
    />
  )
}
