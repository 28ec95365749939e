import { observer } from 'mobx-react-lite'
import { useState } from 'react'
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
  /** Nothing while the draft is read. */
  review: (showMissingQuestions: boolean) => ReviewDetails | null | undefined
  /** Translation keys: what the id is one of, and what stands over the answers. */
  typeLabel: string
  answersTitle: string
  onToggleMissing: (isOn: boolean) => void
  buttons: readonly FooterButton[]
}

/** A draft to be read as the document that will come of it. */
export const ReviewPage = observer(function ReviewPage({
  location,
  review,
  typeLabel,
  answersTitle,
  onToggleMissing,
  buttons,
}: ReviewPageProps) {
  const [showMissing, setShowMissing] = useState(false)
  const { template, answers = [], workerAnswer } = review(showMissing) ?? {}
  const toggle = (isOn: boolean) => {
    setShowMissing(isOn)
    onToggleMissing(isOn)
  }
  return (
    <Screen title="Review" location={location}>
      <Screen.AppBarButtons>
        <AnswersToggle value={showMissing} onToggle={toggle} />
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
