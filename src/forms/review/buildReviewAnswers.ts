import { DateTime } from 'luxon'
import {
  ConditionsService,
  FieldDefinitionsStore,
  entryTypes,
  translateFromFormResult,
  type EntryType,
  type FieldMetadata,
  type ResultDataEntry,
} from '#/forms-engine'
import { formatOrdinalDate } from '#/foundation/language/ordinalDay'
import { isAnswered, type ReviewAnswer, type ReviewGroup, type ReviewValue } from './ReviewAnswer'

interface Question extends FieldMetadata {
  has_url?: boolean
  url?: string
  url_label?: string
}

interface Review {
  answers: readonly ResultDataEntry[]
  questions: readonly FieldMetadata[]
  /** Keeps the unanswered ones in the list. */
  showMissingQuestions: boolean
  /** How many questions stand before these. */
  defaultQuestionCount?: number
}

type Read = (entry: ResultDataEntry, question: Question, showMissingQuestions: boolean) => ReviewValue

const words = (text: unknown): string => (text === undefined || text === null ? '' : String(text))
const text = (value: unknown): ReviewValue => ({ type: 'text', value: words(value) })

/** As the document has it, which is written in English. */
const moment = (format: (date: DateTime) => string) => (value: unknown) => {
  const date = DateTime.fromISO(words(value), { locale: 'en' })
  return date.isValid ? format(date) : words(value)
}
const timeText = (date: DateTime) => date.toFormat('hh:mm a').toLowerCase()
const formatDate = moment(formatOrdinalDate)
const formatTime = moment(timeText)
const formatDateTime = moment((date) => `${timeText(date)}, ${formatOrdinalDate(date)}`)

const list = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value])

/** What was chosen, and last what the user has added in their own words. */
const readChoices: Read = ({ value, other }, { choices = [] }) => {
  const chosen = list(value).filter((one) => one !== '' && one !== undefined && one !== null)
  const options = chosen.map((one) => ({
    title: words(one),
    color: choices.find((choice) => choice.value === one)?.color,
  }))
  const own = { title: words(other), color: choices.find(({ is_other }) => is_other)?.color }
  return { type: 'radio', value: other ? [...options, own] : options }
}

const readSpan =
  (format: (value: unknown) => string): Read =>
  ({ value1, value2 }) =>
    text([value1, value2].map(format).filter(Boolean).join(' – '))

const group = (repeats: readonly ReviewAnswer[][]): ReviewValue => ({
  type: 'group',
  value: repeats.some((answers) => answers.length > 0)
    ? repeats.map((answers): ReviewGroup => ({ answers }))
    : [],
})

const readText: Read = ({ value }) => text(value)

const readers: Record<EntryType, Read> = {
  text: readText,
  textarea: readText,
  number: readText,
  dropdown: readText,
  daterange: readText,
  date: ({ value }) => text(formatDate(value)),
  datetime: ({ value }) => text(formatDateTime(value)),
  time: ({ value }) => text(formatTime(value)),
  radio: ({ value, other }, question, showsMissing) =>
    readChoices({ value: other ? null : value, other } as ResultDataEntry, question, showsMissing),
  checkbox: readChoices,
  file: ({ filenames }) => ({ type: 'file', value: filenames ?? [] }),
  imagecapture: ({ attachments, filenames }) => ({
    type: 'image',
    value: (attachments ?? []).map((url, at) => ({
      name: filenames?.[at] ?? '',
      url,
    })),
  }),
  signature: ({ attachment }) => ({ type: 'signature', value: attachment ?? '' }),
  dropahead: ({ label }) => text(label),
  chipahead: ({ value }) =>
    text(
      list(value)
        .map((chosen) => words((chosen as { label?: string } | null)?.label))
        .filter(Boolean)
        .join(', '),
    ),
  numberspan: readSpan(words),
  datespan: readSpan(formatDate),
  datetimespan: readSpan(formatDateTime),
  timespan: readSpan(formatTime),
  shift: (entry) => ({ type: 'shift', value: entry.value1 || entry.value2 ? [entry] : [] }),
  fieldgroup: ({ results }, { fields = [] }, showMissingQuestions) =>
    group([buildReviewAnswers({ answers: results ?? [], questions: fields, showMissingQuestions })]),
  array: ({ results }, { field }, showMissingQuestions) =>
    group(
      (results ?? []).map((item) =>
        // What is repeated is a group, or a single field.
        buildReviewAnswers({
          answers: field?.fields ? (item.results ?? []) : [{ ...item, field_id: field!.id }],
          questions: field?.fields ?? [field!],
          showMissingQuestions,
        }),
      ),
    ),
}

/** From when to when, or from what to what. */
export const spanText = (entry: Partial<ResultDataEntry>): string => {
  const type = typeOf(entry as ResultDataEntry)
  const read = readers[type === 'shift' ? 'datetimespan' : (type as EntryType)] ?? readSpan(words)
  return words(read(entry as ResultDataEntry, { id: 0, type }, false).value)
}

const typeOf = (entry: ResultDataEntry) => entryTypes(entry)[0] ?? words((entry as { type?: string }).type)

function read(question: Question, entry: ResultDataEntry | undefined, showsMissing: boolean): ReviewValue {
  if (question.type === 'heading') return { type: 'heading', value: question.question ?? '' }
  if (!entry) return text('')
  const type = typeOf(entry)
  const reader = Object.hasOwn(readers, type) ? readers[type as EntryType] : readText
  return reader(entry, question, showsMissing)
}

const capitalised = (id: string) => id.charAt(0).toUpperCase() + id.slice(1)

function titleOf({ id, question, title, field }: Question): string {
  return field?.title || title || question || capitalised(words(id))
}

/** Every question that applies, with its answer in a form to be read. */
export function buildReviewAnswers({
  answers,
  questions,
  showMissingQuestions,
  defaultQuestionCount = 0,
}: Review): ReviewAnswer[] {
  const store = new FieldDefinitionsStore()
  const value = store.withDefaults(questions, translateFromFormResult({ result_data: answers }))
  const conditions = new ConditionsService({ metadata: questions, value })
  let number = defaultQuestionCount
  return store
    .getFields(questions)
    .filter(({ id }) => conditions.isVisible(id))
    .map(({ metadata: question }: { metadata: Question }): ReviewAnswer => {
      const { id, type, has_url, url, url_label } = question
      if (type !== 'heading') number += 1
      const entry = answers.find(({ field_id }) => field_id === id)
      return {
        question: {
          id: words(id),
          title: titleOf(question),
          number: String(number),
          weblink: has_url && url ? { url, label: url_label || url } : undefined,
        },
        ...read(question, entry, showMissingQuestions),
      }
    })
    .filter((answer) => showMissingQuestions || isAnswered(answer))
}
