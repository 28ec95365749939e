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
  placeholder?: string
  /** Under it: what a placeholder has no room for. */
  helperText?: string
  /** The text to begin with. */
  defaultSearch?: string
  isDisabled?: boolean
  dataTestId?: string
}

export function SearchInput(props: SearchInputProps) {
  const {
    onChange,
    onTypingStart,
    placeholder = t('Search'),
    defaultSearch = '',
    settlingTime = 500,
    ...input
  } = props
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
      {...input}
      leadIcon="search"
      variant="search"
      inputMode="search"
      placeholder={placeholder}
      value={searchValue}
      onChange={type}
      onClear={clear}
    />
  )
}
