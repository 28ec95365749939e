import { t } from '#/foundation/texts/translator'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { MINUTES_PER_HOUR } from './diaryTime'

export interface BreakOption {
  /** Minutes. */
  value: number
  primary: string
}

const option = (value: number): BreakOption => ({ value, primary: `${value} ${t('Minutes')}` })

export const getDefaultBreakMinutes = (): number =>
  Number(AppStore.platformSettings[PlatformSettingKey.defaultTimesheetBreaktime]) || 0

/** From no break to some hours, in steps of minutes, with the tenant's usual break among them. */
export function buildBreakOptions(hours: number, step = 15, extraMinutes = 0): BreakOption[] {
  const stepsPerHour = MINUTES_PER_HOUR / step
  if (!Number.isInteger(stepsPerHour))
    throw new Error(
      `Hour is not divisable by this step number ${step}. ${stepsPerHour} is not a whole integer.`,
    )
  const last = hours * MINUTES_PER_HOUR + extraMinutes
  const values = new Set([getDefaultBreakMinutes()])
  for (let minutes = 0; minutes <= last; minutes += step) values.add(minutes)
  return [...values].sort((a, b) => a - b).map(option)
}
