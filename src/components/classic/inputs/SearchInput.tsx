import { useEffect, useRef, useState } from 'react'
import { useSteady } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { TextInput } from './TextInput'

export interface SearchInputProps {
  /** Told of every keystroke; with `onTypingStart` only of the text at which the typing has settled. */
  onChange: (search: string) => void
  onTypingStart?: () => void
  /** How long no key may come until the typing has settled. */
  settlingTime?: number
  /** Under it: what the field has no room for. */
  helperText?: string
  /** The text to begin with. */
  defaultSearch?: string
}

export function SearchInput({
  onChange,
  onTypingStart,
  settlingTime = 500,
  helperText,
  defaultSearch = '',
}: SearchInputProps) {
  const [searchValue, setSearchValue] = useState(defaultSearch)
  const pendingReport = useRef<ReturnType<typeof setTimeout>>(undefined)
  const report = useSteady(onChange)
  useEffect(() => () => clearTimeout(pendingReport.current), [])

  const type = (search: string) => {
    clearTimeout(pendingReport.current)
    setSearchValue(search)
    if (!onTypingStart) return onChange(search)
    onTypingStart()
    pendingReport.current = setTimeout(() => report(search), settlingTime)
  }

  const clear = () => {
    clearTimeout(pendingReport.current)
    setSearchValue('')
    onChange('')
  }

  return (
    <TextInput
      leadIcon="search"
      variant="search"
      inputMode="search"
      placeholder={t('Search')}
      helperText={helperText}
      value={searchValue}
      onChange={type}
      onClear={clear}
    />
  )
}
