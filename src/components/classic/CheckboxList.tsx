import { tss } from '#/foundation/theme'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { SkeletonText } from './SkeletonText'
import { TagList, type Tag } from './TagList'
import { Typography } from './Typography'

export interface CheckboxItem<Value extends string | number = string | number> {
  isChecked: boolean
  text: string
  value: Value
  secondary?: string
  icon?: IconName
  /** Shown, but not to be ticked. */
  notCheckable?: boolean
  /** A mark at the row's edge. */
  statusColor?: string
  tags?: readonly Tag[]
  noPadding?: boolean
}

export interface CheckboxListProps<Item extends CheckboxItem> {
  items: readonly Item[]
  checkedValuesAdded: (item: Item) => void
  checkedValuesRemoved: (item: Item) => void
  /** Placeholder rows while the items load. */
  loadingRowsCount?: number
  isDisabled?: boolean
}

/** Rows to tick. */
export function CheckboxList<Item extends CheckboxItem>({
  items,
  checkedValuesAdded,
  checkedValuesRemoved,
  loadingRowsCount = 0,
  isDisabled = false,
}: CheckboxListProps<Item>) {
  const { classes, cx } = useStyles()
  return (
    <div>
      {items.map((item) => (
        <label
          key={item.value}
          className={cx(classes.row, item.noPadding && classes.noPadding)}
          style={{ borderLeftColor: item.statusColor ?? 'transparent' }}
        >
          <input
            type="checkbox"
            className={classes.box}
            checked={item.isChecked}
            disabled={isDisabled || item.notCheckable}
            onChange={() => (item.isChecked ? checkedValuesRemoved : checkedValuesAdded)(item)}
          />
          <div className={classes.texts}>
            <Typography noPadding>{item.text}</Typography>
            {item.secondary && (
              <Typography size="medium" color="hint" noPadding>
                {item.secondary}
              </Typography>
            )}
            {item.tags && <TagList tags={item.tags} />}
          </div>
          {item.icon && <Icon name={item.icon} color="hint" />}
        </label>
      ))}
      {Array.from({ length: loadingRowsCount }, (_, row) => (
        <div key={row} className={classes.row}>
          <SkeletonText />
        </div>
      ))}
    </div>
  )
}

const useStyles = tss.withName('CheckboxList').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    row: {
      display: 'flex',
      alignItems: 'center',
      gap: '2rem',
      boxSizing: 'border-box',
      minHeight: '7rem',
      padding: '1rem 2rem',
      background: brand.white,
      borderBottom: `1px solid ${brand.gallery}`,
      borderLeft: '4px solid transparent',
    },
    noPadding: { paddingLeft: 0, paddingRight: 0 },
    box: { flexShrink: 0, width: 24, height: 24, margin: 0, accentColor: brand.azureRadiance.main },
    texts: { flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  }
})
