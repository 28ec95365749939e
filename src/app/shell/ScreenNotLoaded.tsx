import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'

/** The connection went before the screen's code had come. */
export const ScreenNotLoaded = ({ onRetry }: { onRetry: () => Promise<unknown> }) => (
  <Page missing={t('offline.informationNotDisplayed')} onRefresh={onRetry} />
)
