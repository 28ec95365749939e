import { Refusal } from '../../http'
import { makePdf } from '../../storage/pdf'
import type { Asked } from '../asked'

export type Answers = Record<string, unknown>[]

const listIn = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** The answers of a form or docket. Their files must lie in the storage: nobody can fetch them from a phone later. */
export function storedAnswers(asked: Asked, sent: unknown): Answers {
  if (!Array.isArray(sent)) throw new Refusal(400, 'A form result needs its answers')
  for (const answer of sent as Answers) {
    if (typeof answer !== 'object' || answer === null) throw new Refusal(400, 'An answer is a record')
    const { filepaths, attachments, filenames, results } = answer
    const paths = listIn(filepaths)
    for (const path of paths) asked.storedFile(path)
    const count = Math.max(listIn(attachments).length, listIn(filenames).length)
    if (paths.filter(Boolean).length < count) throw new Refusal(400, 'A file of the answers was not uploaded')
    if (results) storedAnswers(asked, results)
  }
  return sent as Answers
}

const textOf = ({ value, label, other, results, filenames }: Record<string, unknown>): string =>
  [label ?? value, other, ...listIn(filenames), ...(listIn(results) as Answers).map(textOf)]
    .flat()
    .filter(Boolean)
    .join(', ')

/** The address of a document with these answers, a page for each. */
export function documentOf(asked: Asked, folder: string, title: string, answers: Answers): string {
  const path = `${asked.caller.tenantId}/${folder}/${title}.pdf`
  const plain = (text: string) => text.replace(/[^ -~]|[()\\]/g, '')
  const pages = [title, ...answers.map(textOf).filter(Boolean)].map(plain)
  asked.platform.storage.put(path, { type: 'application/pdf', bytes: makePdf(pages) })
  return asked.file(path)!
}
