import type { Edit } from '#/state/edits'
import { hasFiles, type AnswerWithFiles } from '#/offline/attachmentFolders'
import type { FormResultPayload } from '../writes/payloads'
import { isSameAnswer, joinAnswer, joinByQuestion } from './joinAnswers'

/** What a form can be about. */
export const subjects = ['asset', 'client', 'project', 'supplier', 'worker'] as const

/** All that people say in a form result. */
export type Said = Pick<FormResultPayload, 'result_data' | (typeof subjects)[number]>

/** Of a file that is stored, its place is enough. */
export const withoutContents = (answers: readonly object[]): object[] =>
  answers.map((answer) => {
    if ('results' in answer && Array.isArray(answer.results))
      return { ...answer, results: withoutContents(answer.results) }
    if (!hasFiles(answer)) return answer
    const { attachments: _, ...stored } = answer as AnswerWithFiles
    return stored.filepaths?.length && stored.filepaths.every(Boolean) ? stored : answer
  })

const idIn = (subject: Said['client']) => subject && { id: Number(subject.id) }

/** What later answers are compared with. */
export const toKnown = ({ result_data, asset, client, project, supplier, worker }: Said): Said => ({
  result_data: withoutContents(result_data),
  asset: idIn(asset),
  client: idIn(client),
  project: idIn(project),
  supplier: idIn(supplier),
  worker: idIn(worker),
})

/**
 * What somebody has said since `before`, over what others have made of the same result meanwhile. `contested`: the questions
 * that both have answered, to something else; `areTheirs` says whose answer to those counts.
 */
export function joinSaid(
  { before, own, newest }: Partial<Edit<Said>> & Pick<Edit<Said>, 'own' | 'newest'>,
  areTheirs = false,
): { said: Said; contested: string[] } {
  const answersOf = (said: Said | undefined) => (said?.result_data ?? []) as Record<string, unknown>[]
  const { answers, contested } = joinByQuestion(
    { before: answersOf(before), own: answersOf(own), newest: answersOf(newest) },
    areTheirs,
  )
  const said: Said = { result_data: answers }
  for (const subject of subjects) {
    // What a form does not ask for, it does not say.
    const [was, is, theirs] = [before, own[subject] === undefined ? before : own, newest].map(
      (one) => idIn(one?.[subject]) ?? undefined,
    )
    const joined = joinAnswer({ before: was, own: is, newest: theirs }, areTheirs)
    if (joined.isContested) contested.push(subject)
    // With its name, which the form shows.
    const chosen = [newest, own].map((one) => one[subject]).find((one) => idIn(one)?.id === joined.value?.id)
    said[subject] = joined.value ? chosen : newest[subject] === undefined ? undefined : null
  }
  return { said, contested }
}

/** Answers that the server has taken, and what it had of them before. */
export interface Brought {
  sent: Said
  before?: Said
}

/** A page may have read a newer record while they were on their way: what others have written since stays known. */
export function knownWith({ sent, before }: Brought, known: Said | undefined): Said {
  if (!known) return toKnown(sent)
  return before ? toKnown(joinSaid({ before, own: sent, newest: known }, true).said) : known
}

const isAlike = (one: Said, other: Said): boolean => {
  const inOne = ({ result_data }: Said) => ({ '$type:fieldgroup': 1, results: result_data })
  const isAbout = (said: Said, subject: (typeof subjects)[number]) => Number(said[subject]?.id ?? 0)
  return (
    isSameAnswer(inOne(one), inOne(other)) &&
    subjects.every((name) => other[name] === undefined || isAbout(one, name) === isAbout(other, name))
  )
}

/** Whether others have written what is not in one's own answers. */
export function hasNews(edit: Partial<Edit<Said>> & Pick<Edit<Said>, 'own' | 'newest'>): boolean {
  const { said, contested } = joinSaid(edit)
  return contested.length > 0 || !isAlike(said, edit.own)
}

/** Whether the newest record lacks what somebody has said since `before`, though nobody has said otherwise. */
export const isLacking = (edit: Edit<Said>): boolean => !isAlike(joinSaid(edit, true).said, edit.newest)

/** Whether all that somebody has said is there, with whatever others have added. */
export function isSaidIn(there: Said, own: Said): boolean {
  const { said, contested } = joinSaid({ own, newest: there })
  return contested.length === 0 && isAlike(said, there)
}
