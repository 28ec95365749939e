/*
 * Shows the worker's leave requests in an upcoming and a previous tab, with a button that opens
 * the form for a new one. The tab lives in the route, and from it comes the time filter of the
 * paged query. `useNewLeave` holds the state of the form's modal, so the button and the modal work
 * on the same draft.
 */
import { IonToolbar } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { AddFab } from '#/components/kit/AddFab'
import { Page } from '#/components/kit/Page'
import { SegmentedControl } from '#/components/kit/SegmentedControl'
import { usePagedList } from '#/components/kit/usePagedList'
import { workerLeaveRequests } from '#/data/dashboard/documents'
import { useAfterOtherTab } from '#/data/reading/useAtNextChance'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { LeaveRequestList } from './LeaveRequestList'
import { NewLeaveRequestModal } from './NewLeaveRequestModal'
import { useNewLeave } from './useNewLeave'
import './leave.css'

/**
 * A function, so the labels are translated at each render and not once when the module loads.
 */
const tabs = () => [
  { value: 'upcoming', label: t('Upcoming') },
  { value: 'previous', label: t('Previous') },
]

/** The worker's own leave, and the way to ask for more. */
export const LeaveRequests = observer(function LeaveRequests({
  match,
}: RouteProps<'/profile/leaveRequests/list/:tab'>) {
  const { offline } = useOffline()
  const newLeave = useNewLeave()
  // Any value other than `upcoming` falls back to the previous requests, so an unknown tab in the
  // route still shows a list.
  const tab = match.params.tab === 'upcoming' ? 'upcoming' : 'previous'
  // The filter follows the tab, and the last argument picks the requests' connection out of the
  // answer.
  const list = usePagedList(
    workerLeaveRequests,
    { timeFilter: tab === 'upcoming' ? 'UPCOMING' : 'PREVIOUS' },
    (data) => data.workerLeaveRequests,
  )
  useAfterOtherTab(list.refetch)
  // Changing tabs replaces the route instead of pushing one, so going back leaves the page and
  // does not step through the tabs. A setting can remove the add button altogether, while being
  // offline just disables it.
  return (
    <Page
      title={t('myprofiles.leaveRequests.title')}
      className="ion-padding"
      onRefresh={list.refetch}
      toolbar={
        <IonToolbar>
          <SegmentedControl
            options={tabs()}
            value={tab}
            onChange={(chosen) => RouteStore.replace('/profile/leaveRequests/list/:tab', { tab: chosen })}
          />
        </IonToolbar>
      }
    >
      <LeaveRequestList list={list} />
      {!AppStore.settingIsTrue(PlatformSettingKey.leaveRequestsIsReadonly) && (
        <AddFab label={t('myprofiles.leaveRequests.add.title')} disabled={offline} onClick={newLeave.open} />
      )}
      <NewLeaveRequestModal isOpen={newLeave.isOpen} onClose={newLeave.close} draft={newLeave.draft} />
    </Page>
  )
})
