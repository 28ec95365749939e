import { makeVar } from '@apollo/client'
import { useReactiveVar } from '@apollo/client/react'
import { informationCircleOutline, sparklesOutline } from 'ionicons/icons'
import type { SyntheticEvent } from 'react'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { useSyncBanner } from '#/data/useSyncBanner'
import { t } from '#/foundation/texts/translator'
import { settings } from '#/util/settings'

/** For as long as the app is open. */
const releaseBannerDismissedVar = makeVar(false)

/** The help article about the home screen; without one there is nothing to tell. */
const homeScreenHelpArticleUrl = settings.VITE_HOME_SCREEN_HELP_URL

interface ReleaseBannerDetails {
  isDisplayed: boolean
  url?: string
  icon?: string
  message?: string
  onDismiss?: (event: SyntheticEvent) => void
}

/** The news of the home screen: that it comes, or that it is there. */
export function useReleaseBanner(): ReleaseBannerDetails {
  const isDismissed = useReactiveVar(releaseBannerDismissedVar)
  const { showSyncingBanner, showErrorBanner } = useSyncBanner()
  const isBusy = showSyncingBanner || showErrorBanner
  if (!homeScreenHelpArticleUrl || isDismissed || isBusy || !FeatureFlags.my_day_release_banner.isEnabled())
    return { isDisplayed: false }
  const common = { isDisplayed: true, url: homeScreenHelpArticleUrl }
  const isReleased = FeatureFlags.today_is_special.isEnabled() || FeatureFlags.my_day_home_screen.isEnabled()
  if (!isReleased)
    return { ...common, icon: informationCircleOutline, message: t('userNotification.message.preRelease') }
  return {
    ...common,
    icon: sparklesOutline,
    message: t('userNotification.message.postRelease'),
    onDismiss(event) {
      event.stopPropagation()
      releaseBannerDismissedVar(true)
    },
  }
}
