let isQuiet = false

/** Whether the read that begins now does so by itself: no dialog tells of its failure. */
export const isAskedByItself = () => isQuiet

/** For what nobody waits for. `read` has to begin its question at once. */
export function quietly<Answer>(read: () => Answer): Answer {
  isQuiet = true
  try {
    return read()
  } finally {
    isQuiet = false
  }
}
