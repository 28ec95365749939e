import { observer } from 'mobx-react-lite'
import { Accordion } from '#/components/classic/Accordion'
import { Icon } from '#/components/classic/Icon'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { Typography } from '#/components/classic/Typography'
import { getAllocation, getTeamAllocation } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { AllocationMapCard } from '../map/AllocationMapCard'
import { placesOfInterest } from '../map/places'
import { AllocationActionButtons } from '../operations/AllocationActionButtons'
import { isFutureAllocation } from '../operations/allocationDay'
import { currentAllocation } from '../operations/currentAllocation'
import { useAllocation } from '../operations/useAllocation'
import { AllocationAttachmentsTab } from './AllocationAttachmentsTab'
import { AllocationDetailTab } from './AllocationDetailTab'
import type { InCrewMode } from './InCrewMode'
import { LegacyAssetsSection } from './LegacyAssetsSection'
import { LegacyChargeableItemsSection } from './LegacyChargeableItemsSection'
import { LegacyDetailsSection } from './LegacyDetailsSection'
import { LegacyDocumentsSection } from './LegacyDocumentsSection'
import { LegacyPlacesSection } from './LegacyPlacesSection'
import { LegacyTeamSection } from './LegacyTeamSection'
import './detail.css'

export interface LegacyAllocationDetailProps {
  allocationId: string
  isCrewAllocation?: boolean
  /** The page's path. */
  location: string
}

/** All there is about one shift, in sections that fold. */
export const LegacyAllocationDetail = observer(function LegacyAllocationDetail({
  allocationId,
  isCrewAllocation = false,
  location,
}: LegacyAllocationDetailProps) {
  const [loaded, reload] = useAllocation(allocationId, isCrewAllocation ? getTeamAllocation : getAllocation)
  const allocation = loaded && currentAllocation(loaded)
  const reloadChanged = () => {
    PagedStore.allocations.flushCache()
    reload()
  }
  return (
    <Screen rawTitle={t('allocations.detail.title')} rememberScroll location={location}>
      <Screen.Content isLoading={loaded === undefined}>
        {loaded === null && <FailedList onRetry={reload} />}
        {allocation && <Sections allocation={allocation} isCrewAllocation={isCrewAllocation} />}
      </Screen.Content>
      {allocation && (
        <Screen.ToolbarButtons
          grow
          helper={
            isFutureAllocation(allocation)
              ? { text: 'allocations.noFutureTimesheets', icon: 'disabled' }
              : undefined
          }
        >
          <AllocationActionButtons
            allocation={allocation}
            onAllocationChange={reloadChanged}
            isCrewAllocation={isCrewAllocation}
          />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})

const Sections = observer(function Sections({ allocation, isCrewAllocation }: InCrewMode) {
  const { id, order } = allocation
  const project = order?.project
  const isOn = (setting: string) => AppStore.settingIsTrue(setting)
  return (
    <>
      {!OfflineStore.isOffline && placesOfInterest(project).length > 0 && (
        <div className="allocation-map">
          <AllocationMapCard allocation={allocation} />
        </div>
      )}
      <Accordion>
        <Accordion.Item title="Details" icon="allocation" initiallyOpen>
          <LegacyDetailsSection allocation={allocation} />
        </Accordion.Item>
        {placesOfInterest(project).length > 0 && isOn(PlatformSettingKey.featureProjectGeofence) && (
          <Accordion.Item title="PlacesOfInterest" icon="pin">
            <LegacyPlacesSection allocation={allocation} />
          </Accordion.Item>
        )}
        <Accordion.Item title="Assets" icon="asset">
          <LegacyAssetsSection allocation={allocation} isCrewAllocation={isCrewAllocation} />
        </Accordion.Item>
        {isOn(PlatformSettingKey.showMaterials) && (
          <Accordion.Item title="Chargeable Items" icon="dollar">
            <LegacyChargeableItemsSection allocation={allocation} isCrewAllocation={isCrewAllocation} />
          </Accordion.Item>
        )}
        <Accordion.Item title="Contacts" icon="contact" count={order?.contacts.length}>
          <AllocationDetailTab contacts={order?.contacts ?? []} />
        </Accordion.Item>
        <Accordion.Item title="Attachments" icon="attachment" count={order?.attachments.length}>
          <AllocationAttachmentsTab attachments={order?.attachments ?? []} />
        </Accordion.Item>
        {project && isOn(PlatformSettingKey.featureBimDocument) && (
          <Accordion.Item title="Documents" icon="document">
            <LegacyDocumentsSection projectId={project.id} />
          </Accordion.Item>
        )}
        {!isOn(PlatformSettingKey.hideTeamView) && (
          <Accordion.Item title="MyTeam" icon="user">
            <LegacyTeamSection allocationId={id} />
          </Accordion.Item>
        )}
      </Accordion>
      {order && <OrderMessagesRow orderId={order.id} />}
    </>
  )
})

const OrderMessagesRow = ({ orderId }: { orderId: LegacyAllocation['order']['id'] }) => (
  <button
    type="button"
    className="order-messages-row"
    onClick={() =>
      RouteStore.push('/journals/:module/:identifier', { module: 'orders', identifier: orderId })
    }
  >
    <Icon name="journal" color="hint" />
    <Typography>{t('Journal')}</Typography>
    <Icon name="goForward" color="hint" />
  </button>
)
