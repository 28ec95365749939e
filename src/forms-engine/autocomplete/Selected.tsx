/*
 * Draws a pressed button for each chosen item, with the text that the owner's function gives for
 * it, and hands the item itself back at a tap. It changes nothing on its own: a button goes once
 * the owner passes a list without its item.
 */
import { Icon } from '#/components/classic/Icon'
import './Selected.css'

interface SelectedProps<Item> {
  selected: readonly Item[]
  getSelectedListItemDisplay: (item: Item) => string
  onDeselect: (item: Item) => void
}

/** What is chosen already; a tap takes it out. */
export const Selected = <Item,>({
  selected,
  getSelectedListItemDisplay,
  onDeselect,
}: SelectedProps<Item>) => (
  <div className="selected-items">
    {selected.map((item, index) => (
      <SelectedItem
        key={index}
        selectedDisplay={getSelectedListItemDisplay(item)}
        onDeselect={() => onDeselect(item)}
      />
    ))}
  </div>
)

const SelectedItem = ({
  selectedDisplay,
  onDeselect,
}: {
  selectedDisplay: string
  onDeselect: () => void
}) => (
  <button type="button" className="selected-item" aria-pressed="true" onClick={onDeselect}>
    <Icon name="selectedCircle" />
    <span>{selectedDisplay}</span>
  </button>
)
