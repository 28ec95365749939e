import type { ResultDataEntry } from '#/forms-engine'

const isAnswered = ({ value, attachment, attachments }: ResultDataEntry) =>
  !!attachments?.length || !!attachment || (Array.isArray(value) ? value.length > 0 : !!value)

/** Long forms are drawn step by step. */
const LONGEST_WAIT_MS = 3000

/** Scrolls to where the worker has stopped, as soon as that question is there. Gives the function that gives up. */
export function showLastAnswer(answers: readonly ResultDataEntry[]): () => void {
  const last = answers.findLast(isAnswered)
  if (!last) return () => {}
  const end = Date.now() + LONGEST_WAIT_MS
  const looking = setInterval(() => {
    const question = document.querySelector(`[data-path='${JSON.stringify([last.field_id])}']`)
    question?.scrollIntoView({ block: 'start' })
    if (question || Date.now() > end) clearInterval(looking)
  }, 50)
  return () => clearInterval(looking)
}
