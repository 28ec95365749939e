import { hasFiles, type AnswerWithFiles } from '#/offline/attachmentFolders'
import type { Edit } from '#/state/edits'

/** One answer of a form result, as the forms engine writes it. */
type Answer = Record<string, unknown>
type MaybeAnswer = Answer | undefined

/** `isContested`: both have answered it, to something else. */
interface Joined<Value = MaybeAnswer> {
  value: Value
  isContested?: boolean
}

interface Group extends Answer {
  results: Answer[]
}
const isGroup = (answer: MaybeAnswer): answer is Group =>
  !!answer && '$type:fieldgroup' in answer && Array.isArray(answer.results)

const listOf = <Item>(value: unknown): Item[] => (Array.isArray(value) ? value : [])
const rowsOf = (answer: object | undefined) => listOf<Answer>((answer as MaybeAnswer)?.results)

/** A file is known by its place in the storage; its name may be that of another one. */
interface AnswerFile {
  attachment?: string
  filename?: string
  filepath?: string | null
}
const withoutSignature = (address = '') => (address.startsWith('http') ? address.split('?')[0]! : address)
const keyOf = ({ attachment, filename, filepath }: AnswerFile) =>
  filepath || withoutSignature(attachment) || filename || ''

const filesOf = ({ attachments = [], filenames = [], filepaths = [] }: AnswerWithFiles = {}): AnswerFile[] =>
  Array.from({ length: Math.max(attachments.length, filenames.length, filepaths.length) }, (_, place) => ({
    attachment: attachments[place],
    filename: filenames[place],
    filepath: filepaths[place],
  }))

const isMark = (name: string) => name === 'field_id' || name.startsWith('$type:')

/** What an answer says, however it is stored; empty when it says nothing. */
export function essenceOf(value: unknown): string {
  if (value === null || value === undefined || value === '') return ''
  if (typeof value === 'string') return JSON.stringify(withoutSignature(value))
  if (typeof value !== 'object') return JSON.stringify(value)
  if (Array.isArray(value)) return textOf('[', value.map(essenceOf))
  if (hasFiles(value)) return textOf('[', filesOf(value).map(keyOf))
  const answer = value as Answer
  const parts = isGroup(answer)
    ? answer.results.map((part) => [String(part.field_id), part] as const)
    : Object.entries(answer).filter(([name]) => !isMark(name))
  return textOf(
    '{',
    parts.flatMap(([name, part]) => (essenceOf(part) ? `${name}:${essenceOf(part)}` : [])).sort(),
  )
}
const textOf = (kind: string, parts: string[]) => {
  const said = parts.filter(Boolean)
  return said.length > 0 ? `${kind}${said.join('\n')}` : ''
}

export const isSameAnswer = (one: unknown, other: unknown): boolean => essenceOf(one) === essenceOf(other)

/**
 * One answer as it was, as its user has left it, and as others have made it. The rows of a repeating question, the files of
 * one question and the parts of a group join one by one.
 */
export function joinAnswer(edit: Edit<MaybeAnswer>, areTheirs = false): Joined {
  const { before, own, newest } = edit
  if (isSameAnswer(own, before)) return { value: newest }
  if (isSameAnswer(newest, before) || isSameAnswer(own, newest)) return { value: own }
  const kind = own ?? newest!
  if (hasFiles(kind)) return { value: joinFiles(edit as Edit<AnswerWithFiles | undefined>) }
  if ('$type:array' in kind) {
    const { value: rows, isContested } = joinRows(
      { before: rowsOf(before), own: rowsOf(own), newest: rowsOf(newest) },
      areTheirs,
    )
    return { value: { ...kind, results: rows.map((row, field_id) => ({ ...row, field_id })) }, isContested }
  }
  if (isGroup(kind)) return joinGroup(edit, kind, areTheirs)
  return { value: areTheirs ? newest : own, isContested: true }
}

function joinFiles({ before, own, newest }: Edit<AnswerWithFiles | undefined>): AnswerWithFiles {
  const [known, mine, theirs] = [before, own, newest].map((answer) => filesOf(answer)) as [
    AnswerFile[],
    AnswerFile[],
    AnswerFile[],
  ]
  const isIn = (files: AnswerFile[], file: AnswerFile) => files.some((one) => keyOf(one) === keyOf(file))
  const files = [
    ...theirs.filter((file) => isIn(mine, file) || !isIn(known, file)),
    ...mine.filter((file) => !isIn(theirs, file) && !isIn(known, file)),
  ]
  return {
    ...(own ?? newest),
    attachments: files.map(({ attachment = '' }) => attachment),
    filenames: files.map(({ filename = '' }) => filename),
    filepaths: files.map(({ filepath = '' }) => filepath),
  }
}

/** Answers by their questions, each joined with its own former ones. In the order of the user's form. */
export function joinByQuestion(
  { before, own, newest }: Edit<readonly Answer[]>,
  areTheirs = false,
): { answers: Answer[]; contested: string[] } {
  const byQuestion = (answers: readonly Answer[]) =>
    new Map(answers.map((answer) => [String(answer.field_id), answer]))
  const [known, mine, theirs] = [byQuestion(before), byQuestion(own), byQuestion(newest)]
  const contested: string[] = []
  const answers = [...new Set([...mine.keys(), ...theirs.keys()])].flatMap((question) => {
    const edit = { before: known.get(question), own: mine.get(question), newest: theirs.get(question) }
    const { value, isContested } = joinAnswer(edit, areTheirs)
    if (isContested) contested.push(question)
    // An entry without an answer is one all the same.
    const kept = value ?? (essenceOf(edit.own) ? undefined : edit.own)
    return kept ? [kept] : []
  })
  return { answers, contested }
}

function joinGroup({ before, own, newest }: Edit<MaybeAnswer>, kind: Group, areTheirs: boolean): Joined {
  const edit = { before: rowsOf(before), own: rowsOf(own), newest: rowsOf(newest) }
  const { answers, contested } = joinByQuestion(edit, areTheirs)
  return { value: { ...kind, results: answers }, isContested: contested.length > 0 }
}

/** What somebody has made of the rows that there were. */
interface RowChanges {
  /** Of each former row; nothing where it was removed. */
  became: MaybeAnswer[]
  /** The new ones that stand before each former row, and at the end. */
  added: Answer[][]
}

/** A row has no name: it is the one that says the same, and else the one that stands between the same neighbours. */
function followRows(before: readonly Answer[], rows: readonly Answer[]): RowChanges {
  const became: MaybeAnswer[] = before.map(() => undefined)
  const added: Answer[][] = Array.from({ length: before.length + 1 }, () => [])
  let [from, at] = [0, 0]
  for (const [row, place] of [...findSame(before, rows), [before.length, rows.length] as const]) {
    while (from < row && at < place) became[from++] = rows[at++]
    added[row]!.push(...rows.slice(at, place))
    if (row < before.length) became[row] = rows[place]
    ;[from, at] = [row + 1, place + 1]
  }
  return { became, added }
}

/** The places of the most rows that say the same in both lists and in the same order. */
function findSame(before: readonly Answer[], rows: readonly Answer[]): (readonly [number, number])[] {
  const [former, latest] = [before.map(essenceOf), rows.map(essenceOf)]
  const count = Array.from({ length: former.length + 1 }, () => Array<number>(latest.length + 1).fill(0))
  for (let i = former.length - 1; i >= 0; i--)
    for (let k = latest.length - 1; k >= 0; k--)
      count[i]![k] =
        former[i] === latest[k] ? count[i + 1]![k + 1]! + 1 : Math.max(count[i + 1]![k]!, count[i]![k + 1]!)
  const found: (readonly [number, number])[] = []
  for (let i = 0, k = 0; i < former.length && k < latest.length;)
    if (former[i] === latest[k]) found.push([i++, k++])
    else if (count[i + 1]![k]! >= count[i]![k + 1]!) i++
    else k++
  return found
}

function joinRows(edit: Edit<Answer[]>, areTheirs: boolean): Joined<Answer[]> {
  // An empty row is one that somebody is about to fill in.
  const [before, own, newest] = [edit.before, edit.own, edit.newest].map((rows) =>
    rows.filter(essenceOf),
  ) as [Answer[], Answer[], Answer[]]
  const [mine, theirs] = [followRows(before, own), followRows(before, newest)]
  // Both may have added the same one, or an earlier try has brought it there.
  const addedByOthers = theirs.added.flat().map(essenceOf)
  const isThere = (row: Answer) => {
    const place = addedByOthers.indexOf(essenceOf(row))
    if (place >= 0) addedByOthers.splice(place, 1)
    return place >= 0
  }
  let isContested = false
  const join = (row: Answer, ownRow: MaybeAnswer, newestRow: MaybeAnswer): Answer[] => {
    const isChangedByBoth = [ownRow, newestRow].every((changed) => changed && !isSameAnswer(changed, row))
    // Work counts more than its removal, and of two rows none is lost.
    if (isChangedByBoth && !isGroup(row))
      return isSameAnswer(ownRow, newestRow) || isThere(ownRow!) ? [newestRow!] : [newestRow!, ownRow!]
    if (!ownRow || !newestRow) {
      const left = ownRow ?? newestRow
      return left && !isSameAnswer(left, row) ? [left] : []
    }
    const joined = joinAnswer({ before: row, own: ownRow, newest: newestRow }, areTheirs)
    isContested ||= !!joined.isContested
    return [joined.value!]
  }
  const value = [...before, undefined].flatMap((row, place) => [
    ...theirs.added[place]!,
    ...mine.added[place]!.filter((added) => !isThere(added)),
    ...(row ? join(row, mine.became[place], theirs.became[place]) : []),
  ])
  return { value, isContested }
}
