/*
 * Builds the entries of both menus from one list, so that an area is described once. Each call
 * reads flags, date and connection anew and keeps nothing. Entries whose isAvailable is false are
 * dropped here, while hideSettings, permission and displayWhenOffline are only handed on with the
 * entry for whoever shows it.
 */
import { DateTime } from 'luxon'
import type { MenuEntry } from '#/components/classic/MenuEntry'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AccessRole, PlatformSettingKey } from '#/state/settings/platformSettings'
import { menuGoOffline, menuGoOnline } from './offlineMode'

/**
 * Both extra fields serve the filters at the end of the file; they stay on the objects but are not
 * part of the returned type.
 */
interface AppEntry extends MenuEntry {
  /**
   * Left out means available; only an explicit false drops the entry.
   */
  isAvailable?: boolean
  /** Also in the short menu behind the bottom bar. */
  isInShortMenu?: boolean
}

/**
 * Needs two texts per key: 'menu.forms' also looks up 'menu.forms.secondary'.
 */
const texts = (key: string) => ({ primaryText: t(key), secondaryText: t(`${key}.secondary`) })
const trackTimesheets = () => LegacyAnalytics.track('Timesheet', 'List', 'Opened')

const settings = PlatformSettingKey

/** The areas of the app, as flags and connection stand now. */
function allEntries(): AppEntry[] {
  // Decides between two sets: Daily Log alone, or Allocations and Timesheets. The three entries
  // test it in opposite ways, so the sets never appear together.
  const hasDailyLog = FeatureFlags.appEnableDailyLog.isEnabled()
  // Shared by Daily Log and Timesheets, so a change here affects whichever of the two is
  // available.
  const needsTimesheets = [
    { setting: settings.hideMenuTimesheets, value: 1 },
    { setting: settings.featureNextTimesheets, value: 0 },
  ]
  // The order here is the order in both menus. The last two entries depend on different states: Go
  // Offline needs isOffline to be false, Go Online needs isForcedOffline to be true. When the app
  // is offline without having been forced, neither is offered. The date of Allocations is that of
  // the call, so a list built after midnight leads to the new day.
  return [
    {
      isAvailable: FeatureFlags.today_is_special.isEnabled(),
      primaryText: 'My Day',
      icon: 'timesheet',
      location: '/shifts',
      displayWhenOffline: true,
    },
    {
      isInShortMenu: true,
      ...texts('menu.myitems'),
      icon: 'supervisor',
      location: '/myitems',
      hideSettings: [{ setting: settings.hideMyItems, value: 1 }],
    },
    {
      isAvailable: hasDailyLog,
      ...texts('menu.dailyLog'),
      icon: 'timesheet',
      analyticsFn: trackTimesheets,
      location: '/dailyLog',
      hideSettings: needsTimesheets,
      displayWhenOffline: true,
    },
    {
      isAvailable: !hasDailyLog,
      ...texts('menu.allocations'),
      icon: 'allocation',
      location: { path: '/allocations/:date', params: { date: DateTime.now().toISODate() } },
      hideSettings: [{ setting: settings.hideMenuAllocations, value: 1 }],
      displayWhenOffline: true,
    },
    {
      isAvailable: !hasDailyLog,
      ...texts('menu.timesheets'),
      icon: 'timesheet',
      analyticsFn: trackTimesheets,
      location: '/timesheets/mytimesheets/:search?',
      hideSettings: needsTimesheets,
      displayWhenOffline: true,
    },
    {
      ...texts('menu.siteDiary'),
      icon: 'crewTimesheets',
      location: '/siteDiary',
      hideSettings: {
        and: [{ setting: settings.featureSiteDiary, value: 0 }],
        or: [
          { setting: settings.isProjectSupervisor, value: 0 },
          { setting: settings.isRoleSupervisor, value: 0 },
        ],
      },
    },
    {
      isInShortMenu: true,
      ...texts('menu.dockets'),
      icon: 'docket',
      location: { path: '/dockets/:tab/:search?', params: { tab: 'templates' } },
      hideSettings: [
        { setting: settings.hideMenuDockets, value: 1 },
        { setting: settings.featureDigitalDockets, value: 0 },
      ],
      displayWhenOffline: true,
    },
    {
      isInShortMenu: true,
      ...texts('menu.forms'),
      icon: 'form',
      location: { path: '/forms/:tab/:search?', params: { tab: 'forms' } },
      hideSettings: [
        { setting: settings.hideMenuForms, value: 1 },
        { setting: settings.featureNextForms, value: 0 },
      ],
      displayWhenOffline: true,
    },
    {
      isAvailable: FeatureFlags.ordersAtRootLevel.isEnabled(),
      isInShortMenu: true,
      primaryText: t('menu.orders'),
      icon: 'event',
      location: '/orders',
      permission: AccessRole.orderSearch,
    },
    {
      isAvailable: !OfflineStore.isOffline,
      isInShortMenu: true,
      ...texts('menu.offline'),
      icon: 'goOffline',
      onClick: menuGoOffline,
      hideSettings: [{ setting: settings.allowOfflineMode, value: 0 }],
    },
    {
      isAvailable: OfflineStore.isForcedOffline,
      isInShortMenu: true,
      ...texts('menu.online'),
      icon: 'goOffline',
      onClick: menuGoOnline,
      displayWhenOffline: OfflineStore.isConnectedToInternet,
    },
  ]
}

/**
 * The default in the pattern keeps entries that don't set isAvailable, such as My Items.
 */
const available = () => allEntries().filter(({ isAvailable = true }) => isAvailable)

export const mainMenuEntries = (): MenuEntry[] => available()
/**
 * Takes from the available entries, so an area switched off by its flag is missing here too.
 */
export const secondaryMenuEntries = (): MenuEntry[] => available().filter((entry) => entry.isInShortMenu)
