import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { useUpdateEffect } from '#/util/useUpdateEffect'
import type { FieldProps } from '../FieldProps'
import { useSteady } from '#/foundation/hooks'
import type { AutocompleteItem } from './DataManager'

const TYPING_PAUSE = 300

const noItems: readonly AutocompleteItem[] = []

/** The choices of a field: all of them at first, then those that match what the user types. */
export function useAutocompleteData({
  metadata,
  viewMode,
  online,
  data,
  onRequestData,
}: Pick<FieldProps, 'metadata' | 'viewMode' | 'online' | 'data' | 'onRequestData'>) {
  const searchText = useRef('')
  // Drawn again when the first character comes and when the last one goes, not at each keystroke.
  const [isNarrowed, setIsNarrowed] = useState(false)
  const [isSearching, setIsSearching] = useState(false)
  const newestRequest = useRef(0)
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isEditable = viewMode === 'edit'

  // Hosts write their fields anew each time: the same question is no new one.
  const { type, tags_permission: tags, query_params, child_type } = metadata
  const question = JSON.stringify({ type, tags, ...query_params, dataKeyPath: ['autocomplete'], child_type })
  const list = useMemo(
    () =>
      onRequestData && {
        find: (query: string, isAhead?: true) => onRequestData({ ...JSON.parse(question), query, isAhead }),
      },
    [onRequestData, question],
  )
  const [listOnScreen, setListOnScreen] = useState<typeof list>()

  const request = useCallback(
    async (query: string, isAhead?: true) => {
      clearTimeout(pause.current)
      const own = ++newestRequest.current
      try {
        await list?.find(query, isAhead)
      } catch (error) {
        // What could be chosen before still can.
        console.warn('[gt]: The choices of a field could not be loaded:', error)
      }
      if (own !== newestRequest.current) return
      setListOnScreen(list)
      setIsSearching(false)
    },
    [list],
  )
  const requestNow = useSteady(request)

  useEffect(() => {
    if (isEditable) void request('', true)
  }, [isEditable, request])
  // The device and the server may have different ones.
  useUpdateEffect(() => {
    if (isEditable) void request(searchText.current.trim(), true)
  }, [online])
  useEffect(() => () => clearTimeout(pause.current), [])

  const onSearch = useCallback(
    (text: string) => {
      // A picker that closes without a search leaves its field ready for the next tap.
      if (text === searchText.current) return
      searchText.current = text
      setIsNarrowed(text !== '')
      clearTimeout(pause.current)
      pause.current = setTimeout(() => {
        setIsSearching(true)
        void requestNow(text.trim())
      }, TYPING_PAUSE)
    },
    [requestNow],
  )

  const askAgain = () => {
    setIsSearching(true)
    void request('')
  }

  const items = data?.autocomplete ?? noItems
  // A contact without an address can't be written to.
  const autocomplete = useMemo(() => items.filter(({ value }) => value !== null), [items])
  // Another text may find something.
  const hasNothing = autocomplete.length === 0 && !isNarrowed
  return {
    onSearch,
    /** Where there was nothing to choose: the server may not have answered. */
    askAgain,
    loading: isEditable && (isSearching || listOnScreen !== list),
    autocomplete,
    hasNothing: isEditable && hasNothing,
    disabled: !isEditable || hasNothing,
  }
}
