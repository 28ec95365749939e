import { PlatformSettingKey, type PlatformSettings } from '#/state/settings/platformSettings'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { getSettings } from '#/data/queryapi/reads/settings'
import type { TenantSetting } from '#/data/queryapi/records'
import { LanguageStore } from '#/foundation/language/LanguageStore'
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

/** Reads the tenant's words and settings anew. What can't be read stays as it is. */
export const refreshSettingsBundle = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    PagedStore.settings.flushCache()
    const received = await here(getSettings())
    if (!received) return
    installTerms(received)
    const wereOn = remindersBySetting.filter(([name]) => AppStore.settingIsTrue(name))
    AppStore.platformSettings = toPlatformSettings(received)
    for (const [name, kinds] of wereOn)
      if (!AppStore.settingIsTrue(name))
        for (const type of kinds) await here(cancelAllocationReminders({ type }))
    await here(LanguageStore.refreshBundle())
  })

function installTerms(received: TenantSetting[]): void {
  const text = received.findLast(({ name }) => name === TERMS)?.value
  if (!text) return
  try {
    AppStore.languageBundle = JSON.parse(text) ?? {}
  } catch (error) {
    console.error('[GT]: The words of the tenant are unreadable:', error)
  }
}

function toPlatformSettings(received: TenantSetting[]): PlatformSettings {
  const known = received.filter(({ name }) => name in AppStore.platformSettings)
  return {
    ...Object.fromEntries(
      known.map(({ name, value }) => [name, textSettings.includes(name) ? value : Number(value)]),
    ),
    ...supervisorSettings(),
  }
}

export function supervisorSettings(): PlatformSettings {
  const { is_project_supervisor = 0, is_role_supervisor = 0 } = AppStore.user ?? {}
  return {
    is_project_supervisor: Number(is_project_supervisor),
    is_role_supervisor: Number(is_role_supervisor),
  }
}
