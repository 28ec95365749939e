import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import {
  clearGlobalSearchTerm,
  globalSearchTermVar,
  hasGlobalSearchTerm,
  setGlobalSearchTerm,
} from './globalSearchTerm'

export interface GlobalSearch {
  isOpen: boolean
  /** It was left open and shows again at once. */
  isOpenAtStart: boolean
  term: string
  hasResults: boolean
  open: () => void
  change: (term: string) => void
  clear: () => void
  cancel: () => void
  /** The sheet tells whether it shows results or hints. */
  setHasResults: (hasResults: boolean) => void
}

/** The global search of a page: its field, its sheet and the button that opens them share this state. */
export function useGlobalSearch(): GlobalSearch {
  const [isOpen, setOpen] = useState(hasGlobalSearchTerm)
  const [isOpenAtStart, setOpenAtStart] = useState(hasGlobalSearchTerm)
  const [term, setTerm] = useState(() => globalSearchTermVar())
  const [hasResults, setHasResults] = useState(false)
  const place = hasResults ? 'Results' : 'Hints'

  const cancel = () => {
    LegacyAnalytics.track('Search', place, 'Cancel')
    setOpen(false)
    setOpenAtStart(false)
    setTerm('')
    clearGlobalSearchTerm()
  }
  // The phone's back leads out of the search, not out of the app.
  useLeaveGuard(isOpen ? cancel : undefined)

  return {
    isOpen,
    isOpenAtStart,
    term,
    hasResults,
    setHasResults,
    cancel,
    open() {
      LegacyAnalytics.track('Search', 'Hints', 'Opened')
      setOpen(true)
    },
    change(next) {
      // The field tells of the last letters a little later, also when it has been left.
      if (!isOpen) return
      // The first letters begin a search; what follows changes it.
      if (term) LegacyAnalytics.track('Search', place, 'Search', { search_term: next })
      setTerm(next)
      setGlobalSearchTerm(next)
    },
    clear() {
      LegacyAnalytics.track('Search', 'Results', 'Clear Search')
      setTerm('')
      clearGlobalSearchTerm()
    },
  }
}
