import { memo, useEffect, useRef, useState, type ReactNode, type UIEvent } from 'react'
import { classNames } from '#/components/kit/classNames'
import { optionId } from './useCombobox'
import './SuggestionList.css'

interface SuggestionListProps<Item> {
  suggestions: readonly Item[]
  getSuggestionListItemDisplay: (item: Item) => ReactNode
  listId: string
  /** The row that Enter chooses; -1 for none. */
  highlighted: number
  onChooseAt: (index: number) => void
}

/** So many rows at first, and so many more whenever the user comes near the last. */
const PORTION = 40
const NEAR_THE_END = 800

/** The rows to choose from. A list of thousands costs no more than what the user has scrolled through. */
export const SuggestionList = memo(function SuggestionList<Item>({
  suggestions,
  getSuggestionListItemDisplay,
  listId,
  highlighted,
  onChooseAt,
}: SuggestionListProps<Item>) {
  const [shown, setShown] = useState({ suggestions, count: PORTION })
  const count = Math.max(shown.suggestions === suggestions ? shown.count : PORTION, highlighted + 1)
  const box = useRef<HTMLUListElement>(null)
  useEffect(() => {
    box.current!.scrollTop = 0
  }, [suggestions])
  useEffect(() => {
    box.current?.children[highlighted]?.scrollIntoView({ block: 'nearest' })
  }, [highlighted])

  const showMore = ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent) => {
    if (count < suggestions.length && scrollHeight - scrollTop - clientHeight < NEAR_THE_END)
      setShown({ suggestions, count: count + PORTION })
  }

  return (
    <ul ref={box} id={listId} role="listbox" className="suggestion-list" onScroll={showMore}>
      {suggestions.slice(0, count).map((item, index) => (
        <li
          key={index}
          id={optionId(listId, index)}
          role="option"
          aria-selected={index === highlighted}
          className={classNames('suggestion', index === highlighted && 'suggestion-highlighted')}
          onClick={() => onChooseAt(index)}
        >
          {getSuggestionListItemDisplay(item)}
        </li>
      ))}
    </ul>
  )
}) as <Item>(props: SuggestionListProps<Item>) => ReactNode
