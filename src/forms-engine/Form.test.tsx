import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { StrictMode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { FieldMetadata } from './FieldMetadata'
import { Form } from './Form'
import type { FormProps } from './FormProps'
import { TemplateField } from './TemplateField'
import { ValidationService } from './ValidationService'

const onChange = vi.fn<NonNullable<FormProps['onChange']>>()
const value = () => onChange.mock.lastCall![0]

beforeEach(() => {
  cleanup()
  onChange.mockReset()
  // Not in this test's browser.
  Element.prototype.scrollIntoView = vi.fn()
})

/** Resolves once the form has settled. */
async function open(metadata: FieldMetadata[], props: Partial<FormProps> = {}) {
  const form = (more: Partial<FormProps> = {}) => (
    <StrictMode>
      <Form {...{ metadata, onChange }} {...props} {...more} />
    </StrictMode>
  )
  const { rerender } = render(form())
  await waitFor(() => expect(onChange).toHaveBeenCalled())
  return (more: Partial<FormProps>) => rerender(form(more))
}

const text = (id: number | string, more: Partial<FieldMetadata> = {}): FieldMetadata => ({
  id,
  type: 'text',
  floatingLabelText: `Text ${id}`,
  ...more,
})
const type = (label: string | HTMLElement, typed: string) =>
  fireEvent.change(typeof label === 'string' ? screen.getByLabelText(label) : label, {
    target: { value: typed },
  })
const tap = (name: string, at = 0) => fireEvent.click(screen.getAllByRole('button', { name })[at]!)

test('tells its value once when all fields have settled, and then each change with its place', async () => {
  const group: FieldMetadata = { id: 7, type: 'fieldgroup', fields: [text('inner')] }
  await open([text(5), { id: 3, type: 'array', field: group }, { id: 4, type: 'shift' }], {
    value: { 4: { value1: '2027-03-01T07:00', value2: '2027-03-01T08:00' } },
  })
  const shift = { value1: '2027-03-01T07:00', value2: '2027-03-01T08:00', break_time: 0, total_time: 60 }
  expect(onChange.mock.calls).toEqual([[{ 5: '', 3: [], 4: shift }, undefined]])

  type('Text inner', 'wet')
  expect(onChange.mock.lastCall).toEqual([
    { 5: '', 3: [{ inner: 'wet' }], 4: shift },
    { id: 'inner', value: 'wet', path: ['3', '0', 'inner'] },
  ])
  expect(onChange).toHaveBeenCalledTimes(2)
})

test('typing before the form has settled counts as a change', async () => {
  render(<Form metadata={[text(5)]} onChange={onChange} />)
  fireEvent.input(screen.getByLabelText('Text 5'), { target: { value: 'x' } })
  expect(onChange.mock.calls.map(([reported]) => reported)).toEqual([{ 5: '' }, { 5: 'x' }])
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(onChange).toHaveBeenCalledTimes(2)
})

test('follows its host’s value without telling of it, and starts over when it is cleared', async () => {
  const rerender = await open([text(5)], { value: { 5: 'first' }, clear: 0 })
  rerender({ value: { 5: 'second' } })
  expect(screen.getByLabelText<HTMLInputElement>('Text 5').value).toBe('second')
  expect(onChange).toHaveBeenCalledTimes(1)
  rerender({ value: { 5: 'second' }, clear: 1 })
  await waitFor(() => expect(onChange).toHaveBeenCalledTimes(2))
  expect(value()).toEqual({ 5: '' })
})

test('the items of a repeating field keep their answers, messages and uploads when an earlier one goes', async () => {
  const item: FieldMetadata = {
    id: 0,
    type: 'fieldgroup',
    fields: [text('name', { is_required: true }), text('trade'), { id: 'photos', type: 'imagecapture' }],
  }
  let arrive!: (stored: { data: string; path: string }) => void
  const metadata: FieldMetadata[] = [
    { id: 1, type: 'array', field: item, prefillValue: { name: 'Jo', trade: 'Paver' } },
  ]
  const validationService = new ValidationService()
  await open(metadata, {
    validationService,
    onAddPhoto: async () => [{ filename: 'wall.png', data: 'data:,' }],
    onUpload: () => new Promise((resolve) => (arrive = resolve)),
  })
  expect(value()).toEqual({ 1: [{ name: 'Jo', trade: 'Paver' }] })
  tap('Add New', 1)
  tap('Add New', 1)
  const names = screen.getAllByLabelText('Text name *')
  type(names[1]!, 'Ann')
  type(names[2]!, '')
  expect(validationService.validate(metadata, value())).toBe(false)
  tap('Take a photo', 2)
  await screen.findByLabelText('Uploading')

  tap('delete')
  const last = screen.getByRole('region', { name: 'Answer 2' })
  within(last).getByText('Required.')
  arrive({ data: 'https://files/wall.png', path: 'wall' })
  await within(last).findByText('wall.png')
  expect(value()).toEqual({
    1: [
      { name: 'Ann', trade: 'Paver' },
      {
        name: '',
        trade: 'Paver',
        photos: [{ filename: 'wall.png', data: 'https://files/wall.png', path: 'wall' }],
      },
    ],
  })
  tap('delete')
  expect(screen.queryByRole('button', { name: 'delete' })).toBeNull()
})

test('a number can be typed on behind its zeros', async () => {
  await open([{ id: 1, type: 'number', floatingLabelText: 'Number' }])
  const input = screen.getByLabelText<HTMLInputElement>('Number')
  for (const typed of ['0', '0.0', '0.05']) {
    type(input, typed)
    expect(input.value).toBe(typed)
  }
  expect(value()).toEqual({ 1: 0.05 })
})

test('an item that nobody has touched holds up no form, whatever its fields have written', async () => {
  const validationService = new ValidationService()
  const item: FieldMetadata = {
    id: 0,
    type: 'fieldgroup',
    fields: [
      text('name', { is_required: true }),
      { id: 'hours', type: 'shift' },
      { id: 'days', type: 'daterange', start_date: '2027-03-01', end_date: '2027-03-02' },
      { id: 'tickets', type: 'array', field: text(0) },
    ],
  }
  const metadata: FieldMetadata[] = [{ id: 1, type: 'array', field: item }]
  await open(metadata, { validationService })
  expect(validationService.validate(metadata, value())).toBe(true)
  type('Text 0', 'HR-201')
  expect(validationService.validate(metadata, value())).toBe(false)
})

test('fields that the app does not know, or that make no sense, leave the rest of the form at work', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue()
  const unknown: FieldMetadata = { id: 8, type: 'hologram', is_required: true }
  const metadata = [
    unknown,
    text(1),
    { id: 2, type: 'array', field: unknown },
    { id: 3, type: 'fieldgroup', fields: [unknown, text('inner')] },
    { id: 4, type: 'radio', choices: null },
    { id: 5, type: 'fieldgroup', fields: null },
    { id: 6, type: 'numberspan', parent_type: 'span', calculation_format: { rounding: 'up' } },
  ] as FieldMetadata[]
  const validationService = new ValidationService()
  await open(metadata, { validationService, value: { 8: 'kept', 6: { value1: 1, value2: 2 } } })
  type('Text 1', 'x')
  type('Text inner', 'y')
  expect(value()).toMatchObject({ 1: 'x', 3: { inner: 'y' }, 6: { value1: 1, value2: 2 }, 8: 'kept' })
  expect(validationService.validate(metadata, value())).toBe(true)
  expect(errors).toHaveBeenCalled()
  errors.mockRestore()
})

test('an item holds 0, and nothing once it is emptied', async () => {
  const numbers: FieldMetadata = { id: 0, type: 'number', floatingLabelText: 'Number' }
  await open([
    { id: 1, type: 'array', field: numbers, max_count: 2 },
    { id: 2, type: 'array', field: text(0) },
  ])
  type('Number', '0')
  type('Text 0', 'x')
  expect(value()).toEqual({ 1: [0], 2: ['x'] })
  type('Text 0', '')
  expect(value()).toEqual({ 1: [0], 2: [null] })
})

test('questions are numbered as they show, headings and hidden ones left out', async () => {
  const condition = { question: 1, has_value: 'any', should_display: true }
  await open([
    text(1, { question: 'One' }),
    { id: 2, type: 'heading', question: 'Heading' },
    text(3, { question: 'Hidden', is_conditional: true, condition }),
    text(4, { question: 'Last' }),
  ])
  const questions = () => screen.getAllByRole('group').map((group) => group.firstChild!.textContent)
  expect(questions()).toEqual(['1.\u00a0One', '2.\u00a0Last'])
  type('Text 1', 'x')
  await waitFor(() => expect(questions()).toEqual(['1.\u00a0One', '2.\u00a0Hidden', '3.\u00a0Last']))
})

test('a layout places a field by its id, and all others once', async () => {
  await open([text(1), text(2), text(3)], {
    children: (
      <>
        <TemplateField fieldId={2} />
        <hr />
        <TemplateField />
      </>
    ),
  })
  const order = [...document.querySelectorAll('label, hr')].map((element) => element.textContent || '-')
  expect(order).toEqual(['Text 2', '-', 'Text 1', 'Text 3'])
})

test('what all items choose from is asked for once', async () => {
  const get = vi.fn(async () => [{ label: 'Paving', value: 2 }])
  const role: FieldMetadata = { id: 0, type: 'task', parent_type: 'dropahead' }
  await open([{ id: 1, type: 'array', min_count: 5, field: role }], {
    dataManager: { get, hasData: () => true },
  })
  expect(await screen.findAllByLabelText('Task')).toHaveLength(5)
  expect(get).toHaveBeenCalledTimes(1)
})
