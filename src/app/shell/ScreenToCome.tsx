import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'

/** Stands in for the screens that are still to come. */
export const ScreenToCome = () => <Page missing={t('update.cancel')} />
