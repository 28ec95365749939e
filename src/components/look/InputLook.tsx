import { Form, Formik } from 'formik'
import { useState } from 'react'
import { formValidators } from '../classic/fields/formValidators'
import { NumberField } from '../classic/fields/NumberField'
import { TextField } from '../classic/fields/TextField'
import { TimeField } from '../classic/fields/TimeField'
import { validateForm, type FormRules } from '../classic/fields/validateForm'
import { DatePickerInput } from '../classic/inputs/datepicker/DatePickerInput'
import { SearchInput } from '../classic/inputs/SearchInput'
import { TextInput, type TextInputProps } from '../classic/inputs/TextInput'
import { Section } from './Section'

function Typed({ value, ...input }: TextInputProps) {
  const [text, setText] = useState(value)
  return <TextInput value={text} onChange={setText} {...input} />
}

export function InputLook() {
  return (
    <>
      <Inputs />
      <Pickers />
      <OlderForm />
    </>
  )
}

function Inputs() {
  const [search, setSearch] = useState('')
  return (
    <Section title="Older inputs">
      <Typed label="Name" leadIcon="user" placeholder="Jo Sand" />
      <Typed label="Email" value="jo@harbour" errorMessage="Invalid email." />
      <Typed label="Comments" value="Wet ground at gate 2." rows={3} autoExpand helperText="For the office" />
      <Typed label="Address" value="12 Harbour Road" isReadOnly />
      <Typed label="Client" value="Harbour Civil" isDisabled errorMessage="Required." />
      <Typed label="Mobile" value="+61 400 000 000" variant="white" inputMode="tel" />
      <SearchInput onChange={setSearch} onTypingStart={() => setSearch('…')} />
      <p className="caption">Searched for: {search}</p>
    </Section>
  )
}

function Pickers() {
  const [date, setDate] = useState('2026-05-04')
  const dots = { '2026-05-05': ['red', 'green', 'blue', 'black'] }
  return (
    <Section title="Older pickers">
      <DatePickerInput date={date} onDateChange={setDate} indicators={dots} onClear={() => setDate('')} />
      <DatePickerInput
        inputVariant="ghost"
        date={date}
        onDateChange={setDate}
        onPrevious={() => undefined}
        onNext={() => undefined}
      />
    </Section>
  )
}

function OlderForm() {
  const rules: FormRules<{ email: string; hours: string }> = {
    email: [formValidators.email, formValidators.isRequired],
    hours: [formValidators.isRequired],
  }
  const initialValues = { email: 'jo@', amount: '', start: '07:00', hours: '01:30' }
  return (
    <Section title="Older form">
      <Formik
        initialValues={initialValues}
        validate={(values) => validateForm(values, rules)}
        onSubmit={() => undefined}
      >
        <Form>
          <TextField name="email" label="Email" />
          <NumberField name="amount" label="Amount" leadIcon="dollar" placeholder="Input #" minValue={0} />
          <NumberField name="amount" minValue={0} maxValue={12} showToggle />
          <TimeField name="start" label="Start" />
          <TimeField name="hours" label="Hours" isNumberInput placeholder="00:00 H" />
          <button type="submit">Save</button>
        </Form>
      </Formik>
    </Section>
  )
}
