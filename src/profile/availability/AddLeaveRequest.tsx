import { DateTime } from 'luxon'
import { useEffect, useState } from 'react'
import { ActionBarScreen } from '#/components/classic/ActionBarScreen'
import { CancelButton } from '#/components/classic/CancelButton'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { getFutureAllocationList } from '#/data/queryapi/reads/allocations'
import { addLeaveRequest } from '#/data/queryapi/writes/profile'
import { Form, ValidationService } from '#/forms-engine'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { allocationDatesInRange, showAllocationConflictDialog, toLeaveRange } from './allocationConflicts'
import { leaveRequestFormFields, type LeaveRequestValue } from './leaveRequestFormFields'
import { trackAvailability } from './trackAvailability'
import './availability.css'

const today = () => DateTime.now().toISODate()

/** New leave in the older design. */
export function AddLeaveRequest() {
  const [fields] = useState(leaveRequestFormFields)
  const [choices] = useState(() => new AutocompleteFetch())
  const [validation] = useState(() => new ValidationService(undefined, choices))
  const [value, setValue] = useState<LeaveRequestValue>(() => ({
    start_datetime: today(),
    end_datetime: today(),
    leave_type: null,
  }))
  const [draft] = useState(() => crypto.randomUUID())
  const [isSubmitting, whileSubmitting] = useBusy()
  // For the check that follows.
  useEffect(() => void getFutureAllocationList(), [])

  const change = (next: LeaveRequestValue) => {
    trackChange(value, next)
    setValue(next)
  }
  const add = async () => {
    trackAvailability('Add Leave Dates Added')
    if (!validation.validate(fields, { ...value })) return
    const { actionId } = RouteStore
    const { startDatetime, endDatetime } = toLeaveRange(value.start_datetime, value.end_datetime)
    const send = async () => {
      trackAvailability('Add Leave Dates Conflicting Dialog Acknowledged')
      const days = { start_datetime: startDatetime, end_datetime: endDatetime }
      const { success } = await addLeaveRequest(
        { ...days, leave_type: { id: value.leave_type!.value } },
        draft,
      )
      if (success) void tellAndClose(actionId)
    }
    const askAndSend = async () =>
      showAllocationConflictDialog(await allocationDatesInRange(startDatetime, endDatetime), send, () =>
        trackAvailability('Add Leave Dates Conflicting Dialog Cancelled'),
      )
    await whileSubmitting(askAndSend())
  }
  const cancel = () => {
    trackAvailability('Add Leave Dates Cancelled')
    RouteStore.popModal()
  }

  return (
    <ActionBarScreen
      title="myprofile.leaveRequest.addLeaveDates"
      waiting={isSubmitting}
      onBackButtonPress={cancel}
    >
      <ActionBarScreen.Content className="add-leave">
        <Form
          metadata={fields}
          value={{ ...value }}
          onChange={(next) => change(next as unknown as LeaveRequestValue)}
          dataManager={choices}
          validationService={validation}
          icons={false}
          ordinalType="none"
        />
      </ActionBarScreen.Content>
      <ActionBarScreen.ActionBarButtons grow>
        <CancelButton isDisabled={isSubmitting} onClick={cancel} />
        <GlobalButton buttonText={t('Add')} isDisabled={isSubmitting} onClick={add} />
      </ActionBarScreen.ActionBarButtons>
    </ActionBarScreen>
  )
}

function trackChange(before: LeaveRequestValue, next: LeaveRequestValue): void {
  if (next.start_datetime !== before.start_datetime) trackAvailability('Add Leave Dates Start Date Selected')
  if (next.end_datetime !== before.end_datetime) trackAvailability('Add Leave Dates End Date Selected')
  const type = next.leave_type?.value
  if (type && type !== before.leave_type?.value)
    trackAvailability('Add Leave Dates Leave Type Selected', { leave_type_id: type })
}

/** The worker may have gone back in the meantime. */
async function tellAndClose(actionId: number): Promise<void> {
  await DialogStore.open({ title: 'Success', body: 'myprofile.leaveRequest.success' })
  trackAvailability('Add Leave Dates Success Dialog Acknowledged')
  if (RouteStore.actionId === actionId) RouteStore.popModal()
}
