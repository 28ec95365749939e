import { useId, useState, type HTMLAttributes, type KeyboardEvent } from 'react'
import { useSteady } from '#/foundation/hooks'

interface ComboboxOptions<Item> {
  items: readonly Item[]
  onChoose: (item: Item) => void
  onClose: () => void
  /** Enter, when no row is highlighted. */
  onEnter?: () => void
}

export const optionId = (listId: string, index: number) => `${listId}-${index}`

/** A search input with rows under it: the arrows lead to one, Enter or a tap chooses it, Escape closes them. */
export function useCombobox<Item>({ items, onChoose, onClose, onEnter }: ComboboxOptions<Item>) {
  const listId = useId()
  const [arrowedTo, setArrowedTo] = useState(-1)
  const highlighted = Math.min(arrowedTo, items.length - 1)

  const chooseAt = (index: number) => onChoose(items[index]!)
  const onChooseAt = useSteady(chooseAt)

  const keys: Record<string, () => void> = {
    ArrowDown: () => setArrowedTo(Math.min(highlighted + 1, items.length - 1)),
    ArrowUp: () => setArrowedTo(Math.max(highlighted - 1, -1)),
    Enter: () => (highlighted >= 0 ? chooseAt(highlighted) : onEnter?.()),
    Escape: onClose,
  }
  const inputProps: HTMLAttributes<HTMLElement> = {
    role: 'combobox',
    'aria-autocomplete': 'list',
    'aria-expanded': true,
    'aria-controls': listId,
    'aria-activedescendant': highlighted >= 0 ? optionId(listId, highlighted) : undefined,
    onKeyDown(event: KeyboardEvent) {
      // While a word is being composed, the keys belong to its suggestions.
      if (!(event.key in keys) || event.nativeEvent.isComposing) return
      event.preventDefault()
      event.stopPropagation()
      keys[event.key]!()
    },
  }
  return { inputProps, listProps: { listId, highlighted, onChooseAt } }
}
