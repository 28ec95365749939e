import { MessageService } from '#/util/MessageService'
import type { NotRead } from '../reading/reading'

const SECONDS = 6

/**
 * For the older screens, whose requests tell of their failures themselves: says why nothing was sent, where a look at what
 * others have done came first.
 */
export function tellWhyNot<Answer extends object>(answer: Answer): Answer {
  const { error, isUnanswered } = answer as Partial<NotRead>
  if (error && isUnanswered === false)
    MessageService.addMessage({ text: error, variant: 'error', duration: SECONDS })
  return answer
}
