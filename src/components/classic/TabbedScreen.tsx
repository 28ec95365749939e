import { useState, type ReactElement } from 'react'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { RoutePattern } from '#/state/navigation/routes'
import { SearchInput } from './inputs/SearchInput'
import { FailedList } from './lists/FailedList'
import { Screen } from './Screen'
import { TabBar } from './TabBar'
import type { ToolbarFilters } from './ToolbarFilterPanel'

export interface ScreenTab {
  /** A translation key. */
  label: string
  filters?: ToolbarFilters
  /** Given the text that is searched for, the tab has a search field. */
  searched?: (search: string, isTyping: boolean) => ReactElement
  content?: () => ReactElement | null | undefined | false
}

interface TabbedScreenProps<Tab extends string> {
  match: {
    path: Extract<RoutePattern, `${string}/:tab/:search?`>
    params: { id?: string; tab: string; search?: string }
  }
  title: string
  tabs: Record<Tab, ScreenTab>
  /** A text that another page came with is searched for in the first tab that can. */
  takesSearchAlong?: boolean
  /** Of the record whose tabs these are. */
  hasFailed?: boolean
  onRetry?: () => void
  /** A text was searched for. */
  onSearched?: () => void
}

/** Lists, or a record, in tabs. Which one is open, and what is searched for there, stands in the address. */
export function TabbedScreen<Tab extends string>(props: TabbedScreenProps<Tab>) {
  const { title, match, tabs, takesSearchAlong, hasFailed, onRetry, onSearched } = props
  const { id, search = '' } = match.params
  const location = id ? `${match.path} ${id}` : match.path
  const names = Object.keys(tabs) as Tab[]
  const open = names.find((name) => name === match.params.tab) ?? names[0]!
  const { filters, searched, content } = tabs[open]
  const [isTyping, setTyping] = useState(false)

  const go = (tab: Tab, text: string) => {
    setTyping(false)
    RouteStore.replace(match.path, { ...match.params, tab, search: text } as never)
  }
  const find = (text: string) => {
    go(open, text)
    if (text) onSearched?.()
  }
  return (
    <Screen rawTitle={title} location={location} rememberScroll toolbarFilters={filters}>
      <Screen.SubToolbar>
        <TabBar
          fullWidth={names.length < 4}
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
              onChange={find}
            />
          </div>
        )}
      </Screen.SubToolbar>
      <Screen.Content>
        {hasFailed ? (
          <FailedList onRetry={() => onRetry?.()} />
        ) : searched ? (
          searched(search, isTyping)
        ) : (
          content?.()
        )}
      </Screen.Content>
    </Screen>
  )
}
