import { ComplianceCardList } from '#/components/classic/compliance/ComplianceCardList'
import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { Screen } from '#/components/classic/Screen'
import { getMyCompetencyList, getMyInductionList } from '#/data/queryapi/reads/people'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { complianceKinds } from './complianceKinds'
import type { ComplianceType } from '#/components/classic/compliance/ComplianceCardList'

/** What the worker holds, and the way to ask for more. */
export function ComplianceList({ type, location }: { type: ComplianceType; location: string }) {
  const [search, setSearch] = useState('')
  const [isTyping, setTyping] = useState(false)
  const { title, requestButton } = complianceKinds[type]
  return (
    <Screen title={title} location={location} rememberScroll>
      <Screen.SubToolbar>
        <div className="list-search">
          <SearchInput
            onTypingStart={() => setTyping(true)}
            onChange={(text) => {
              setSearch(text)
              setTyping(false)
            }}
          />
        </div>
      </Screen.SubToolbar>
      <Screen.Content>
        <ComplianceCardList
          type={type}
          isLoading={isTyping}
          getCompetencyList={getMyCompetencyList}
          getInductionList={getMyInductionList}
          queryArgs={{ name: search }}
          onCardClick={(id) => RouteStore.pushModal('/profile/update/:type/:id', { type, id: String(id) })}
        />
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t(requestButton)}
          isDisabled={isTyping}
          onClick={() => RouteStore.pushModal('/profile/request/:type', { type })}
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
}
