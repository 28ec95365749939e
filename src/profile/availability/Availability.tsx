import { observer } from 'mobx-react-lite'
import { Accordion } from '#/components/classic/Accordion'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { Screen } from '#/components/classic/Screen'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { DaysAvailableEditor } from './DaysAvailableEditor'
import { LeaveDatesList } from './LeaveDatesList'

/** When the worker can be asked to work: the days of the week, and in the older design the leave. */
export const Availability = observer(function Availability({ match }: RouteProps<'/profile/availability'>) {
  const isReadonly = AppStore.settingIsTrue(PlatformSettingKey.availabilityIsReadonly)
  const isOn = AppStore.settingIsTrue(PlatformSettingKey.featureAvailability)
  return (
    <Screen title="Availability" location={match.url} rememberScroll>
      <Screen.Content>
        {isOn ? (
          <Accordion>
            <Accordion.Item title="myprofile.availability.daysAvailabile" initiallyOpen>
              <DaysAvailableEditor isReadonly={isReadonly} />
            </Accordion.Item>
            {!FeatureFlags.leave_requests_v2.isEnabled() && (
              <Accordion.Item title="myprofile.availability.leaveDates">
                <LeaveDatesList isReadonly={isReadonly} />
              </Accordion.Item>
            )}
          </Accordion>
        ) : (
          <EmptyStateNotice primaryText={t('search.empty')} />
        )}
      </Screen.Content>
    </Screen>
  )
})
