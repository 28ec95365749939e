import { IonButton, IonSpinner } from '@ionic/react'
import { useEffect, useState } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Typography } from '#/components/classic/Typography'
import type { QueryResult } from '#/data/clients/GraphQLBatchClient'
import { getFutureAllocationList } from '#/data/queryapi/reads/allocations'
import { getProfile } from '#/data/queryapi/reads/people'
import type { Profile, Unavailability } from '#/data/queryapi/records'
import { updateUnavailability } from '#/data/queryapi/writes/profile'
import { saveEdit } from '#/data/writing/saveEdit'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { whileSessionLasts } from '#/state/session'
import { SnackBarStore } from '#/state/stores/SnackBarStore'
import { weekdays } from '#/util/weekdays'
import { useNewestProfile } from '../useNewestProfile'
import { showAllocationConflictDialog, weekdaysWithAllocations } from './allocationConflicts'
import { trackAvailability } from './trackAvailability'
import './availability.css'

const defaultUnavailability = Object.fromEntries(weekdays.map((day) => [day, false])) as Unavailability

const daysOff = (profile: Profile): Unavailability => ({
  ...defaultUnavailability,
  ...profile.unavailability,
})

/** The days of the week on which the worker can be asked to work. */
export function DaysAvailableEditor(props: { isReadonly: boolean }) {
  const { profile, retry } = useNewestProfile()
  // For the check that follows.
  useEffect(() => void getFutureAllocationList(), [])

  if (profile === null) return <FailedList onRetry={retry} />
  return (
    <div className="days-available">
      <Typography color="hint">{t('myprofile.availability.selectDays')}</Typography>
      {/* Days that were never read must not be written over. */}
      {profile ? (
        <Days known={daysOff(profile)} isReadonly={props.isReadonly} />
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

const nameOf = (day: string) => t(day[0]!.toUpperCase() + day.slice(1))

function Days({ known, isReadonly }: { known: Unavailability; isReadonly: boolean }) {
  const [saved, setSaved] = useState(known)
  const [selectedDays, setSelectedDays] = useState(saved)
  /** The server may have the last try all the same: who takes it back has something to save. */
  const [hasFailed, setFailed] = useState(false)
  const [isSubmitting, whileSubmitting] = useBusy()
  const hasChanged = weekdays.some((day) => selectedDays[day] !== saved[day])
  const toggle = ({ value: day }: { value: keyof Unavailability }) =>
    setSelectedDays((before) => ({ ...before, [day]: !before[day] }))

  const send = async () => {
    const answer = await saveEdit<Unavailability, Unavailability, QueryResult<unknown>>({
      found: saved,
      own: selectedDays,
      toFields: (days) => days,
      describe: () => nameOf,
      async read() {
        const profile = await getProfile.anew()
        return profile && daysOff(profile)
      },
      // All days are sent: those of others as they have left them.
      async send(wanted) {
        const result = await updateUnavailability(wanted)
        if (result.success) {
          setSaved(wanted)
          setSelectedDays(wanted)
          SnackBarStore.open({ isOpen: true, message: t('myprofile.availability.updated') })
        }
        return result
      },
    })
    setFailed(!tellWhyNot(answer).success)
  }
  const save = async () => {
    trackAvailability('Days Available Saved')
    await showAllocationConflictDialog(
      await weekdaysWithAllocations(selectedDays),
      () => {
        trackAvailability('Days Available Conflicting Dialog Acknowledged')
        return whileSessionLasts(send)
      },
      () => trackAvailability('Days Available Conflicting Dialog Cancelled'),
    )
  }

  return (
    <>
      <CheckboxList
        items={weekdays.map((day) => ({ value: day, text: nameOf(day), isChecked: !selectedDays[day] }))}
        checkedValuesAdded={toggle}
        checkedValuesRemoved={toggle}
        isDisabled={isReadonly || isSubmitting}
      />
      {!isReadonly && (
        <IonButton
          expand="block"
          disabled={isSubmitting || !(hasChanged || hasFailed)}
          onClick={() => void whileSubmitting(save())}
        >
          {isSubmitting ? <IonSpinner name="crescent" /> : t('Save')}
        </IonButton>
      )}
    </>
  )
}
