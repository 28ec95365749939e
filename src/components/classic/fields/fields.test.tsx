/*
 * Runs text, number and time fields inside a real Formik form and types into them as a user would.
 * open renders the fields and hands back a reader of the form's values, so tests can compare what
 * is shown with what the form holds.
 */
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Form, Formik, type FormikProps } from 'formik'
import { createRef, type ReactNode } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { formValidators } from './formValidators'
import { NumberField } from './NumberField'
import { TextField } from './TextField'
import { TimeField } from './TimeField'
import { validateForm, type FormRules } from './validateForm'

const user = userEvent.setup()

function open<Values extends object>(initialValues: Values, rules: FormRules<Values>, fields: ReactNode) {
  const validate = (typed: Values) => validateForm(typed, rules)
  const form = createRef<FormikProps<Values>>()
  render(
    <Formik innerRef={form} initialValues={initialValues} validate={validate} onSubmit={() => undefined}>
      <Form>
        {fields}
        <button type="submit">Save</button>
      </Form>
    </Formik>,
  )
  // Reads the ref on each call, so the values are those of that moment, not of the first render.
  return () => form.current!.values
}

beforeEach(cleanup)

test('the page goes to the first wrong field when the form is submitted, not while the user types', async () => {
  const shown: string[] = []
  // Notes the id of the element instead of scrolling to it.
  Element.prototype.scrollIntoView = function () {
    shown.push(this.id)
  }
  const { isRequired, email } = formValidators
  open(
    { name: 'Jo', email: '' },
    { name: [isRequired], email: [email] },
    <>
      <TextField name="email" label="Email" />
      <TextField name="name" label="Name" />
    </>,
  )
  await user.clear(screen.getByLabelText('Name'))
  await user.type(screen.getByLabelText('Email'), 'jo')
  expect(await screen.findByText('Invalid email.')).toBeTruthy()
  expect(screen.getByText('Required.')).toBeTruthy()
  expect(shown).toEqual([])

  await user.click(screen.getByText('Save'))
  // Both fields are wrong by now. name wins although email stands above it on the page; it comes
  // first in the values and the rules.
  await waitFor(() => expect(shown).toEqual(['name']))
  // 'jo@' is still wrong, yet typing after a submit must not move the page again.
  await user.type(screen.getByLabelText('Email'), '@')
  expect(shown).toEqual(['name'])
})

test('a number steps within its bounds', async () => {
  const values = open(
    { amount: '' },
    {},
    <NumberField name="amount" minValue={0} maxValue={1.5} showToggle />,
  )
  const step = async (name: string) => {
    await user.click(screen.getByRole('button', { name }))
    return values()
  }
  // From empty a step down changes nothing. Later 1 + 1 is cut to the upper bound 1.5, and 0.5 - 1
  // to the lower bound 0.
  expect(await step('-1')).toEqual({ amount: '' })
  expect(await step('+1')).toEqual({ amount: '1' })
  expect(await step('+1')).toEqual({ amount: '1.5' })
  expect(await step('-1')).toEqual({ amount: '0.5' })
  expect(await step('-1')).toEqual({ amount: '0' })
})

test('hours are typed from the right, and stay when nothing is typed', async () => {
  const values = open({ hours: '01:30' }, {}, <TimeField name="hours" isNumberInput />)
  const field = screen.getByTestId<HTMLInputElement>('timeInput')
  await user.click(field)
  expect(field.value).toBe('')
  await user.tab()
  expect(field.value).toBe('01:30')

  await user.click(field)
  const shown: string[] = []
  for (const key of '01234') {
    await user.keyboard(key)
    shown.push(field.value)
  }
  // Each digit enters at the right and pushes the others left: after 0, 1, 2 and 3 the box shows
  // 01:23.
  expect(shown).toEqual(['00:00', '00:01', '00:12', '01:23', '12:34'])
  // Four places are taken, so a further digit is dropped; Backspace moves the rest right again.
  await user.keyboard('5')
  expect(field.value).toBe('12:34')
  await user.keyboard('{Backspace}')
  expect(field.value).toBe('01:23')
  expect(values()).toEqual({ hours: '01:23' })
})
