/*
 * Shows one asset time: which asset, and whether it follows the timesheet's hours or has its own.
 * The toggle decides the rest: switched on, it clears both times; switched off, it fills in an
 * hour to start from, and the time fields and the duration appear. Changes go up through
 * `onDetailsChange`, come back in `assetTime` and are checked against the timesheet on each
 * render.
 */
import { IonItem, IonToggle } from '@ionic/react'
import { DateTime } from 'luxon'
import { isOffDay } from '#/util/timeRanges'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import type { AssetTimeFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { getDefaultActivityStartAt } from '../../creation/defaultTimes'
import { validateAssetTime } from '../../record/overlaps'
import { timesheetZone } from '../../record/zones'
import { Duration, EntryForm, FormSection } from '../EntryForm'
import { EntryTimes } from '../EntryTimes'
import { askAboutEntry } from '../askAboutEntry'
import type { AssetTimeSectionProps } from './AssetTimeSection'

interface AssetTimeFormProps extends Pick<AssetTimeSectionProps, 'timesheet'> {
  assetTime: AssetTimeFragment
  onDetailsChange: (fields: Partial<AssetTimeFragment>) => void
  onAssetSelect: () => void
  onSave: () => void
  /** Given for one that is there already. */
  onDelete?: () => void
  onClose: () => void
}

/** Where an asset's own hour begins: after the last asset, or with the shift. */
function ownTimes({ date, startAt, assetTimes }: AssetTimeFormProps['timesheet']) {
  // The first value that is there wins: the end of the last asset time, the timesheet's start,
  // then the default for the date. Last means last in the list, not latest in time. If that one
  // follows the timesheet, its end was cleared by the toggle, and the timesheet's start is used.
  const start = assetTimes?.at(-1)?.endAt ?? startAt ?? getDefaultActivityStartAt(false, date, [])
  // An end of 10:00 gives 10:00 to 11:00, and 23:30 runs to 00:30 on the next day.
  return { startAt: start, endAt: DateTime.fromISO(start).plus({ hours: 1 }).toISO() }
}

export function AssetTimeForm(props: AssetTimeFormProps) {
  const { timesheet, assetTime, onDetailsChange, onAssetSelect, onSave, onDelete, onClose } = props
  const { date } = timesheet
  const { asset, useTimesheetTime, startAt, endAt } = assetTime
  // Just the first issue is shown, and it blocks applying. An empty result leaves `error`
  // undefined; an asset is still needed then.
  const [error] = validateAssetTime(timesheet, assetTime)
  // One condition for the time fields, the duration and the overnight question: the asset has its
  // own hours and both times are there.
  const own = !useTimesheetTime && startAt && endAt ? { startAt, endAt } : null
  // An asset that follows the timesheet is not asked about, even if the timesheet itself runs past
  // midnight.
  const isOvernight = !!own && isOffDay(date, own.startAt, own.endAt)

  return (
    <EntryForm
      title={t('timesheet.addAssetTimeTitle')}
      onClose={onClose}
      onApply={() => (isOvernight ? askAboutEntry('overnightAsset', onSave) : onSave())}
      canApply={!!asset && !error}
      error={error}
      deleteText={t('timesheet.deleteAsset')}
      onDelete={onDelete && (() => askAboutEntry('deleteAsset', onDelete))}
    >
      <FormSection title={t('Asset')}>
        <ItemSelectField
          noLine
          label={t('timesheet.assetNameLabel')}
          value={asset?.name}
          placeholder={t('timesheet.selectAsset')}
          onClick={onAssetSelect}
        />
      </FormSection>
      <FormSection title={t('Time')}>
        <IonItem className="card-list-item" lines={own ? 'inset' : 'none'}>
          <IonToggle
            justify="space-between"
            checked={!!useTimesheetTime}
            onIonChange={({ detail: { checked } }) =>
              onDetailsChange({
                useTimesheetTime: checked,
                ...(checked ? { startAt: null, endAt: null } : ownTimes(timesheet)),
              })
            }
          >
            {t('timesheet.assetUseTimeSheetTimeInputLabel')}
          </IonToggle>
        </IonItem>
        {own && (
          <EntryTimes
            {...own}
            surroundings={{ date, zone: timesheetZone(timesheet.id), near: [timesheet] }}
            within={timesheet}
            hasError={!!error}
            onChange={onDetailsChange}
          />
        )}
      </FormSection>
      {own && <Duration {...own} />}
    </EntryForm>
  )
}
