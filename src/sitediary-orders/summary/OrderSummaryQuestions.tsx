import { observer } from 'mobx-react-lite'
import { Typography } from '#/components/classic/Typography'
import { getQuestionAnswers, hasAnyAnswer } from '#/forms/answers/answers'
import type { ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { openId, SummarySection, type OfSummary } from './SummarySection'

/** The tenant's own questions about the day. */
export const OrderSummaryQuestions = observer(function OrderSummaryQuestions({ order, canEdit }: OfSummary) {
  const answers = (order.additionalAnswers ?? []) as ResultDataEntry[]
  const isAnswered = hasAnyAnswer(answers)
  const answer = () => RouteStore.pushModal('/siteDiary/:id/additionalQuestions/add', { id: openId() })
  return (
    <SummarySection
      title="siteDiary.additionalQuestions"
      button={canEdit && { buttonText: t(isAnswered ? 'Edit' : 'siteDiary.getstarted'), onClick: answer }}
    >
      {isAnswered &&
        getQuestionAnswers(SiteDiaryStore.additionalQuestions?.fields ?? [], answers).map(
          ({ question, answer: text }) => (
            <div key={question} className="site-diary-answer" data-testid="site-diary-answer">
              <Typography color="hint">{question}</Typography>
              <Typography noPadding>{text}</Typography>
            </div>
          ),
        )}
    </SummarySection>
  )
})
