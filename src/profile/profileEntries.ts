import {
  calendarOutline,
  documentTextOutline,
  downloadOutline,
  globeOutline,
  keyOutline,
  medalOutline,
  personOutline,
} from 'ionicons/icons'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { isOauthLoginEnabled } from '#/auth/loginPaths'
import { openAccountPage } from '#/auth/identity/twoFactorPage'
import { leaveRequestsIcon, resetApplicationIcon } from '#/foundation/icons'
import type { ProfileEntry } from './ProfileMenuItem'
import { askToReset } from './askToReset'
import { trackMyProfile } from './trackMyProfile'

/** The cards of the profile: a title's key, if any, and the entries that the user may see. */
export function profileSections(showVersion: () => void): { title?: string; entries: ProfileEntry[] }[] {
  const isOn = AppStore.settingIsTrue
  const isEditDisabled = FeatureFlags.mobile_disable_worker_profile_edit.isEnabled()
  const hasLeave = FeatureFlags.leave_requests_v2.isEnabled() && isOn(PlatformSettingKey.featureLeaveRequests)
  const hasLogin = isOauthLoginEnabled()
  const menu = (name: string) => `myprofiles.menu.${name}`
  const texts = (name: string) => ({
    primaryText: menu(name),
    secondaryText: menu(`${name}.secondary`),
  })
  const sections: { title?: string; entries: ProfileEntry[] }[] = [
    {
      title: menu('account'),
      entries: [
        { icon: keyOutline, ...texts('accountLogin'), isHidden: !hasLogin, onClick: openAccountPage },
        {
          icon: keyOutline,
          ...texts('accountLogin'),
          isHidden: hasLogin || !isOn(PlatformSettingKey.featureNextMyProfile),
          onClick: () => RouteStore.push('/profile/updatepassword'),
        },
        {
          icon: personOutline,
          primaryText: menu('mydetails'),
          secondaryText: menu(isEditDisabled ? 'mydetails.secondaryDisabled' : 'mydetails.secondary'),
          isHidden: !isOn(PlatformSettingKey.featureNextMyProfile),
          isDisabled: isEditDisabled,
          onClick: () => RouteStore.push('/profile/mydetails'),
        },
      ],
    },
    {
      title: menu('preferences'),
      entries: [
        {
          icon: calendarOutline,
          ...texts('availability'),
          isHidden: !isOn(PlatformSettingKey.featureAvailability),
          onClick: () => RouteStore.push('/profile/availability'),
        },
        {
          icon: leaveRequestsIcon,
          ...texts('leaveRequests'),
          isHidden: !hasLeave,
          onClick: () => {
            trackMyProfile('Leave Requests', 'Leave Requests List Opened')
            RouteStore.push('/profile/leaveRequests/list/:tab', { tab: 'upcoming' })
          },
        },
        {
          icon: medalOutline,
          ...texts('requestViewCompetency'),
          isHidden: !isOn(PlatformSettingKey.featureNextMyCompliances),
          onClick: () => RouteStore.push('/profile/compliance/competency'),
        },
        {
          icon: documentTextOutline,
          ...texts('requestViewInduction'),
          isHidden: !isOn(PlatformSettingKey.featureNextMyCompliances),
          onClick: () => RouteStore.push('/profile/compliance/induction'),
        },
        {
          icon: globeOutline,
          ...texts('languageAndMedia'),
          onClick: () => RouteStore.push('/profile/updatePreference'),
        },
      ],
    },
    {
      entries: [
        {
          icon: downloadOutline,
          primaryText: menu('version'),
          textInsteadOfDetail: AppStore.device.gt1Version,
          onClick: showVersion,
        },
        { icon: resetApplicationIcon, ...texts('resetApplication'), isDangerous: true, onClick: askToReset },
      ],
    },
  ]
  return sections.map(({ title, entries }) => ({ title, entries: entries.filter((one) => !one.isHidden) }))
}
