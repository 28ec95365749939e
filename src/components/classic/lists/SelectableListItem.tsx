import { memo } from 'react'
import { Icon } from '../Icon'
import { Typography } from '../Typography'
import { isGroupedItem, type SelectableEntry, type SelectableItem } from './SelectableItem'
import { classNames } from '../../kit/classNames'
import './selectable.css'

interface SelectableListItemProps {
  item: SelectableEntry
  onItemClick: (item: SelectableItem) => void
}

/** A choice, or a title that stays in view while its choices pass. */
export const SelectableListItem = memo(function SelectableListItem({
  item,
  onItemClick,
}: SelectableListItemProps) {
  if (!isGroupedItem(item)) return <Choice item={item} onItemClick={onItemClick} />
  return (
    <div data-testid="global-list-item">
      <Typography color="hint" className="selectable-group-title" dataTestId="global-list-item-group-title">
        {item.groupTitle}
      </Typography>
      {item.items.map((choice) => (
        <Choice key={choice.value} item={choice} onItemClick={onItemClick} />
      ))}
    </div>
  )
})

function Choice({
  item,
  onItemClick,
}: {
  item: SelectableItem
  onItemClick: (item: SelectableItem) => void
}) {
  const { primary, secondary, icon, isSelected = false, hideSelectedIcon = false } = item
  const isText = typeof primary === 'string'
  return (
    <button
      type="button"
      className={classNames('selectable-item', isSelected && 'selected')}
      aria-pressed={isSelected}
      data-testid="global-list-item"
      onClick={() => onItemClick(item)}
    >
      {isText && !hideSelectedIcon && (
        <Icon
          name={isSelected ? 'selectedCircle' : 'radioButtonUnchecked'}
          color={isSelected ? 'selected' : 'hint'}
          dataTestId={isSelected ? 'checked-icon' : 'unchecked-icon'}
        />
      )}
      <span className="selectable-item-texts">
        {isText ? (
          <Typography color={isSelected ? 'selected' : 'primary'} noPadding dataTestId="item-primary">
            {primary}
          </Typography>
        ) : (
          primary.element
        )}
        {secondary && (
          <Typography size="medium" color="hint" noPadding dataTestId="item-secondary">
            {secondary}
          </Typography>
        )}
      </span>
      {icon && <Icon name="check" size="large" color="selected" {...icon} />}
    </button>
  )
}
