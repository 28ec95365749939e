import { openExternal } from '#/device/browser'
import { t, translator } from '#/foundation/texts/translator'
import type { ReviewQuestion } from './ReviewAnswer'

export function QuestionTitle({ question, isNumbered }: { question: ReviewQuestion; isNumbered: boolean }) {
  const { number, title, weblink } = question
  return (
    <div className="review-question">
      <b>Q{isNumbered && number}.</b> {translator.replaceTerms(title) || t('dockets.preview.questiongroup')}
      {weblink && (
        <button type="button" onClick={() => openExternal(weblink.url)}>
          {weblink.label}
        </button>
      )}
    </div>
  )
}
