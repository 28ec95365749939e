import { DateTime } from 'luxon'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { isoDatePart } from '#/util/dates'
import { serverNow } from '#/util/serverTime'

/** A local day; what follows its first ten characters doesn't count. */
interface Dated {
  date: string
}

const today = () => DateTime.fromMillis(serverNow()).toISODate()!

/** Only on its day, and only where the tenant's workers check in at all. */
export const canCheckInToday = ({ date }: Dated): boolean =>
  AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut) && isoDatePart(date) === today()

/** Its day has not begun. */
export const isFutureAllocation = (allocation: Dated | null | undefined): boolean =>
  !!allocation && isoDatePart(allocation.date) > today()
