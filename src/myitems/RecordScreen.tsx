import { useState, type ReactElement } from 'react'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { TabBar } from '#/components/classic/TabBar'
import type { ToolbarFilters } from '#/components/classic/ToolbarFilterPanel'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'

export interface RecordScreenTab {
  /** A translation key. */
  label: string
  filters?: ToolbarFilters
  /** Given the text that is searched for, the tab has a search field. */
  searched?: (search: string, isTyping: boolean) => ReactElement
  content?: () => ReactElement | null | undefined | false
}

interface RecordScreenProps<Tab extends string> {
  match: {
    path: '/myitems/asset/:id/:tab/:search?' | '/myitems/worker/:id/:tab/:search?'
    params: { id: string; tab: string; search?: string }
  }
  title: string
  tabs: Record<Tab, RecordScreenTab>
  /** A text that another page came with is searched for in the first tab that can. */
  takesSearchAlong?: boolean
  hasFailed: boolean
  onRetry: () => void
}

/** A record with its tabs. Which one is open, and what is searched for there, stands in the address. */
export function RecordScreen<Tab extends string>(props: RecordScreenProps<Tab>) {
  const { title, match, tabs, takesSearchAlong, hasFailed, onRetry } = props
  const { id, search = '' } = match.params
  const names = Object.keys(tabs) as Tab[]
  const open = names.find((name) => name === match.params.tab) ?? names[0]!
  const { filters, searched, content } = tabs[open]
  const [isTyping, setTyping] = useState(false)

  const go = (tab: Tab, text: string) => {
    setTyping(false)
    RouteStore.replace(match.path, { id, tab, search: text })
  }
  return (
    <Screen rawTitle={title} location={`${match.path} ${id}`} toolbarFilters={filters}>
      <Screen.SubToolbar>
        <TabBar
          tabs={names.map((value) => ({ value, label: t(tabs[value].label) }))}
          selected={open}
          onChange={(tab) => go(tab, takesSearchAlong && tabs[tab].searched ? search : '')}
        />
        {searched && (
          <div className="list-search">
            <SearchInput
              key={open}
              defaultSearch={search}
              onTypingStart={() => setTyping(true)}
              onChange={(text) => go(open, text)}
            />
          </div>
        )}
      </Screen.SubToolbar>
      <Screen.Content>
        {hasFailed ? <FailedList onRetry={onRetry} /> : searched ? searched(search, isTyping) : content?.()}
      </Screen.Content>
    </Screen>
  )
}
