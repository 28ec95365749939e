import type { ApolloLink } from '@apollo/client'

type Answer = ApolloLink.Result

interface Caller {
  answer(answer: Answer): void
  /** The change is the caller's alone: when it is refused, they take it back themselves. */
  seesToRefusal: boolean
}

/** Those who made a change and still wait for the server's word, by queue id. */
const waiting = new Map<string, Caller[]>()

/** The server's word on a change; after `patience` milliseconds an empty answer, as without a connection. */
export function waitForAnswer(queueId: string, patience: number, seesToRefusal: boolean): Promise<Answer> {
  return new Promise((resolve) => {
    const leave = () => {
      const others = waiting.get(queueId)?.filter((other) => other !== caller) ?? []
      if (others.length > 0) waiting.set(queueId, others)
      else waiting.delete(queueId)
    }
    const timer = setTimeout(() => caller.answer({ data: {} }), patience)
    const caller: Caller = {
      answer(answer) {
        clearTimeout(timer)
        leave()
        resolve(answer)
      },
      seesToRefusal,
    }
    waiting.set(queueId, [...(waiting.get(queueId) ?? []), caller])
  })
}

/** The server has yet to say whether it takes the change; refused, it never was. */
export function isInDoubt(queueId: string): boolean {
  const callers = waiting.get(queueId) ?? []
  return callers.length > 0 && callers.every((caller) => caller.seesToRefusal)
}

/** True when they see to a refusal; else they are told that the refused change is kept, and must not be taken back. */
export function tellCallers(queueId: string, answer: Answer): boolean {
  const callers = waiting.get(queueId) ?? []
  const seeToRefusal = isInDoubt(queueId)
  const isKept = !!answer.errors && !seeToRefusal
  for (const caller of callers) caller.answer(isKept ? { ...answer, extensions: { isKept } } : answer)
  return seeToRefusal
}
