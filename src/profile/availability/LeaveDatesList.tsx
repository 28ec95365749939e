import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { getLeaveRequestList } from '#/data/queryapi/reads/people'
import type { OlderLeaveRequest } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { leaveTypeLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { SnackBarStore } from '#/state/stores/SnackBarStore'
import { isoDatePart } from '#/util/dates'
import { dateInWords } from '#/util/inWords'
import { deleteLeave } from './deleteLeave'
import { trackAvailability } from './trackAvailability'
import './availability.css'

const dayText = (time: string) => dateInWords(DateTime.fromISO(isoDatePart(time)), 'ccc LLL, dd yyyy')

/** The worker's leave in the older design. */
export const LeaveDatesList = observer(function LeaveDatesList({ isReadonly }: { isReadonly: boolean }) {
  const [state, setState] = useState<'loading' | 'read' | 'failed'>('loading')
  const read = () => void getLeaveRequestList().then((found) => setState(found ? 'read' : 'failed'))
  useEffect(read, [])
  const readAgain = () => {
    PagedStore.leaveRequests.flushCache()
    setState('loading')
    read()
  }

  const { leaveRequests } = PagedStore
  const cards = leaveRequests.getData({}).filter((request) => request !== undefined)
  return (
    <div className="leave-dates">
      {!isReadonly && (
        <GlobalButton
          variant="outline"
          fullWidth
          buttonText={`+ ${t('myprofile.leaveRequest.addLeaveDates')}`}
          onClick={() => {
            trackAvailability('Add Leave Dates Opened')
            RouteStore.pushModal('/profile/availability/addLeaveRequest')
          }}
        />
      )}
      {state === 'failed' ? (
        <FailedList onRetry={readAgain} />
      ) : (
        <GroupedCardList
          isLoading={state === 'loading'}
          limit={leaveRequests.limit}
          cards={cards.map((request) =>
            toCard(request, isReadonly ? undefined : () => void askToDelete(request, readAgain)),
          )}
        />
      )}
    </div>
  )
})

const toCard = (
  { id, start_datetime, end_datetime, leave_type }: OlderLeaveRequest,
  onDelete?: () => void,
) => ({
  key: String(id),
  rows: [
    {
      text: `${dayText(start_datetime)} - ${dayText(end_datetime)}`,
      secondaryText: leave_type && leaveTypeLabel(leave_type),
    },
  ],
  actions: onDelete ? [{ label: 'Delete', onClick: onDelete }] : null,
})

/** `onFailed`: others have changed it, or the server may have deleted it, and only its answer was lost. */
async function askToDelete(request: OlderLeaveRequest, onFailed: () => void): Promise<void> {
  trackAvailability('Leave Dates Deleted')
  const what = t('myprofile.availability.leaveDates').toLowerCase()
  await DialogStore.open({
    rawTitle: `${t('Delete')} ${what}`,
    rawBody: t('message.areYouSureDelete', what),
    hasCancel: true,
    onCancelClick: () => trackAvailability('Leave Dates Delete Dialog Cancelled'),
    onSuccessClick: async () => {
      trackAvailability('Leave Dates Delete Dialog Acknowledged')
      const { success } = tellWhyNot(await deleteLeave(request))
      if (success)
        SnackBarStore.open({ isOpen: true, message: t('myprofile.availability.leaveDatesDeleted') })
      else onFailed()
    },
  })
}
