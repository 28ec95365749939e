import { whyMissing } from '#/data/reading/whyMissing'
import { t } from '#/foundation/texts/translator'
import { EmptyStateNotice } from '../EmptyStateNotice'
import { GlobalButton } from '../GlobalButton'
import './lists.css'

/** Nothing is known of the list: that is not the same as an empty one. */
export function FailedList({ onRetry }: { onRetry: () => void }) {
  return (
    <div className="failed-list">
      <EmptyStateNotice icon="noInternet" primaryText={whyMissing('LooksLikeSomething')} />
      <GlobalButton buttonText={t('Retry')} variant="outline" onClick={onRetry} />
    </div>
  )
}
