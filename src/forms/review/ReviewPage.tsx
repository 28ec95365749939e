import { observer } from 'mobx-react-lite'
import { GlobalButton } from '#/components/classic/GlobalButton'
import type { FooterButton } from '#/components/classic/FooterButtonBar'
import { Screen } from '#/components/classic/Screen'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { AnswersToggle } from './AnswersToggle'
import { ReviewAnswerList, ReviewGroupAnswer } from './ReviewAnswerList'
import type { ReviewDetails } from './ReviewDetails'
import { ReviewLocationSection } from './ReviewLocationSection'
import { ReviewSummaryBox } from './ReviewSummaryBox'
import { ReviewSummaryHeader } from './ReviewSummaryHeader'
import './ReviewPage.css'

interface ReviewPageProps {
  /** The route's path. */
  location: string
  /** None while the draft is read. */
  details?: ReviewDetails
  /** Translation keys: what the id is one of, and what stands over the answers. */
  typeLabel: string
  answersTitle: string
  showMissingQuestions: boolean
  onToggleMissing: (isOn: boolean) => void
  buttons: readonly FooterButton[]
}

/** A draft to be read as the document that will come of it. */
export const ReviewPage = observer(function ReviewPage({
  location,
  details,
  typeLabel,
  answersTitle,
  showMissingQuestions,
  onToggleMissing,
  buttons,
}: ReviewPageProps) {
  const { template, answers = [], workerAnswer } = details ?? {}
  return (
    <Screen title="Review" location={location}>
      <Screen.AppBarButtons>
        <AnswersToggle value={showMissingQuestions} onToggle={onToggleMissing} />
      </Screen.AppBarButtons>
      <Screen.Content className="review-page">
        {template && (
          <>
            <ReviewSummaryHeader details={template} />
            <ReviewSummaryBox details={template} typeLabel={typeLabel} />
          </>
        )}
        {workerAnswer && <ReviewGroupAnswer {...workerAnswer} />}
        {answers.length > 0 && (
          <>
            <h2>{t(answersTitle)}</h2>
            <ReviewAnswerList answers={answers} />
          </>
        )}
        {template?.requireGeolocation && !OfflineStore.isOffline && <ReviewLocationSection />}
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        {buttons.map((button) => (
          <GlobalButton key={button.buttonText} {...button} fullWidth />
        ))}
      </Screen.ToolbarButtons>
    </Screen>
  )
})
