import { expect, test } from 'vitest'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { buildReviewAnswers } from './buildReviewAnswers'

const only = (question: Partial<FieldMetadata>, entry: Partial<ResultDataEntry>) => {
  const [answer] = buildReviewAnswers({
    questions: [{ id: 1, type: 'text', ...question }],
    answers: [{ field_id: 1, ...entry }],
    showMissingQuestions: true,
  })
  return { type: answer!.type, value: answer!.value }
}
const choices = [
  { value: 'Dry', color: '#0f0' },
  { value: 'Wet' },
  { value: 'Other', color: '#00f', is_other: true },
]
const item = (value: string): ResultDataEntry => ({
  field_id: 0,
  '$type:fieldgroup': 1,
  results: value ? [{ field_id: 'name', '$type:text': 1, value }] : [],
})

test.each<[string, Partial<FieldMetadata>, Partial<ResultDataEntry>, unknown]>([
  ['a day', { type: 'date' }, { '$type:date': 1, value: '2024-05-22' }, '22nd May, 2024'],
  [
    'a moment',
    { type: 'datetime' },
    { '$type:datetime': 1, value: '2024-05-11T13:05' },
    '01:05 pm, 11th May, 2024',
  ],
  ['a time', { type: 'time' }, { '$type:time': 1, value: '00:30' }, '12:30 am'],
  ['nought', { type: 'number' }, { '$type:number': 1, value: 0 }, '0'],
  [
    'a record',
    { type: 'asset', parent_type: 'dropahead' },
    { '$type:dropahead': 1, value: '4', label: 'Digger' },
    'Digger',
  ],
  [
    'several records',
    { type: 'tag', parent_type: 'chipahead' },
    { '$type:chipahead': 1, value: [{ label: 'A' }, { label: 'B' }] },
    'A, B',
  ],
  [
    'a span',
    { type: 'numberspan', parent_type: 'span' },
    { '$type:numberspan': 1, value1: 0, value2: 12 },
    '0 – 12',
  ],
  [
    'choices, and words of one’s own',
    { type: 'checkbox', choices },
    { '$type:checkbox': 1, value: ['Wet', 'Dry'], other: 'Fog' },
    [{ title: 'Wet' }, { title: 'Dry', color: '#0f0' }, { title: 'Fog', color: '#00f' }],
  ],
  [
    'words in place of a choice',
    { type: 'radio', choices },
    { '$type:radio': 1, value: '', other: 'Fog' },
    [{ title: 'Fog', color: '#00f' }],
  ],
  [
    'an older record, which names its type',
    { type: 'file' },
    { type: 'file', filenames: ['a.pdf'] } as never,
    ['a.pdf'],
  ],
  ['files that the server has none of', { type: 'file' }, { '$type:file': 1, filenames: null } as never, []],
])('%s can be read', (_, question, entry, value) => {
  expect(only(question, entry).value).toEqual(value)
})

const questions: FieldMetadata[] = [
  { id: 1, type: 'heading', question: 'Crew' },
  { id: 2, type: 'radio', question: 'Hurt?', choices: [{ value: 'Yes' }, { value: 'No' }] },
  {
    id: 3,
    type: 'text',
    question: 'Who?',
    is_conditional: true,
    condition: { question: 2, has_value: 'specific', value: 'Yes', should_display: true },
  },
  { id: 'area', type: 'text' },
  {
    id: 5,
    type: 'array',
    field: { id: 0, type: 'fieldgroup', title: '{{Workers}}', fields: [{ id: 'name', type: 'text' }] },
  },
]
const shown = (given: { showMissingQuestions: boolean; repeats: ResultDataEntry[] }) =>
  buildReviewAnswers({
    questions,
    answers: [
      { field_id: 2, '$type:radio': 1, value: 'No' },
      { field_id: 5, '$type:array': 1, results: given.repeats },
    ],
    showMissingQuestions: given.showMissingQuestions,
    defaultQuestionCount: 2,
  }).map(({ question, type }) => `${type === 'heading' ? '' : question.number} ${question.title}`)

test('what does not apply has no number, and what is unanswered keeps its own', () => {
  const repeats = [item(''), item('Jo')]
  expect(shown({ showMissingQuestions: false, repeats })).toEqual([' Crew', '3 Hurt?', '5 {{Workers}}'])
  expect(shown({ showMissingQuestions: true, repeats })).toEqual([
    ' Crew',
    '3 Hurt?',
    '4 Area',
    '5 {{Workers}}',
  ])
  expect(shown({ showMissingQuestions: false, repeats: [item('')] })).toEqual([' Crew', '3 Hurt?'])
})
