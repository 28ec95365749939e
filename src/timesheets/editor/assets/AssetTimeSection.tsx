/*
 * Lists the assets used on a timesheet and runs the sheet in which one is added, changed or
 * deleted. `open` puts the chosen asset time into `edited`, or undefined for a new one, and `save`
 * reads the same state to tell a change from an addition. Edits go to the record functions, while
 * the cards are drawn from the `timesheet` prop, so the list changes when the parent passes a new
 * one.
 */
import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatTimeRange } from '#/util/dateFormatters'
import { isOffDay } from '#/util/timeRanges'
import { Sheet } from '#/components/kit/Sheet'
import type { AssetTimeFragment, TimesheetFragment } from '#/data/dashboard/documents'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { addAssetTime, evictAssetTime, writeEntry } from '../../record/edits'
import { timesheetZone } from '../../record/zones'
import { EntryCard } from '../EntryCard'
import { useOpenSheet } from '../openSheets'
import { AssetTimeEditorModal } from './AssetTimeEditorModal'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SectionButton, SectionButtons } from '../SectionButtons'

export interface AssetTimeSectionProps {
  /**
   * `startAt` and `endAt` are needed because an asset time that follows the timesheet has none of
   * its own to judge by.
   */
  timesheet: Pick<TimesheetFragment, 'id' | 'date' | 'startAt' | 'endAt' | 'assetTimes'> & {
    workerRole: { workerRoleId: number } | null
  }
  /** By asset time. */
  assetTimeValidationIssues?: Record<string, string[]>
  /** Global ids of the assets to offer first. */
  recommendedAssetIds?: readonly string[]
  /**
   * Takes away the add button and the taps on the cards; the cards look the same otherwise.
   */
  readOnly?: boolean
}

/** The plant, vehicles and equipment that were used, and for how long. */
export function AssetTimeSection({
  timesheet,
  assetTimeValidationIssues = {},
  recommendedAssetIds,
  readOnly = false,
}: AssetTimeSectionProps) {
  const { id, date, startAt, endAt } = timesheet
  const assetTimes = timesheet.assetTimes ?? []
  const [edited, setEdited] = useState<AssetTimeFragment>()
  const [isOpen, setOpen] = useState(false)
  useOpenSheet(isOpen)
  const toast = useToast()
  const close = () => setOpen(false)

  const open = (assetTime?: AssetTimeFragment) => {
    if (assetTime) LegacyAnalytics.track('Timesheet', 'Asset', 'Opened')
    else LegacyAnalytics.track('DailyLog', 'Timesheet', 'Add Asset')
    // Set for a new one too: a value left from the last opening would make `save` take the new
    // asset time for a change of the old one.
    setEdited(assetTime)
    setOpen(true)
  }
  const save = (assetTime: AssetTimeFragment) => {
    if (edited) {
      // A change needs no list, as the asset time is in the record already; the zone is looked up
      // by the timesheet's id.
      writeEntry(assetTime, timesheetZone(id))
      toast.success(t('timesheet.toast.assetTimeChangesApplied'))
    } else {
      // An addition also gets the present list, which the new asset time has to join.
      addAssetTime(id, assetTimes, assetTime)
      toast.success(t('timesheet.toast.newAssetTimeAdded'))
    }
    close()
  }

  return (
    <>
      {assetTimes.length > 0 && <SectionHeader text={t('Assets')} />}
      {assetTimes.map((time) => {
        // The times by which overnight is judged. With a timesheet from 18:00 to 02:00, an asset
        // that follows it is marked as overnight although its own times are null, while its card
        // shows a label instead of a range.
        const range = time.useTimesheetTime ? { startAt, endAt } : time
        return (
          <EntryCard
            key={time.id}
            name={time.asset?.name}
            times={
              time.useTimesheetTime || !time.startAt || !time.endAt
                ? t('timesheet.assetTime.useTimesheetTimeCardLabel')
                : formatTimeRange(time.startAt, time.endAt)
            }
            isOvernight={!!range.startAt && !!range.endAt && isOffDay(date, range.startAt, range.endAt)}
            error={assetTimeValidationIssues[time.id]?.[0]}
            onClick={readOnly ? undefined : () => open(time)}
          />
        )
      })}
      {!readOnly && (
        <SectionButtons>
          <SectionButton text={`+ ${t('timesheet.asset.add')}`} onClick={() => open()} />
        </SectionButtons>
      )}
      <Sheet isOpen={isOpen} onClose={close}>
        <AssetTimeEditorModal
          timesheet={timesheet}
          workerRoleDbId={timesheet.workerRole?.workerRoleId}
          recommendedAssetIds={recommendedAssetIds}
          editAssetTime={edited}
          onSave={save}
          onDelete={(assetTime) => {
            // The sheet is told to close before the asset time it shows is evicted from the cache.
            close()
            evictAssetTime(assetTime)
          }}
          closeModal={close}
        />
      </Sheet>
    </>
  )
}
