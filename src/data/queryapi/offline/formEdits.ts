import { layOver, takeUpNewest, type Edit } from '#/state/edits'
import { ask, holds, idOf, withIds, withoutFiles } from '../writes/findArrived'
import type { EntityId } from '../stores/entityTypes'
import type { FormResultPayload } from '../writes/payloads'

/** What a form can be about. */
export const subjects = ['asset', 'client', 'project', 'supplier', 'worker'] as const

/** All that people say in a form result. */
export type Said = Pick<FormResultPayload, 'result_data' | (typeof subjects)[number]>

/** To compare later ones with: the files themselves stay out of it. */
export const toKnown = ({ result_data, asset, client, project, supplier, worker }: Said): Said => ({
  result_data: withoutFiles(result_data),
  asset,
  client,
  project,
  supplier,
  worker,
})

const byQuestion = (said: Said): Record<string, object | null | undefined> => ({
  ...Object.fromEntries(said.result_data.map((answer) => [Object(answer).field_id, answer])),
  ...Object.fromEntries(subjects.map((name) => [name, said[name]])),
})

function toSaid(answers: ReturnType<typeof byQuestion>): Said {
  const { asset, client, project, supplier, worker, ...others } = answers as Omit<Said, 'result_data'>
  const result_data = Object.values(others as typeof answers).filter((answer) => !!answer)
  return { asset, client, project, supplier, worker, result_data }
}

const isEmpty = (part: unknown) => part == null || part === '' || (Array.isArray(part) && part.length === 0)

/** A question that nobody has answered may have an entry all the same. */
function essenceOf(answer: object | null | undefined): unknown {
  if (!answer || !('field_id' in answer)) return idOf(answer)
  const [said] = withoutFiles([answer])
  const parts = Object.entries(said!).filter(([name]) => name !== 'field_id' && !name.startsWith('$type:'))
  return parts.every(([, part]) => isEmpty(part)) ? 0 : said
}

/** However they are stored. */
function isSame(one: unknown, other: unknown): boolean {
  const [first, second] = [one, other].map((answer) => essenceOf(answer as object | null))
  return holds(first, second) && holds(second, first)
}

const toQuestions = ({ before, own, newest }: Edit<Said>) => ({
  before: byQuestion(before),
  own: byQuestion(own),
  newest: byQuestion(newest),
  isSame,
})

/** Whether others have written what is not in one's own answers. */
export function hasNews(edit: Edit<Said>): boolean {
  const questions = toQuestions(edit)
  const { fields, contested } = layOver(questions)
  return (
    contested.length > 0 ||
    Object.entries(fields).some(([question, answer]) => !isSame(answer, questions.own[question]))
  )
}

/** One's own answers over the newest ones. Where both have answered the same, the user decides. */
export const takeUpAnswers = async (
  edit: Edit<Said>,
  describe: (question: string) => string,
): Promise<Said> => toSaid(await takeUpNewest(toQuestions(edit), describe))

/** The same for answers that go out by themselves. What others have written stays as a version. */
export async function overNewest<Result extends Said>(
  result: Result,
  id: EntityId,
  known: Said | undefined,
): Promise<Result> {
  if (!known) return result
  const [newest] = await ask<Said>('FormResults', `result_data ${withIds(subjects)}`, { id: Number(id) })
  return newest
    ? { ...result, ...toSaid(layOver(toQuestions({ before: known, own: result, newest })).fields) }
    : result
}
