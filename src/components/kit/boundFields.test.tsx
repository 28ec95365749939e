/*
 * Checks what typing into the form fields puts into Formik's values, and what the fields then
 * show. Each test opens a form around one field, types by its label and waits, because the form's
 * state may change only after the event.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { Formik, type FormikProps } from 'formik'
import type { ChangeEvent, ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { CountedTextArea } from './CountedTextArea'
import { LabelledDateField } from './LabelledDateField'
import { LabelledNumberField } from './LabelledNumberField'

interface KitInput {
  'aria-label': string
  className?: string
  value?: string | number
  onIonInput: (event: { detail: { value: string } }) => void
}

/** The kit's inputs tell nothing outside a browser: plain ones stand in for them. */
vi.mock('@ionic/react', async (original) => {
  // Turns a plain change event into the `detail.value` shape that the fields read; the rest of the
  // module stays real.
  const Plain = ({ onIonInput, value = '', className, 'aria-label': label }: KitInput) => (
    <input
      aria-label={label}
      className={className}
      value={value}
      onChange={(event: ChangeEvent<HTMLInputElement>) =>
        onIonInput({ detail: { value: event.target.value } })
      }
    />
  )
  return { ...(await original<object>()), IonInput: Plain, IonTextarea: Plain }
})

afterEach(cleanup)

interface Values {
  date?: string
  hours?: number
  note?: string
}

/**
 * Gives a function rather than the state itself: Formik passes new props with each render, and a
 * copy taken here would soon be out of date.
 */
function open(initialValues: Values, content: ReactNode) {
  let form: FormikProps<Values> | undefined
  render(
    <Formik initialValues={initialValues} onSubmit={() => undefined}>
      {(props) => {
        form = props
        return content
      }}
    </Formik>,
  )
  return () => ({ values: form!.values, touched: form!.touched })
}

/**
 * Finds a field by its aria-label, so a field has to hand its label on to the input.
 */
const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label)
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } })

test('a date field keeps the date alone, and nothing when it is emptied', async () => {
  // The time of day is dropped for display, and the first change stores a bare date too.
  const form = open({ date: '2026-03-04T09:30:00' }, <LabelledDateField name="date" label="Date" />)
  expect(field('Date').value).toBe('2026-03-04')
  type('Date', '2026-03-05')
  await waitFor(() => expect(form()).toEqual({ values: { date: '2026-03-05' }, touched: { date: true } }))
  type('Date', '')
  await waitFor(() => expect(form().values.date).toBeUndefined())
})

test('an emptied number field means 0 and stays empty', async () => {
  const form = open({ hours: 8 }, <LabelledNumberField name="hours" label="Hours" />)
  type('Hours', '')
  await waitFor(() => expect(form().values.hours).toBe(0))
  // The form holds 0 by now, yet the input must not show it, or the user would have to delete a 0
  // before typing.
  expect(field('Hours')).toMatchObject({ value: '', className: 'empty' })
  type('Hours', '7.5')
  await waitFor(() => expect(form().values.hours).toBe(7.5))
})

test('a text area counts its characters', async () => {
  open({ note: '' }, <CountedTextArea name="note" label="Note" maxlength={500} />)
  screen.getByText('Characters 0 / 500')
  // Twelve characters, with the space and both dots counted.
  type('Note', 'Wet ground..')
  await screen.findByText('Characters 12 / 500')
})
