import { useState } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { JournalEntryList } from './JournalEntryList'

/** The messages of an order in the older design. */
export function JournalListScreen({ match }: RouteProps<'/journals/:module/:identifier'>) {
  const { module, identifier } = match.params
  const { offline } = useOffline()
  const [isModalOpen, toggleModal] = useState(false)
  const [location] = useState(() => RouteStore.location.pathname)
  return (
    <Screen rawTitle={t('allocations.detail.journals.title')} rememberScroll location={location}>
      <Screen.AppBarButtons>
        <GlobalButton
          buttonText={t('allocations.detail.journals.addNew')}
          variant="ghost"
          noSidePadding
          isDisabled={offline}
          onClick={() => toggleModal(true)}
        />
      </Screen.AppBarButtons>
      <Screen.Content>
        {/* What is being written stays when the connection goes. */}
        {offline && !isModalOpen ? (
          <EmptyStateNotice icon="noInternet" primaryText={t('offline.informationNotDisplayed')} />
        ) : (
          <JournalEntryList {...{ journalModule: module, identifier, isModalOpen, toggleModal }} />
        )}
      </Screen.Content>
    </Screen>
  )
}
