import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import './AnswersToggle.css'

interface AnswersToggleProps {
  value: boolean
  onToggle: (isOn: boolean) => void
}

/** Whether unanswered questions show. */
export const AnswersToggle = ({ value, onToggle }: AnswersToggleProps) => (
  <button
    type="button"
    role="switch"
    className="answers-toggle"
    aria-checked={value}
    aria-label={t('docket.review.questionUnanswered')}
    onClick={() => onToggle(!value)}
  >
    <span>
      <Icon name={value ? 'eye' : 'eyeOff'} size="medium" />
    </span>
  </button>
)
