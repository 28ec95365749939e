import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { t } from '#/foundation/texts/translator'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import type { CrewShift, CrewTimesheet } from './CrewAllocationStore'

export interface CrewActivity {
  activity: SelectableItem | null
  /** "HH:mm" */
  start: string
  end: string
}

export interface CrewTimesheetValues {
  activities: CrewActivity[]
  /** Minutes, as typed. */
  breakTime: string
  allowances: readonly number[]
  comments: string
}

export const emptyActivity: CrewActivity = { activity: null, start: '', end: '' }

const timeOfDay = (time: string) => /T(\d\d:\d\d)/.exec(time)?.[1] ?? ''

/** What all shifts have in common, or nothing. */
function common<Value>(shifts: readonly CrewShift[], read: (shift: CrewShift) => Value): Value | undefined {
  const [first, ...others] = shifts.map(read)
  return others.every((other) => other === first) ? first : undefined
}

export const commonProject = (shifts: readonly CrewShift[]) =>
  common(shifts, ({ order }) => order.project?.id)

export const newCrewTimesheet = (shifts: readonly CrewShift[]): CrewTimesheetValues => ({
  activities: [
    {
      activity: null,
      start: common(shifts, (shift) => timeOfDay(shift.start_time)) ?? '',
      end: common(shifts, (shift) => timeOfDay(shift.end_time)) ?? '',
    },
  ],
  breakTime: String(Number(AppStore.platformSettings[PlatformSettingKey.defaultTimesheetBreaktime]) || 0),
  allowances: [],
  comments: '',
})

/** By the names of the fields; each activity needs its times. */
export function validateCrewTimesheet({ activities }: CrewTimesheetValues) {
  const missing = t('formValidation.isRequired')
  const errors = activities.map((row) =>
    Object.fromEntries(Object.entries(row).flatMap(([name, value]) => (value ? [] : [[name, missing]]))),
  )
  return errors.some((row) => Object.keys(row).length > 0) ? { activities: errors } : {}
}

export const toCrewTimesheet = (values: CrewTimesheetValues, date: string): CrewTimesheet => ({
  submitted_date: date,
  activities: values.activities.map(({ activity, start, end }) => ({
    activity: { id: activity!.value },
    start_time: start,
    end_time: end,
  })),
  break_time: Math.max(0, Math.round(Number(values.breakTime) || 0)),
  allowances: values.allowances.map((id) => ({ id })),
  comments: values.comments,
})
