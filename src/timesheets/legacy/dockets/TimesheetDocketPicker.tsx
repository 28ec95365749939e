/*
 * Shows a screen of completed dockets that can be filtered, and ends with a choice or a look at
 * the details. A click on a docket reports it to the caller and leaves the page, while the details
 * button opens another page on top. What happens to the chosen docket is up to the caller.
 */
import { observer } from 'mobx-react-lite'
import type { FilterValues } from '#/components/classic/filterFields'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import type { DigitalDocket } from '#/data/queryapi/records'
import { CompletedDocketList } from '#/dockets/list/CompletedDocketList'
import { getDocketResultFilters, toDocketFilter } from '#/dockets/list/docketFilters'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'

interface TimesheetDocketPickerProps {
  /** The route's path. */
  location: string
  /** Whose dockets these are. */
  clientId?: string
  /**
   * Like clientId, it travels to the list in the rest object 'owner', untouched by this component.
   */
  orderId?: string
  onDocketSelect: (docket: DigitalDocket) => void
}

/** Submitted dockets, of which one goes along with a timesheet. */
export const TimesheetDocketPicker = observer(function TimesheetDocketPicker({
  location,
  onDocketSelect,
  ...owner
}: TimesheetDocketPickerProps) {
  // The key holds the address, so the filter of one client or order does not show up at another.
  const [filter, changeFilter] = useKeptState<FilterValues>(`TimesheetDocketPicker ${location}`, {})
  return (
    <Screen
      title="timesheet.addCapturedDocket"
      location={location}
      rememberScroll
      toolbarFilters={OfflineStore.isOffline ? undefined : getDocketResultFilters(filter, changeFilter)}
    >
      <Screen.Content>
        <CompletedDocketList
          {...owner}
          filter={toDocketFilter(filter)}
          onDocketClick={(docket) => {
            // The choice is stored before the page closes, so the page beneath can find it on
            // return.
            onDocketSelect(docket)
            RouteStore.pop()
          }}
          actionsFor={({ id }) => (
            <GlobalButton
              buttonText={t('online.button.viewDetails')}
              variant="ghost"
              onClick={() => RouteStore.push('/timesheets/add/docket/:id/details', { id })}
            />
          )}
        />
      </Screen.Content>
    </Screen>
  )
})
