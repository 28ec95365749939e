/*
 * Brings the tenant's words and settings from the server into AppStore. One answer holds both: the
 * words are JSON text in a single entry, the rest become the platform settings, with the user's
 * supervisor flags laid over them. Each wait goes through `here`, so an answer that comes after
 * the session has ended changes nothing. A missing answer is thrown as NoAnswer, which leaves the
 * present values in place until the next try.
 */
import { PlatformSettingKey, type PlatformSettings } from '#/state/settings/platformSettings'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { getSettings } from '#/data/queryapi/reads/settings'
import type { TenantSetting } from '#/data/queryapi/records'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { untilAnswered } from '#/offline/nextChance'
import { NoAnswer } from '#/offline/queue/outcome'
import { cancelAllocationReminders } from '#/state/reminders/allocationReminders'
import type { AllocationReminderType } from '#/state/reminders/reminderRegistry'

const TERMS = 'language_bundle'
/** Every other value is a number written as text. */
const textSettings: readonly string[] = [
  PlatformSettingKey.timesheetAttestation,
  PlatformSettingKey.orderTasksDefaultTimes,
]

/** Reminders that end when the tenant switches their setting off. */
const remindersBySetting: [PlatformSettingKey, AllocationReminderType[]][] = [
  [PlatformSettingKey.enableCheckInCheckOutNotifications, ['checkIn', 'checkOut']],
  [PlatformSettingKey.enableAllocationFormRequiredNotifications, ['formRequired']],
]

/** Reads the tenant's words and settings anew, now or at the next chance. Until then they stay as they are. */
export const refreshSettingsBundle = untilAnswered(() =>
  whileSessionLasts(async (here) => {
    PagedStore.settings.flushCache()
    const received = await here(getSettings())
    if (!received) throw new NoAnswer('The settings could not be had')
    installTerms(received)
    // Has to be read before the settings are replaced: only a setting that goes from on to off
    // cancels its reminders, not one that was off already.
    const wereOn = remindersBySetting.filter(([name]) => AppStore.settingIsTrue(name))
    AppStore.platformSettings = toPlatformSettings(received)
    for (const [name, kinds] of wereOn)
      if (!AppStore.settingIsTrue(name))
        for (const type of kinds) await here(cancelAllocationReminders({ type }))
    await here(refreshLanguage())
  }),
)

const refreshLanguage = untilAnswered(async () => {
  if (!(await LanguageStore.refreshBundle())) throw new NoAnswer('The texts of the language could not be had')
})

function installTerms(received: TenantSetting[]): void {
  // Of several entries the last one counts. With none, or an empty one, the present words stay.
  const text = received.findLast(({ name }) => name === TERMS)?.value
  if (!text) return
  try {
    // The text `null` gives an empty bundle. Unreadable text throws before the assignment, so the
    // former words stay.
    AppStore.languageBundle = JSON.parse(text) ?? {}
  } catch (error) {
    console.error('[GT]: The words of the tenant are unreadable:', error)
  }
}

function toPlatformSettings(received: TenantSetting[]): PlatformSettings {
  // Names that the present settings don't know are dropped.
  const known = received.filter(({ name }) => name in AppStore.platformSettings)
  // The supervisor flags come last and so win over a setting of the same name.
  return {
    ...Object.fromEntries(
      known.map(({ name, value }) => [name, textSettings.includes(name) ? value : Number(value)]),
    ),
    ...supervisorSettings(),
  }
}

export function supervisorSettings(): PlatformSettings {
  // Without a user both flags are 0.
  const { is_project_supervisor = 0, is_role_supervisor = 0 } = AppStore.user ?? {}
  return {
    is_project_supervisor: Number(is_project_supervisor),
    is_role_supervisor: Number(is_role_supervisor),
  }
}
