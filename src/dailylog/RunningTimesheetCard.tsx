import { IonButton } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { ReadOnlyInfoText } from '#/components/kit/ReadOnlyInfoText'
import { getProjectActivityIds } from '#/components/kit/recommendedActivities'
import { cacheId } from '#/data/dashboard/cacheId'
import type { TimesheetCardFragment } from '#/data/dashboard/documents'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useOfflineOperationErrors } from '#/offline/queue/useOfflineOperationErrors'
import { formatTimesheetEntryCounts } from '#/timesheets/cards/entryCounts'
import { openTimesheetOrRetry } from '#/timesheets/openTimesheetOrRetry'
import { ActivitySummaryCard, CurrentActivityCard, TimesheetTaskCard } from '#/timesheets/cards/cards'
import { useRefusal } from '#/timesheets/pages/useRefusal'
import { isLabour, isOpen } from '#/timesheets/record/entries'
import { viewTrackingAllocation } from '#/allocations/trackingAllocationActions'
import { canWriteTimesheets, useTimesheetReadOnly } from '#/timesheets/readOnly'
import { ActivityPickerModal } from './ActivityPickerModal'
import { useTrackingActions } from './useTrackingActions'

interface WithTimesheet {
  timesheet: TimesheetCardFragment
}

/** A timesheet in the feed of the daily log: with the tracking while it runs, as a summary afterwards. */
export const RunningTimesheetCard = ({ timesheet }: WithTimesheet) =>
  timesheet.statusV2 === 'STARTED' ? (
    <TrackedTimesheet timesheet={timesheet} />
  ) : (
    <FinishedTimesheet timesheet={timesheet} />
  )

const toTime = (text: string | null) => (text ? DateTime.fromISO(text) : null)

/** The running entry with the buttons of the tracking under it. */
function TrackedTimesheet({ timesheet }: WithTimesheet) {
  const { offline } = useOffline()
  const [isChoosing, setChoosing] = useState(false)
  const { loading, startActivity, startBreak, checkOut } = useTrackingActions()
  const { id: timesheetId, trackingAllocation, site } = timesheet
  const last = timesheet.activities?.at(-1)
  const activity = timesheet.activities?.findLast(isLabour)?.activity ?? null
  const isRunning = !!last && isOpen(last)
  const isWorking = last?.__typename !== 'Break'
  const isDisabled = !canWriteTimesheets(offline)
  const refusal = useRefusal(timesheetId)

  const openAllocation = () => trackingAllocation && viewTrackingAllocation(trackingAllocation.id)
  const choose = () => {
    if (isRunning) LegacyAnalytics.track('DailyLog', 'List', 'Check-in Start New Activity')
    setChoosing(true)
  }
  const card = {
    highlight: true,
    currentActivityType: last?.__typename ?? 'Labour',
    activityName: activity?.name,
    onClick: openAllocation,
  }
  return (
    <>
      <InlineNotice severity="alert" message={refusal?.join(' ')} />
      {isRunning ? (
        <CurrentActivityCard
          {...card}
          lastActivityStartAt={DateTime.fromISO(last.startAt!)}
          isButtonDisabled={isDisabled}
          onNewActivity={() => setChoosing(true)}
          onEndBreak={() => void startActivity({ timesheetId, activity })}
        />
      ) : (
        <ActivitySummaryCard
          {...card}
          startAt={toTime(timesheet.startAt)}
          endAt={toTime(timesheet.endAt)}
          payableTime={timesheet.payableHours ?? 0}
        />
      )}
      <div className="tracking-buttons">
        {(isWorking || !isRunning) && (
          <>
            <IonButton fill="outline" disabled={isDisabled} onClick={() => void startBreak(timesheetId)}>
              {t('timesheet.startBreak.button')}
            </IonButton>
            <IonButton fill="outline" disabled={isDisabled} onClick={choose}>
              {t('timesheet.newActivity.button')}
            </IonButton>
          </>
        )}
        <IonButton
          disabled={isDisabled || (loading && !offline)}
          onClick={() => void checkOut({ timesheetId, allocationId: trackingAllocation?.id })}
        >
          {t('timesheet.checkOut.button')}
        </IonButton>
      </div>
      <ActivityPickerModal
        isOpen={isChoosing}
        getRecommendedIds={() => (site?.project ? getProjectActivityIds(site.project.id) : [])}
        onStart={(chosen) => void startActivity({ timesheetId, activity: chosen })}
        onClose={() => setChoosing(false)}
      />
    </>
  )
}

function FinishedTimesheet({ timesheet }: WithTimesheet) {
  const { offline } = useOffline()
  const { offlineErrors, failedOperation } = useOfflineOperationErrors(cacheId('Timesheet', timesheet.id))
  const { locked, readonly, modifiedByOther } = useTimesheetReadOnly(timesheet)
  const counts = {
    activityCount: timesheet.activityCount,
    assetCount: timesheet.assetTimes?.length,
    breakCount: timesheet.breakCount,
  }
  return (
    <>
      <TimesheetTaskCard
        status={timesheet.statusV2 ?? 'PENDING_SUBMISSION'}
        highlight={timesheet.statusV2 === 'PENDING_SUBMISSION'}
        error={!offline && !!offlineErrors}
        date={timesheet.date}
        roleName={timesheet.workerRole?.name}
        shiftStart={toTime(timesheet.startAt)}
        shiftEnd={toTime(timesheet.endAt)}
        payableTime={timesheet.payableHours ?? 0}
        shiftSummary={formatTimesheetEntryCounts(
          Object.fromEntries(Object.entries(counts).filter(([, count]) => count)),
        )}
        onClick={() => openTimesheetOrRetry(timesheet.id, failedOperation)}
      />
      {readonly && modifiedByOther && (
        <ReadOnlyInfoText infoText={t('timesheet.readOnly.updatedBy', modifiedByOther)} isLockIcon={locked} />
      )}
    </>
  )
}
