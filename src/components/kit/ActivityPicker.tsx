import { IonButton } from '@ionic/react'
import { useState } from 'react'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { ActivityPickerList } from './ActivityPickerList'
import { PickerFrame, type ViewContext } from './PickerFrame'
import { ShowOthersRow } from './ShowOthersRow'

export interface ActivityPickerProps {
  viewContext?: ViewContext
  onBack?: () => void
  /** Global ids, in the order to show them; shown before all others. */
  recommendedActivityIds?: readonly string[]
  /** All the others without it. */
  otherActivityIds?: readonly string[]
  /** Highlighted until something is chosen here. */
  selectedActivityIdOrDbId?: string | number | null
  /** The choice: at once, or with `confirmSelect` after the button. */
  onSelect?: (activity: ActivityEntityFragment) => void
  /** The text of a button that confirms the choice. */
  confirmSelect?: string
  /** Lets several be chosen. */
  onMultiSelect?: (activities: ActivityEntityFragment[]) => void
  defaultActivity?: ActivityEntityFragment | null
  onSearch?: (text: string) => void
  showUnits?: boolean
}

const none: readonly string[] = []

/** The one place to choose a work activity, as a page or inside a modal. */
export function ActivityPicker({
  viewContext = 'page',
  onBack,
  recommendedActivityIds = none,
  otherActivityIds,
  selectedActivityIdOrDbId,
  onSelect,
  confirmSelect,
  onMultiSelect,
  defaultActivity,
  onSearch,
  showUnits = false,
}: ActivityPickerProps) {
  const [chosen, setChosen] = useState(defaultActivity ? [defaultActivity] : [])
  const [search, setSearch] = useState('')
  const [showsOthers, setShowsOthers] = useState(false)
  const hasRecommended = recommendedActivityIds.length > 0

  const tap = (activity: ActivityEntityFragment) => {
    if (onMultiSelect) {
      const others = chosen.filter(({ id }) => id !== activity.id)
      setChosen(others.length < chosen.length ? others : [...chosen, activity])
    } else if (confirmSelect) setChosen([activity])
    else onSelect?.(activity)
  }

  const confirm = () => {
    if (onMultiSelect) onMultiSelect(chosen)
    else onSelect?.(chosen[0])
  }

  const highlighted = chosen.length > 0 ? chosen.map(({ id }) => id) : [selectedActivityIdOrDbId]
  const list = {
    search,
    showUnits,
    onTap: tap,
    isHighlighted: ({ id, activityId }: ActivityEntityFragment) =>
      highlighted.some((each) => each === id || String(each) === String(activityId)),
  }

  return (
    <PickerFrame
      viewContext={viewContext}
      title={t('timesheet.activityTitle')}
      onBack={onBack}
      backText={t('Cancel')}
      actions={
        (confirmSelect || onMultiSelect) && (
          <IonButton fill="solid" color="primary" disabled={chosen.length === 0} onClick={confirm}>
            {confirmSelect ?? t('Next')}
          </IonButton>
        )
      }
      searchPlaceholder={t('timesheet.activity.searchPlaceholder')}
      onSearch={(text) => {
        setSearch(text)
        onSearch?.(text)
      }}
    >
      {hasRecommended && (
        <ActivityPickerList
          {...list}
          header={t('timesheet.activities.recommended')}
          activityIds={recommendedActivityIds}
          inGivenOrder
          footer={
            !showsOthers && (
              <ShowOthersRow
                text={t('timesheet.activities.other.show')}
                onClick={() => setShowsOthers(true)}
              />
            )
          }
        />
      )}
      {(!hasRecommended || showsOthers) && (
        <ActivityPickerList
          {...list}
          header={hasRecommended ? t('timesheet.activities.other') : undefined}
          activityIds={otherActivityIds}
          excludeActivityIds={recommendedActivityIds}
        />
      )}
    </PickerFrame>
  )
}
