import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Typography } from '#/components/classic/Typography'
import { getQuestionAnswers, hasAnyAnswer } from '#/forms/answers/answers'
import type { ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { openId, type SummarySectionProps } from './SummarySection'

/** The tenant's own questions about the day. */
export const OrderSummaryQuestions = observer(function OrderSummaryQuestions(props: SummarySectionProps) {
  const { order, canEdit } = props
  const [isOpen, setOpen] = useState(true)
  const answers = (order.additionalAnswers ?? []) as ResultDataEntry[]
  const isAnswered = hasAnyAnswer(answers)
  return (
    <section>
      <SiteDiarySectionHeader
        text="siteDiary.additionalQuestions"
        isExpanded={isAnswered ? isOpen : undefined}
        onExpand={() => setOpen(!isOpen)}
        button={
          canEdit
            ? {
                buttonText: t(isAnswered ? 'Edit' : 'siteDiary.getstarted'),
                onClick: () =>
                  RouteStore.pushModal('/siteDiary/:id/additionalQuestions/add', { id: openId() }),
              }
            : undefined
        }
      />
      {isOpen &&
        isAnswered &&
        getQuestionAnswers(SiteDiaryStore.additionalQuestions?.fields ?? [], answers).map(
          ({ question, answer }) => (
            <div key={question} className="site-diary-answer" data-testid="site-diary-answer">
              <Typography color="hint">{question}</Typography>
              <Typography noPadding>{answer}</Typography>
            </div>
          ),
        )}
    </section>
  )
})
