import { observer } from 'mobx-react-lite'
import type { ReactElement } from 'react'
import { Accordion } from '#/components/classic/Accordion'
import { Icon } from '#/components/classic/Icon'
import type { IconName } from '#/components/classic/iconPictures'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { Typography } from '#/components/classic/Typography'
import { getAllocation, getTeamAllocation } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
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
import { LegacyDocketsSection } from './dockets/LegacyDocketsSection'
import { LegacyFormsSection } from './forms/LegacyFormsSection'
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
        {allocation && <Sections {...{ allocation, isCrewAllocation, location }} />}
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

interface Section {
  /** A translation key. */
  title: string
  icon: IconName
  count?: number
  isShown?: boolean
  body: ReactElement
}

const Sections = observer(function Sections({ location, ...its }: InCrewMode & { location: string }) {
  const [open, setOpen] = useKeptState<Record<string, boolean>>(`sections of ${location}`, { Details: true })
  const { id, order } = its.allocation
  const project = order?.project
  const isPlaced = placesOfInterest(project).length > 0
  const isOn = (setting: string) => AppStore.settingIsTrue(setting)
  const { contacts = [], attachments = [] } = order ?? {}

  const sections: Section[] = [
    { title: 'Details', icon: 'allocation', body: <LegacyDetailsSection {...its} /> },
    {
      title: 'PlacesOfInterest',
      icon: 'pin',
      isShown: isPlaced && isOn(PlatformSettingKey.featureProjectGeofence),
      body: <LegacyPlacesSection {...its} />,
    },
    { title: 'Assets', icon: 'asset', body: <LegacyAssetsSection {...its} /> },
    {
      title: 'Chargeable Items',
      icon: 'dollar',
      isShown: isOn(PlatformSettingKey.showMaterials),
      body: <LegacyChargeableItemsSection {...its} />,
    },
    {
      title: 'Forms',
      icon: 'form',
      count: its.allocation.forms?.length,
      body: <LegacyFormsSection {...its} />,
    },
    {
      title: 'Dockets',
      icon: 'docket',
      isShown: isOn(PlatformSettingKey.featureDigitalDockets),
      body: <LegacyDocketsSection {...its} />,
    },
    {
      title: 'Contacts',
      icon: 'contact',
      count: contacts.length,
      body: <AllocationDetailTab contacts={contacts} />,
    },
    {
      title: 'Attachments',
      icon: 'attachment',
      count: attachments.length,
      body: <AllocationAttachmentsTab attachments={attachments} />,
    },
    {
      title: 'Documents',
      icon: 'document',
      isShown: !!project && isOn(PlatformSettingKey.featureBimDocument),
      body: <LegacyDocumentsSection projectId={project?.id} />,
    },
    {
      title: 'MyTeam',
      icon: 'user',
      isShown: !isOn(PlatformSettingKey.hideTeamView),
      body: <LegacyTeamSection allocationId={id} />,
    },
  ]
  return (
    <>
      {!OfflineStore.isOffline && (
        <div className="allocation-map">
          <AllocationMapCard {...its} />
        </div>
      )}
      <Accordion>
        {sections
          .filter(({ isShown = true }) => isShown)
          .map(({ title, icon, count, body }) => (
            <Accordion.Item
              key={title}
              {...{ title, icon, count }}
              initiallyOpen={open[title]}
              toggled={(isOpen) => setOpen({ [title]: isOpen })}
            >
              {body}
            </Accordion.Item>
          ))}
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
