/*
 * Checks how stored answers are put into words and when a required question counts as unanswered.
 * The first two tests go through `answerText`, by itself or by way of the question list. The last
 * one sets up questions that depend on each other, since a hidden question must not count as
 * missing.
 */
import { expect, it } from 'vitest'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { answerText, getQuestionAnswers, hasAnyAnswer, hasUnansweredRequiredFields } from './answers'

it('tells answers in words', () => {
  // The ids are the places in the list, so they start at 0 while the printed numbers start at Q1.
  const questions = ['Weather', 'Hours', 'Notes'].map((question, id) => ({ id, question }))
  // Out of order and without an entry for the notes: the result must follow the questions. The 0
  // is an answer and must not be dropped as empty.
  const answers: ResultDataEntry[] = [
    { field_id: 1, value: 0 },
    { field_id: 0, value: ['Rain', 'Wind'], other: 'Dust' },
  ]
  expect(getQuestionAnswers(questions, answers)).toEqual([
    { question: 'Q1.  Weather', answer: 'Rain, Wind, Dust' },
    { question: 'Q2.  Hours', answer: '0' },
    { question: 'Q3.  Notes', answer: '' },
  ])
  // An entry alone is not an answer; its text has to be non-empty.
  expect([hasAnyAnswer([{ value: '' }]), hasAnyAnswer(answers)]).toEqual([false, true])
})

it.each<[string, Partial<ResultDataEntry>]>([
  ['Noah Webb', { '$type:dropahead': 1, value: '13', label: 'Noah Webb' }],
  [
    'Noah Webb, Mia Torres',
    {
      '$type:chipahead': 1,
      value: [
        { value: 13, label: 'Noah Webb' },
        { value: 11, label: 'Mia Torres' },
      ],
    },
  ],
  ['07:00 am – 03:30 pm', { '$type:timespan': 1, value1: '2027-01-04T07:00', value2: '2027-01-04T15:30' }],
  [
    'gate.jpg',
    { '$type:imagecapture': 1, attachments: ['data:,'], filenames: ['gate.jpg'], filepaths: [''] },
  ],
  ['Signature', { '$type:signature': 1, attachment: 'data:,' }],
  [
    'Jo, Al',
    {
      '$type:array': 1,
      results: [
        { field_id: 0, value: 'Jo' },
        { field_id: 1, value: 'Al' },
      ],
    },
  ],
])('reads "%s"', (text, answer) => {
  expect(answerText(answer)).toBe(text)
})

const incident: FieldMetadata = {
  id: 1,
  type: 'radio',
  question: 'Any incidents?',
  is_required: true,
  choices: [{ value: 'Yes' }, { value: 'No' }],
}
/**
 * Required, but shown just when question 1 is answered with 'Yes'.
 */
const description: FieldMetadata = {
  id: 2,
  type: 'textarea',
  question: 'Describe it',
  is_required: true,
  is_conditional: true,
  condition: { question: 1, has_value: 'specific', value: 'Yes', should_display: true },
}
const photos: FieldMetadata = { id: 3, type: 'imagecapture', question: 'Photos', is_required: true }
const incidentIs = (value: string): ResultDataEntry => ({ field_id: 1, '$type:radio': 1, value })

// The last item of a row says whether something is missing. With 'No' the description is hidden
// and nothing is; with 'Yes' it shows, has no answer, and so counts.
it.each<[string, FieldMetadata[], ResultDataEntry[] | null, boolean]>([
  ['no question is required', [{ ...incident, is_required: false }], null, false],
  ['nothing was answered', [incident], null, true],
  ['only another question was answered', [incident, photos], [incidentIs('No')], true],
  ['a question does not show', [incident, description], [incidentIs('No')], false],
  ['a question shows by an answer', [incident, description], [incidentIs('Yes')], true],
  [
    'a photo is the answer',
    [photos],
    [
      {
        field_id: 3,
        '$type:imagecapture': 1,
        attachments: ['data:,'],
        filenames: ['1.jpg'],
        filepaths: ['1'],
      },
    ],
    false,
  ],
])('says whether something is missing when %s', (_, fields, answers, isMissing) => {
  expect(hasUnansweredRequiredFields({ fields }, answers)).toBe(isMissing)
})
