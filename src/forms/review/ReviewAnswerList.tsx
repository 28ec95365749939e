import { t, translator } from '#/foundation/texts/translator'
import { isAnswered, type ReviewAnswer, type ReviewGroup, type ReviewQuestion } from './ReviewAnswer'
import { ReviewAnswerValue, Unanswered } from './ReviewAnswerValue'
import { QuestionTitle } from './QuestionTitle'
import { ReviewShiftAnswer } from './ReviewShiftAnswer'
import './ReviewAnswerList.css'

interface ReviewAnswerListProps {
  answers: readonly ReviewAnswer[]
  /** Within a group nothing is numbered. */
  isGroupAnswer?: boolean
}

/** Questions and answers to be read, as the finished document has them. */
export const ReviewAnswerList = ({ answers, isGroupAnswer = false }: ReviewAnswerListProps) =>
  answers.map((answer) => {
    const { question, type, value } = answer
    if (type === 'group') return <ReviewGroupAnswer key={question.id} {...{ question, value }} />
    if (type === 'heading')
      return (
        <h3 key={question.id} className="review-heading">
          {translator.replaceTerms(value)}
        </h3>
      )
    if (type === 'shift' && isAnswered(answer))
      return <ReviewShiftAnswer key={question.id} value={value[0]!} />
    return (
      <div key={question.id} className="review-answer">
        <QuestionTitle question={question} isNumbered={!isGroupAnswer} />
        <ReviewAnswerValue answer={answer} />
      </div>
    )
  })

const workers = ['{{Workers}}', '{{Worker}}']

/** The answers of a group, or of everything that was repeated. */
export function ReviewGroupAnswer({
  question,
  value,
}: {
  question: ReviewQuestion
  value: readonly ReviewGroup[]
}) {
  const caption = workers.includes(question.title) ? 'dockets.preview.worker' : 'dockets.preview.answer'
  return (
    <section className="review-group">
      <QuestionTitle question={question} isNumbered />
      <div className="review-group-answers">
        {value.length === 0 && <Unanswered />}
        {value.map(({ answers }, at) => (
          <div key={at}>
            {value.length > 1 && <b className="review-group-caption">{t(caption, at + 1)}</b>}
            <ReviewAnswerList answers={answers} isGroupAnswer />
          </div>
        ))}
      </div>
    </section>
  )
}
