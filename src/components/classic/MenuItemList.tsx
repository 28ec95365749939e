/*
 * Filters the entries by role and settings, then draws each as a button. A tap goes one of two
 * ways: to the offline message if the entry needs a connection that is missing, or to `follow`,
 * which tracks it and then navigates or calls the entry's own handler.
 */
import { observer } from 'mobx-react-lite'
import type { MouseEvent } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { readable, tss } from '#/foundation/theme'
import { OfflineStore } from '#/offline/OfflineStore'
import { showOfflineRequestError } from '#/data/reading/showOfflineRequestError'
import { Icon } from './Icon'
import { isEntryShown, type MenuEntry } from './MenuEntry'
import { Typography } from './Typography'

/** The entries that the user may see; what needs a connection is grey while there is none. */
export const MenuItemList = observer(function MenuItemList(props: { menuItems: readonly MenuEntry[] }) {
  // `MenuRow` is no observer, so what depends on a store is read in this component and handed
  // down. Read in the row, a change of connection would not redraw it.
  const { userAccessRoles, platformSettings } = AppStore
  return (
    <div>
      {props.menuItems
        .filter((entry) => isEntryShown(entry, userAccessRoles, platformSettings))
        .map((entry) => (
          <MenuRow
            key={entry.key ?? entry.primaryText}
            entry={entry}
            needsConnection={OfflineStore.isOffline && !entry.displayWhenOffline}
          />
        ))}
    </div>
  )
})

/**
 * A row that lacks its connection is grey but not disabled, because a disabled button gets no
 * click and could not explain itself. Only `entry.disable` blocks the tap.
 */
function MenuRow({ entry, needsConnection }: { entry: MenuEntry; needsConnection: boolean }) {
  const { classes, cx } = useStyles()
  return (
    <button
      type="button"
      className={cx(classes.row, needsConnection && classes.grey)}
      disabled={entry.disable}
      data-testid="global-menu-item"
      onClick={(event) => (needsConnection ? showOfflineRequestError() : follow(entry, event))}
    >
      <span className={classes.icon}>
        <Icon name={entry.icon} />
        {needsConnection && <Icon name="noInternet" size="small" color="error" className={classes.mark} />}
      </span>
      <span className={classes.texts}>
        <Typography noPadding>{entry.primaryText}</Typography>
        {entry.secondaryText && (
          <Typography
            size="medium"
            noPadding
            className={cx(!needsConnection && classes.secondary)}
            dataTestId="global-component-description"
          >
            {entry.secondaryText}
          </Typography>
        )}
      </span>
    </button>
  )
}

/**
 * A `location` wins over `onClick`: an entry with both only navigates. A plain string is a route
 * without parameters, the object form can carry them.
 */
function follow({ location, onClick, analyticsFn }: MenuEntry, event: MouseEvent) {
  // An entry that leads nowhere is not tracked either.
  if (!location && !onClick) return
  analyticsFn?.()
  if (!location) onClick?.(event)
  else if (typeof location === 'string') RouteStore.push(location)
  else RouteStore.push(location.path, location.params)
}

/**
 * The icon is taken out of the flow and stands 3rem from the left, within the 9rem of padding, so
 * the texts line up whatever the width of the icon. Being positioned, it is also what the offline
 * mark is placed against.
 */
const useStyles = tss.withName('MenuItemList').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    row: {
      position: 'relative',
      display: 'flex',
      alignItems: 'center',
      width: '100%',
      minHeight: '9rem',
      padding: '1rem 2rem 1rem 9rem',
      font: 'inherit',
      color: brand.mineShaft,
      textAlign: 'left',
      background: 'none',
      border: 0,
      cursor: 'pointer',
      WebkitTapHighlightColor: 'transparent',
      '&:active': { background: brand.gallery },
      '&:disabled': { opacity: 0.5, cursor: 'default' },
    },
    grey: { color: brand.silver },
    icon: { position: 'absolute', left: '3rem', display: 'inline-flex' },
    mark: { position: 'absolute', right: '-1rem', bottom: '-0.75rem' },
    texts: { minWidth: 0 },
    secondary: { color: readable.secondary },
  }
})
