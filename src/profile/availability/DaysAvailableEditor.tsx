import { IonButton, IonSpinner } from '@ionic/react'
import { useEffect, useState } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Typography } from '#/components/classic/Typography'
import { getFutureAllocationList } from '#/data/queryapi/reads/allocations'
import { getProfile } from '#/data/queryapi/reads/people'
import type { Profile, Unavailability } from '#/data/queryapi/records'
import { updateUnavailability } from '#/data/queryapi/writes/profile'
import { t } from '#/foundation/texts/translator'
import { SnackBarStore } from '#/state/stores/SnackBarStore'
import { weekdays } from '#/util/weekdays'
import { showAllocationConflictDialog, weekdaysWithAllocations } from './allocationConflicts'
import { trackAvailability } from './trackAvailability'
import './availability.css'

const defaultUnavailability = Object.fromEntries(weekdays.map((day) => [day, false])) as Unavailability

/** The days of the week on which the worker can be asked to work. */
export function DaysAvailableEditor(props: { isReadonly: boolean }) {
  const [saved, setSaved] = useState<Unavailability>()
  const [hasFailed, setFailed] = useState(false)
  const take = (profile: Profile | null) => {
    if (profile) setSaved({ ...defaultUnavailability, ...profile.unavailability })
    setFailed(!profile)
  }
  useEffect(() => {
    // For the check that follows.
    void getFutureAllocationList()
    void getProfile().then(take)
  }, [])

  if (hasFailed) return <FailedList onRetry={() => void getProfile().then(take)} />
  return (
    <div className="days-available">
      <Typography color="hint">{t('myprofile.availability.selectDays')}</Typography>
      {/* Days that were never read must not be written over. */}
      {saved ? (
        <Days saved={saved} onSaved={setSaved} isReadonly={props.isReadonly} />
      ) : (
        <CheckboxList
          items={[]}
          loadingRowsCount={weekdays.length}
          checkedValuesAdded={() => {}}
          checkedValuesRemoved={() => {}}
        />
      )}
    </div>
  )
}

interface DaysProps {
  saved: Unavailability
  onSaved: (unavailability: Unavailability) => void
  isReadonly: boolean
}

const nameOf = (day: string) => t(day[0]!.toUpperCase() + day.slice(1))

function Days({ saved, onSaved, isReadonly }: DaysProps) {
  const [edited, setEdited] = useState(saved)
  const [isSubmitting, setSubmitting] = useState(false)
  const hasChanged = weekdays.some((day) => edited[day] !== saved[day])
  const toggle = ({ value: day }: { value: keyof Unavailability }) =>
    setEdited((before) => ({ ...before, [day]: !before[day] }))

  const send = async () => {
    trackAvailability('Days Available Conflicting Dialog Acknowledged')
    const { success } = await updateUnavailability(edited)
    setSubmitting(false)
    if (!success) return
    onSaved(edited)
    SnackBarStore.open({ isOpen: true, message: t('myprofile.availability.updated') })
  }
  const save = async () => {
    trackAvailability('Days Available Saved')
    setSubmitting(true)
    await showAllocationConflictDialog(await weekdaysWithAllocations(edited), send, () => {
      trackAvailability('Days Available Conflicting Dialog Cancelled')
      setSubmitting(false)
    })
  }

  return (
    <>
      <CheckboxList
        items={weekdays.map((day) => ({ value: day, text: nameOf(day), isChecked: !edited[day] }))}
        checkedValuesAdded={toggle}
        checkedValuesRemoved={toggle}
        isDisabled={isReadonly || isSubmitting}
      />
      {!isReadonly && (
        <IonButton expand="block" disabled={isSubmitting || !hasChanged} onClick={() => void save()}>
          {isSubmitting ? <IonSpinner name="crescent" /> : t('Save')}
        </IonButton>
      )}
    </>
  )
}
