/*
 * Builds a menu screen from a fixed table of entries. On every render the daily log flag is read,
 * the entries marked as older are dropped while it is on, and the rest are translated into the
 * shape that MenuItemList takes. Roles and settings are not checked here: they travel with each
 * item, and the list acts on them.
 */
import { observer } from 'mobx-react-lite'
import type { MenuEntry } from '#/components/classic/MenuEntry'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { Screen } from '#/components/classic/Screen'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AccessRole, PlatformSettingKey } from '#/state/settings/platformSettings'

/**
 * One row of the table; the fields taken from MenuEntry go to the menu item unchanged.
 */
interface ItemsEntry extends Pick<MenuEntry, 'icon' | 'location' | 'permission'> {
  /**
   * The stem of two translation keys: 'mycrew' gives 'myitems.menu.mycrew' and
   * 'myitems.menu.mycrew.secondary', so a new entry needs both texts.
   */
  text: string
  /**
   * Goes into hideSettings paired with the value 0.
   */
  setting: PlatformSettingKey
  /** The daily log has its own way to do this. */
  isOlder?: boolean
}

const settings = PlatformSettingKey

const entries: readonly ItemsEntry[] = [
  {
    text: 'mydocuments',
    icon: 'document',
    location: '/myitems/documents/:search?',
    setting: settings.featureNextMyDocuments,
  },
  {
    text: 'myassets',
    icon: 'asset',
    location: '/myitems/assets/:search?',
    setting: settings.featureNextMyAssets,
  },
  {
    text: 'mycrew',
    icon: 'crew',
    location: '/myitems/workers/:search?',
    setting: settings.featureNextMyCrew,
  },
  {
    text: 'crewallocations',
    icon: 'allocation',
    location: '/myitems/crewAllocations',
    setting: settings.featureNextCrewAllocation,
    isOlder: true,
  },
  {
    text: 'crewtimesheets',
    icon: 'timesheet',
    location: '/timesheets/supervisor/:search?',
    setting: settings.featureNextTimesheets,
    isOlder: true,
  },
  {
    text: 'contactsearch',
    icon: 'contact',
    location: '/myitems/contacts/:search?',
    permission: AccessRole.contactSearch,
    setting: settings.featureNextContacts,
  },
  {
    text: 'orders',
    icon: 'order',
    location: '/myitems/orders/list/:search?',
    permission: AccessRole.orderSearch,
    setting: settings.featureNextMyOrders,
  },
]

/** The user's documents, assets and people, as far as the tenant and the user's roles have them. */
export const MyItemsMenu = observer(function MyItemsMenu() {
  const hasDailyLog = FeatureFlags.appEnableDailyLog.isEnabled()
  // The order of the table is the order of the menu. With the daily log on, two of the seven
  // entries fall away and five remain.
  const menuItems = entries
    .filter(({ isOlder }) => !isOlder || !hasDailyLog)
    .map(({ text, setting, icon, location, permission }) => ({
      icon,
      location,
      permission,
      primaryText: t(`myitems.menu.${text}`),
      secondaryText: t(`myitems.menu.${text}.secondary`),
      hideSettings: [{ setting, value: 0 }],
    }))
  return (
    <Screen title="myitems.menu.title">
      <Screen.Content>
        <MenuItemList menuItems={menuItems} />
      </Screen.Content>
    </Screen>
  )
})
