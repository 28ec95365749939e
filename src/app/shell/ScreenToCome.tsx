import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'

/** Stands in for a screen that isn't built yet, under the words of its route's name. */
export const ScreenToCome = ({ match }: RouteProps) => (
  <Page title={match.name?.replace(/\B[A-Z]/g, ' $&')} missing={t('screenToCome')} />
)
