import { useEffect, useRef } from 'react'
import { readable, tss } from '#/foundation/theme'
import { Typography } from './Typography'

export interface TabBarProps<Value extends string> {
  /** Labels are already translated. */
  tabs: readonly { value: Value; label: string; isDisabled?: boolean }[]
  selected: Value
  onChange: (value: Value) => void
  /** The tabs share the width; else they keep their own and scroll. */
  fullWidth?: boolean
}

export function TabBar<Value extends string>({
  tabs,
  selected,
  onChange,
  fullWidth = false,
}: TabBarProps<Value>) {
  const { classes, cx } = useStyles()
  const selectedTab = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    const show = () => selectedTab.current?.scrollIntoView({ block: 'nearest', inline: 'center' })
    show()
    // After a reload the tabs change their width when their font comes.
    void document.fonts?.ready.then(show)
  }, [selected])

  return (
    <div className={classes.bar} role="tablist">
      {tabs.map(({ value, label, isDisabled }) => {
        const isSelected = value === selected
        return (
          <button
            key={value}
            ref={isSelected ? selectedTab : undefined}
            type="button"
            role="tab"
            aria-selected={isSelected}
            disabled={isDisabled}
            className={cx(classes.tab, fullWidth && classes.grow, isSelected && classes.selected)}
            onClick={() => !isSelected && onChange(value)}
          >
            <Typography size="medium" noPadding noWrap>
              {label}
            </Typography>
          </button>
        )
      })}
    </div>
  )
}

const useStyles = tss.withName('TabBar').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    bar: { display: 'flex', overflowX: 'auto', scrollbarWidth: 'none', background: brand.white },
    tab: {
      flexShrink: 0,
      minHeight: '6rem',
      padding: '0 2rem',
      fontFamily: 'inherit',
      color: brand.mineShaft,
      background: 'none',
      border: 0,
      borderBottom: '3px solid transparent',
      '&:disabled': { color: brand.silver },
    },
    grow: { flex: 1, minWidth: 'min-content', padding: '0 0.5rem' },
    selected: { color: readable.primary, borderBottomColor: brand.azureRadiance.main },
  }
})
