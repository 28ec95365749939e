import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { TabBar } from '#/components/classic/TabBar'
import { docketTemplatesOf } from '#/dockets/docketTemplatesOf'
import { SavedDocketList } from '#/dockets/list/SavedDocketList'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { getHashRoute } from '#/state/navigation/hashPath'
import type { InCrewMode } from '../InCrewMode'
import { CompletedDocketsTab } from './CompletedDocketsTab'

type Tab = 'templates' | 'saved' | 'completed'

/** The dockets of a shift: to be filled in, begun and signed. */
export const LegacyDocketsSection = observer(function LegacyDocketsSection(its: InCrewMode) {
  const { allocation, isCrewAllocation } = its
  const [tab, setTab] = useState<Tab>('templates')
  const begun = { value: 'saved' as const, label: t('dockets.savedDockets') }
  const change = (next: Tab) => {
    AnalyticsTracker.track('SelectTab', { name: next, path: getHashRoute(), parent: 'docket' })
    setTab(next)
  }
  return (
    <>
      <TabBar<Tab>
        tabs={[
          { value: 'templates', label: t('Templates') },
          ...(isCrewAllocation ? [] : [begun]),
          { value: 'completed', label: t('dockets.completedDockets') },
        ]}
        selected={tab}
        onChange={change}
        fullWidth
      />
      {tab === 'templates' && <DocketTemplatesTab {...its} />}
      {tab === 'saved' && (
        <SavedDocketList
          savedDockets={DocketProgressStore.findAll().filter(
            ({ allocationId }) => String(allocationId) === String(allocation.id),
          )}
        />
      )}
      {tab === 'completed' && <CompletedDocketsTab {...its} />}
    </>
  )
})

/** Who leads a crew first says whose work the docket is about. */
function DocketTemplatesTab({ allocation, isCrewAllocation }: InCrewMode) {
  const leadsCrew = allocation.order_task?.task?.is_supervisor
  const cards = docketTemplatesOf(allocation).map(({ id, title }): CardItem => ({
    key: String(id),
    title,
    subheader: '',
    onClick: isCrewAllocation
      ? undefined
      : leadsCrew
        ? {
            location: '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?',
            params: { alloc_id: allocation.id, docket_id: id, crew_ids: 'all' },
          }
        : {
            location: '/docketTemplate/:id/allocation/:allocationId/:crewIds?',
            params: { id, allocationId: allocation.id },
          },
  }))
  return <GroupedCardList cards={cards} loadingIcon="digitalDocket" />
}
