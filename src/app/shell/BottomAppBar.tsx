/*
 * Shows the bottom bar when the path has a tab, the keyboard is closed and the feature flag is on.
 * As an observer it follows the stores it reads, so a navigation redraws it. The path decides
 * which button is lit and what Home does, and the selected date is shared with the add button.
 */
import { home, homeOutline, menuOutline } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { t } from '#/foundation/texts/translator'
import { useSelectedDate } from '#/state/selectedDate'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { appBarTab } from '#/state/navigation/appBarTab'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { BottomBarAddTimesheet } from './BottomBarAddTimesheet'
import { BottomBarButton } from './BottomBarButton'
import './BottomAppBar.css'

/** Home, add and menu at the foot of the pages that people come to most. */
export const BottomAppBar = observer(function BottomAppBar() {
  const [selectedDate, selectDate] = useSelectedDate()
  const [isKeyboardVisible] = useKeyboardVisible()
  // The address without its query.
  const { pathname } = RouteStore.location
  // Any tab but undefined keeps the bar; one that is neither home nor menu leaves both buttons
  // unlit. The hooks stand above the early return because React needs them in every render.
  const tab = appBarTab(pathname)
  if (!tab || isKeyboardVisible || !FeatureFlags.app_bar.isEnabled()) return null

  const goHome = () => {
    const isToday = selectedDate.hasSame(DateTime.now(), 'day')
    const isHere = pathname === '/shifts'
    // The search lies over the day.
    const isCovered = isHere && RouteStore.isGuarded
    // On My Day, Home uncovers the day and moves to today as needed; covered and already today, it
    // only goes back. From elsewhere it pushes '/shifts' and leaves the date alone.
    if (isCovered) RouteStore.back()
    if (isHere && !isToday) selectDate(DateTime.now())
    else if (!isCovered) RouteStore.push('/shifts')
  }

  return (
    <footer id="bottom-bar" className="bottom-bar" data-testid="bar">
      <BottomBarButton
        icon={tab === 'home' ? home : homeOutline}
        label={t('error.goHome')}
        isActive={tab === 'home'}
        data-testid="home-button"
        onClick={goHome}
      />
      {!AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton) && (
        <BottomBarAddTimesheet date={selectedDate} />
      )}
      <BottomBarButton
        icon={menuOutline}
        label={t('menu.title')}
        isActive={tab === 'menu'}
        data-testid="menu-button"
        onClick={() => RouteStore.push('/menu')}
      />
    </footer>
  )
})
