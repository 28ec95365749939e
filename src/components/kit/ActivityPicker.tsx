import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonItem,
  IonPage,
  IonSearchbar,
  IonTitle,
  IonToolbar,
} from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { Fragment, useState } from 'react'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { ActivityPickerList } from './ActivityPickerList'
import './ActivityPicker.css'

export interface ActivityPickerProps {
  viewContext?: 'page' | 'modal'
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
  const isModal = viewContext === 'modal'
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

  const Frame = isModal ? Fragment : IonPage
  return (
    <Frame>
      <IonHeader>
        <IonToolbar>
          <IonButtons slot="start">
            {isModal ? (
              <IonButton fill="clear" color="primary" onClick={onBack}>
                {t('Cancel')}
              </IonButton>
            ) : (
              <IonButton
                fill="clear"
                className="temp-back-button"
                aria-label={t('error.back')}
                onClick={onBack}
              >
                <IonIcon slot="icon-only" icon={chevronBack} />
              </IonButton>
            )}
          </IonButtons>
          <IonTitle className={isModal ? 'headline-4' : 'headline-3'}>
            {t('timesheet.activityTitle')}
          </IonTitle>
          {(confirmSelect || onMultiSelect) && (
            <IonButtons slot="end">
              <IonButton fill="solid" color="primary" disabled={chosen.length === 0} onClick={confirm}>
                {confirmSelect ?? t('Next')}
              </IonButton>
            </IonButtons>
          )}
        </IonToolbar>
        <IonToolbar>
          <IonSearchbar
            debounce={500}
            placeholder={t('timesheet.activity.searchPlaceholder')}
            onIonInput={(event) => {
              const text = event.detail.value ?? ''
              setSearch(text)
              onSearch?.(text)
            }}
          />
        </IonToolbar>
      </IonHeader>
      <IonContent>
        {hasRecommended && (
          <ActivityPickerList
            {...list}
            header={t('timesheet.activities.recommended')}
            activityIds={recommendedActivityIds}
            inGivenOrder
            footer={
              !showsOthers && (
                <IonItem button detail={false} lines="none" onClick={() => setShowsOthers(true)}>
                  <div className="show-other-activities">{t('timesheet.activities.other.show')}</div>
                </IonItem>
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
      </IonContent>
    </Frame>
  )
}
