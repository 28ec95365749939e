import { useState } from 'react'
import { ImageModal } from '#/components/classic/ImageModal'
import { t } from '#/foundation/texts/translator'
import { isAnswered, type Picture, type ReviewAnswer } from './ReviewAnswer'

export const Unanswered = () => (
  <span className="review-unanswered">{t('docket.review.questionUnanswered')}</span>
)

/** One answer by its kind. */
export function ReviewAnswerValue({ answer }: { answer: ReviewAnswer }) {
  if (!isAnswered(answer)) return <Unanswered />
  switch (answer.type) {
    case 'image':
      return <Pictures pictures={answer.value} />
    case 'file':
      return (
        <ul className="review-choices">
          {answer.value.map((name, at) => (
            <li key={at} className="review-file">
              {name}
            </li>
          ))}
        </ul>
      )
    case 'radio':
      return (
        <ul className="review-choices">
          {answer.value.map(({ title, color }) => (
            <li key={title} style={{ borderLeftColor: color ?? undefined }}>
              {title}
            </li>
          ))}
        </ul>
      )
    case 'signature':
      return <img className="review-signature" src={answer.value} alt={t('Signature')} />
    default:
      return <p className="review-text">{String(answer.value)}</p>
  }
}

function Pictures({ pictures }: { pictures: readonly Picture[] }) {
  const [opened, setOpened] = useState<string>()
  return (
    <div className="review-pictures">
      {pictures.map(({ name, url }, at) => {
        const caption = t('docket.review.imageNumber', at + 1)
        return (
          <button key={at} type="button" disabled={!url} onClick={() => setOpened(url)}>
            {caption}
            {url ? <img src={url} alt={caption} /> : <span>{name}</span>}
          </button>
        )
      })}
      <ImageModal
        isOpen={!!opened}
        image={opened ? { url: opened } : null}
        hideOptions
        onClose={() => setOpened(undefined)}
      />
    </div>
  )
}
