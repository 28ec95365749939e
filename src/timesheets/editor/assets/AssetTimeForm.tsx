import { IonItem, IonToggle } from '@ionic/react'
import { DateTime } from 'luxon'
import { isoDatePart } from '#/util/dateFormatters'
import { endsBeforeOrOnOtherDay, isOffDay, keepEndWithinDay } from '#/util/timeRanges'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { TimeField } from '#/components/kit/TimeField'
import type { AssetTimeFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { getDefaultActivityStartAt } from '../../creation/defaultTimes'
import { validateAssetTime } from '../../record/overlaps'
import { timesheetZone } from '../../record/zones'
import { Duration, EntryForm, FormSection } from '../EntryForm'
import { StartFields } from '../StartFields'
import { useEntryQuestion } from '../useEntryQuestion'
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
  const start = assetTimes?.at(-1)?.endAt ?? startAt ?? getDefaultActivityStartAt(false, date, [])
  return { startAt: start, endAt: DateTime.fromISO(start).plus({ hours: 1 }).toISO() }
}

export function AssetTimeForm(props: AssetTimeFormProps) {
  const { timesheet, assetTime, onDetailsChange, onAssetSelect, onSave, onDelete, onClose } = props
  const { date } = timesheet
  const { asset, useTimesheetTime, startAt, endAt } = assetTime
  const { ask, dialog } = useEntryQuestion()
  const [error] = validateAssetTime({
    timesheetId: timesheet.id,
    timesheetDate: date,
    timesheetStartAt: timesheet.startAt,
    timesheetEndAt: timesheet.endAt,
    timesheetAssetTimes: timesheet.assetTimes ?? [],
    assetTimeToCheck: assetTime,
  })
  const own = !useTimesheetTime && startAt && endAt ? { startAt, endAt } : null
  const isOvernight =
    !!own && (endsBeforeOrOnOtherDay(own.startAt, own.endAt) || isOffDay(date, own.startAt, own.endAt))

  return (
    <EntryForm
      title={t('timesheet.addAssetTimeTitle')}
      onClose={onClose}
      onApply={() => (isOvernight ? ask('overnightAsset', onSave) : onSave())}
      canApply={!!asset && !error}
      error={error}
      deleteText={t('timesheet.deleteAsset')}
      onDelete={onDelete && (() => ask('deleteAsset', onDelete))}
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
        {own && <OwnTimes {...own} timesheet={timesheet} hasError={!!error} onChange={onDetailsChange} />}
      </FormSection>
      {own && <Duration {...own} />}
      {dialog}
    </EntryForm>
  )
}

interface OwnTimesProps extends Pick<AssetTimeFormProps, 'timesheet'> {
  startAt: string
  endAt: string
  hasError: boolean
  onChange: AssetTimeFormProps['onDetailsChange']
}

function OwnTimes({ timesheet, startAt, endAt, hasError, onChange }: OwnTimesProps) {
  return (
    <>
      <StartFields
        hasDay
        surroundings={{ date: timesheet.date, zone: timesheetZone(timesheet.id), near: [timesheet] }}
        startAt={startAt}
        endAt={endAt}
        min={timesheet.startAt}
        max={timesheet.endAt}
        hasError={hasError}
        onChange={(start) => onChange({ startAt: start, endAt: keepEndWithinDay(start, endAt) })}
      />
      <TimeField
        noLine
        label={t('timesheet.assetEndTime')}
        value={endAt}
        hasError={hasError}
        onChange={(time) => onChange({ endAt: keepEndWithinDay(startAt, `${isoDatePart(startAt)}T${time}`) })}
      />
    </>
  )
}
