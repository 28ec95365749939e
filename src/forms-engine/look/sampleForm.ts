import type { FieldMetadata, FormMetadata } from '..'

const weather = ['Dry', 'Wet', 'Windy'].map((value) => ({ value }))

const person: FieldMetadata = {
  id: 0,
  type: 'fieldgroup',
  fields: [
    { id: 'name', type: 'text', question: 'Name', is_required: true },
    { id: 'role', type: 'task', parent_type: 'dropahead', question: 'Role' },
    { id: 'hours', type: 'number', question: 'Hours' },
    {
      id: 'tickets',
      type: 'array',
      question: 'Tickets',
      field: { id: 0, type: 'text', floatingLabelText: 'Number' },
    },
  ],
}

const fields: FieldMetadata[] = [
  { id: 1, type: 'heading', question: 'The day' },
  { id: 2, type: 'date', question: 'Date', is_required: true },
  { id: 3, type: 'time', question: 'Start of work' },
  { id: 4, type: 'datetime', question: 'Inspected at' },
  { id: 5, type: 'text', question: 'Area', placeholder: 'Gate, level or grid line' },
  { id: 6, type: 'textarea', question: 'What was done?' },
  { id: 7, type: 'number', question: 'Loads' },
  {
    id: 8,
    type: 'dropdown',
    question: 'Shift',
    show_empty_option: true,
    choices: [
      { value: 'day', label: 'Day shift' },
      { value: 'night', label: 'Night shift' },
    ],
  },
  {
    id: 9,
    type: 'radio',
    question: 'Was anybody hurt?',
    is_required: true,
    choices: [
      { value: 'No', color: '#7AC74F' },
      { value: 'Yes', color: '#FF5733' },
      { value: 'Something else', is_other: true },
    ],
  },
  {
    id: 10,
    type: 'text',
    question: 'Who, and how?',
    is_required: true,
    is_conditional: true,
    condition: { question: 9, has_value: 'specific', value: 'Yes', should_display: true },
  },
  {
    id: 11,
    type: 'checkbox',
    question: 'Weather',
    choices: [...weather, { value: 'Other', is_other: true }],
  },
  { id: 12, type: 'tag', parent_type: 'chipahead', question: 'Tags', allowFreeText: true },
  {
    id: 13,
    type: 'fieldgroup',
    title: 'The crew',
    fields: [
      { id: 'lead', type: 'user', parent_type: 'dropahead', question: 'Lead' },
      { id: 'people', type: 'array', question: 'People', button_text: 'Add a person', field: person },
    ],
  },
  {
    id: 14,
    type: 'numberspan',
    parent_type: 'span',
    question: 'Chainage',
    calculation_format: { rounding: 'round', decimal_places: 1, units: 'm' },
  },
  {
    id: 15,
    type: 'datespan',
    parent_type: 'span',
    question: 'Road closed',
    calculation_format: { rounding: 'floor', units: 'days' },
  },
  { id: 16, type: 'datetimespan', parent_type: 'span', question: 'Pour' },
  { id: 17, type: 'shift', question: 'Hours worked' },
  { id: 18, type: 'daterange', question: 'Days on site', start_date: '2027-03-01', end_date: '2027-03-12' },
  { id: 19, type: 'imagecapture', question: 'Pictures' },
  { id: 20, type: 'file', question: 'Files' },
  { id: 21, type: 'signature', question: 'Signature' },
]

/** Every kind of question, with the records that a template may ask for. */
export const sampleForm: FormMetadata = {
  id: 77,
  title: 'Daily {{site diary}}',
  require_project: true,
  display_meta: { fields },
}
