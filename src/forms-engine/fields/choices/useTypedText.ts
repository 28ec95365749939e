import { is } from 'immutable'
import { useState } from 'react'

/**
 * A text that becomes an answer only when its input is left. Until then nothing but another answer takes it away,
 * however often the form is drawn meanwhile.
 */
export function useTypedText(answer: unknown) {
  const [typed, setTyped] = useState<{ text: string; over: unknown }>()
  return {
    /** Absent while nobody types. */
    typedText: typed && is(typed.over, answer) ? typed.text : undefined,
    type: (text: string) => setTyped({ text, over: answer }),
    forget: () => setTyped(undefined),
  }
}
