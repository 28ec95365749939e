/*
 * Supplies the demo forms, a docket template and the questions of a site diary. The `number`
 * helper turns each list of fields into numbered questions, which go either into the given `Work`
 * or, for the diary, into a JSON string made once when the module loads. The order maker stores
 * that string with its first order and finds three of the forms by their exact titles, so the
 * forms must exist before the orders and a title can't change on one side alone.
 */
import type { Work } from '../Work'

/**
 * Questions without an "N/A" take slice(0, 2), so Yes and No must stay the first two.
 */
const yesNo = [{ value: 'Yes' }, { value: 'No' }, { value: 'N/A' }]

/**
 * Ids count from 1 by position, so inserting a field renumbers those after it. The field is spread
 * last, so an id of its own would win.
 */
const number = (fields: Record<string, unknown>[]) => fields.map((field, i) => ({ id: i + 1, ...field }))

/**
 * The fields of one row in the docket's worker list. They are numbered apart from the docket's own
 * questions, so ids 1 to 4 occur at both levels.
 */
const workerRow = {
  id: 1,
  type: 'fieldgroup',
  fields: number([
    { type: 'worker', parent_type: 'dropahead', question: 'Worker', is_required: true },
    { type: 'task', parent_type: 'dropahead', question: 'Task' },
    { type: 'asset', parent_type: 'dropahead', question: 'Asset' },
    { type: 'datetimespan', parent_type: 'span', question: 'Time', is_required: true },
  ]),
}

/** What each site diary of the first order asks */
export const diaryQuestions = JSON.stringify({
  fields: number([
    {
      type: 'radio',
      question: 'Were there any safety incidents today?',
      is_required: true,
      choices: yesNo.slice(0, 2),
    },
    {
      type: 'textarea',
      question: 'Describe the incident',
      multiLine: true,
      is_conditional: true,
      condition: { question: 1, has_value: 'specific', value: 'Yes', should_display: true },
    },
    { type: 'text', question: 'Visitors on site' },
  ]),
})

export function makeForms(work: Work) {
  // `more` is spread last and so overrides the defaults: a form is for one person, not needed for
  // timesheets and asks for nothing extra unless its call says otherwise.
  const form = (title: string, description: string, fields: Record<string, unknown>[], more = {}) =>
    work.forms.add({
      title,
      description,
      fields: number(fields),
      collaborative: false,
      requiredForTimesheets: false,
      asksFor: [],
      ...more,
    })
  form(
    'Daily prestart',
    'Fill in before work begins',
    [
      {
        type: 'radio',
        question: 'Are you fit for work today?',
        is_required: true,
        choices: yesNo.slice(0, 2),
      },
      {
        type: 'checkbox',
        question: 'Protective equipment',
        choices: [{ value: 'Helmet' }, { value: 'Boots' }, { value: 'High-vis' }, { value: 'Gloves' }],
      },
      { type: 'textarea', question: 'Hazards that you see', multiLine: true },
      { type: 'signature', question: 'Signature', is_required: true },
    ],
    { requiredForTimesheets: true },
  )
  form(
    'Toolbox talk',
    'Everyone on the order signs the same record',
    [
      { type: 'text', question: 'Topic', is_required: true },
      { type: 'datetime', question: 'Held at' },
      { type: 'array', question: 'Attendees', field: { id: 1, type: 'text', question: 'Name' } },
    ],
    { collaborative: true },
  )
  form(
    'Plant inspection',
    'Before an asset is started',
    [
      { type: 'radio', question: 'Oil and coolant', choices: yesNo, is_required: true },
      { type: 'radio', question: 'Lights and alarms', choices: yesNo, is_required: true },
      { type: 'date', question: 'Inspected on', is_required: true },
      { type: 'number', question: 'Meter reading' },
      { type: 'imagecapture', question: 'Photos' },
    ],
    { asksFor: ['client', 'project', 'worker', 'geolocation'] },
  )
  // No fourth argument, so all the defaults of `form` hold.
  form('Incident report', 'Within an hour of the incident', [
    { type: 'datetime', question: 'When did it happen?', is_required: true },
    { type: 'textarea', question: 'What happened?', multiLine: true, is_required: true },
    { type: 'dropdown', question: 'Severity', choices: ['Minor', 'Serious', 'Critical'].map(choice) },
    { type: 'file', question: 'Attachments' },
  ])
  form('Site photos', 'Progress at the end of the day', [
    { type: 'text', question: 'Location', is_required: true },
    { type: 'imagecapture', question: 'Photos', is_required: true },
  ])

  // Added without `form`, because a docket template goes into another collection and takes none of
  // the form flags.
  work.docketTemplates.add({
    title: 'Plant hire docket',
    description: 'Hours of a machine for a client',
    fields: number([
      // Docket screens expect the workers first.
      { type: 'array', question: '{{Workers}}', is_required: true, field: workerRow },
      { type: 'text', question: 'Machine', is_required: true },
      { type: 'number', question: 'Hours', is_required: true },
      { type: 'textarea', question: 'Work done', multiLine: true },
    ]),
  })
}

/**
 * Defined below its use, which works because `makeForms` runs only after the whole module has
 * loaded.
 */
const choice = (value: string) => ({ value, label: value })
