/*
 * Draws the short menu as a titled page. The entries are computed inside the observer, so
 * observable state they read can redraw the list.
 */
import { observer } from 'mobx-react-lite'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import { secondaryMenuEntries } from './menuEntries'

/** The areas that My Day does not cover. */
export const SecondaryMenu = observer(function SecondaryMenu() {
  return (
    <Page title={t('menu.title')} className="white-background">
      <MenuItemList menuItems={secondaryMenuEntries()} />
    </Page>
  )
})
