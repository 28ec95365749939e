import { formValidators } from '#/components/classic/fields/formValidators'
import type { IconName } from '#/components/classic/iconPictures'
import { totalActivityMinutes } from '#/data/queryapi/legacyTime'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import { clientRequiresProject, taskRequiresAsset } from './choices'
import { breakMinutes, type ActivityRow, type TimesheetValues } from './timesheetValues'

interface Problem {
  /** A translation key. */
  text: string
  icon: IconName
  /** It can be sent nevertheless. */
  isHarmless?: boolean
}

interface Circumstances {
  /** Without an order that settles whom, what and when it is about. */
  isLooseTimesheet: boolean
  /** The check-in and the check-out are its times. */
  isCheckOut?: boolean
  /** How long the work was, in minutes, when the rows don't tell it. */
  workedMinutes?: number
  hasOverlaps?: boolean
}

export const lastRowLacksActivity = (rows: readonly ActivityRow[]): boolean =>
  rows.length > 0 && !rows.at(-1)!.activity?.id

function missingChoice({ client, project, task, assets }: TimesheetValues): Problem | false {
  if (!client) return { text: 'timesheet.clientIsRequired', icon: 'client' }
  if (!project && clientRequiresProject(client))
    return { text: 'timesheet.clientRequiresProject', icon: 'project' }
  if (!task) return { text: 'timesheet.taskIsRequired', icon: 'task' }
  return (
    taskRequiresAsset(task) &&
    assets.length === 0 && { text: 'timesheet.taskRequiresAsset' as const, icon: 'asset' as const }
  )
}

/** A drawing needs its name and a name its drawing; tenants may want both with the timesheet of an order. */
function lacksSignature({ signature, signatureName }: TimesheetValues, isLooseTimesheet: boolean): boolean {
  const isWanted = !isLooseTimesheet && AppStore.settingIsTrue(PlatformSettingKey.requireTimesheetSignature)
  const hasName = !!signatureName.trim()
  return isWanted ? !signature || !hasName : !!signature !== hasName
}

/** What keeps a timesheet from being sent. The last one is the one to tell of. */
export function problemsOf(
  values: TimesheetValues,
  { isLooseTimesheet, isCheckOut = false, workedMinutes, hasOverlaps = false }: Circumstances,
): Problem[] {
  const { activities, date, email } = values
  const problems: (Problem | false)[] = [
    isLooseTimesheet && missingChoice(values),
    !isCheckOut &&
      lastRowLacksActivity(activities) && { text: 'timesheet.activityRequired', icon: 'signature' },
    lacksSignature(values, isLooseTimesheet) && { text: 'timesheet.signatureRequired', icon: 'signature' },
    !!formValidators.email(email, values) && { text: 'formValidation.email', icon: 'email' },
    date > makeFormattedDate().as('datePicker') && {
      text: 'timesheet.futureDateNotAllowed',
      icon: 'date',
      // The order has set the day.
      isHarmless: !isLooseTimesheet,
    },
    (workedMinutes ?? totalActivityMinutes(activities)) < breakMinutes(values) && {
      text: 'timesheet.breakTimeGreaterThanTotalTime',
      icon: 'warning',
    },
    hasOverlaps && { text: 'timesheet.overlappingTimesheet', icon: 'warning' },
  ]
  return problems.filter((problem) => !!problem)
}
