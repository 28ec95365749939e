/*
 * Shows the classic inputs in four sections, from plain text boxes to a whole Formik form. In the
 * first three, the values live in local state and go back into the inputs as props. In the last,
 * Formik holds them and each field finds its own by name. Nothing is saved or sent: uploads stay
 * in state, the paged codes are made up here, and submitting the form does nothing.
 */
import { Form, Formik } from 'formik'
import { useState } from 'react'
import { Language } from '#/foundation/language/Language'
import { formValidators } from '../classic/fields/formValidators'
import { DateField } from '../classic/fields/DateField'
import { ImageUploadField } from '../classic/fields/ImageUploadField'
import { PagedSelectField } from '../classic/fields/PagedSelectField'
import { SignatureField } from '../classic/fields/SignatureField'
import { GlobalButton } from '../classic/GlobalButton'
import { ImageModal } from '../classic/ImageModal'
import { ImageUploadInput, type ImageUploadInputProps } from '../classic/inputs/ImageUploadInput'
import { SelectAllList } from '../classic/inputs/SelectAllList'
import { SelectInput } from '../classic/inputs/SelectInput'
import type { SelectableItem } from '../classic/lists/SelectableItem'
import { LanguageSelect } from '../classic/LanguageSelect'
import { ProgressBar } from '../classic/ProgressBar'
import { samplePicture } from './samplePicture'
import { NumberField } from '../classic/fields/NumberField'
import { TextField } from '../classic/fields/TextField'
import { TimeField } from '../classic/fields/TimeField'
import { validateForm, type FormRules } from '../classic/fields/validateForm'
import { DatePickerInput } from '../classic/inputs/datepicker/DatePickerInput'
import { SearchInput } from '../classic/inputs/SearchInput'
import { TextInput, type TextInputProps } from '../classic/inputs/TextInput'
import { Section } from './Section'

/**
 * Gives a text input its own state, so the samples can be typed in without a useState for each.
 * The value prop is just the starting text; a later change to it is ignored. The rest is spread
 * last, so an onChange passed in would replace setText and the box would stop following the
 * typing.
 */
function Typed({ value, ...input }: TextInputProps) {
  const [text, setText] = useState(value)
  return <TextInput value={text} onChange={setText} {...input} />
}

export function InputLook() {
  return (
    <>
      <Inputs />
      <Pickers />
      <Pictures />
      <OlderForm />
    </>
  )
}

function Inputs() {
  // As typing starts the caption shows an ellipsis, which stays until the search input reports its
  // text through onChange. This makes any delay between the two visible.
  const [search, setSearch] = useState('')
  const [language, setLanguage] = useState<Language>(Language.English)
  return (
    <Section title="Older inputs">
      <Typed label="Name" leadIcon="user" placeholder="Jo Sand" />
      <Typed label="Email" value="jo@harbour" errorMessage="Invalid email." />
      <Typed label="Comments" value="Wet ground at gate 2." rows={3} autoExpand helperText="For the office" />
      <Typed label="Address" value="12 Harbour Road" isReadOnly />
      <Typed label="Client" value="Harbour Civil" isDisabled errorMessage="Required." />
      <Typed label="Mobile" value="+61 400 000 000" variant="white" inputMode="tel" />
      <LanguageSelect value={language} onChange={setLanguage} />
      <SearchInput onChange={setSearch} onTypingStart={() => setSearch('…')} />
      <SearchInput onChange={setSearch} placeholder="Find a worker" defaultSearch="Ann" isDisabled />
      <p className="caption">Searched for: {search}</p>
    </Section>
  )
}

/**
 * Value and label are the same string here, so Rain becomes { value: 'Rain', primary: 'Rain' }.
 */
const conditions = ['Clear', 'Clouds', 'Rain', 'Snow'].map((primary) => ({ value: primary, primary }))
/**
 * Mixes a loose item with a titled group, the two shapes the list accepts. The values run on
 * through the group as 1, 2 and 3, so no two workers share one.
 */
const workers = [
  { value: 1, primary: 'Jo Sand', secondary: 'Crane operator' },
  {
    groupTitle: 'Concrete crew',
    items: [
      { value: 2, primary: 'Ann Lee' },
      { value: 3, primary: 'Max Roe' },
    ],
  },
]

function Pickers() {
  // Both date pickers read this one string, so a date chosen in either shows in both, and clearing
  // the first empties the second as well. An empty string means no date.
  const [date, setDate] = useState('2026-05-04')
  // Null means nothing is chosen. Cancelling resets to null just as clearing does, so a choice
  // made earlier is lost on cancel.
  const [weather, setWeather] = useState<SelectableItem | null>(null)
  const [crew, setCrew] = useState<SelectableItem[]>([])
  // Keyed by ISO date, with a list of colours for that day. The day is the one after the starting
  // date, so it is close by when the picker opens.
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
      <SelectInput
        label="Weather"
        placeholder="Weather: Select"
        items={conditions}
        selectedItem={weather}
        onSelect={setWeather}
        onClear={() => setWeather(null)}
        onLoadMoreClick={() => undefined}
        onCancel={() => setWeather(null)}
      />
      <div style={{ height: 320 }}>
        <SelectAllList items={workers} selected={crew} onChange={setCrew} hasSelectAll isLoading />
      </div>
    </Section>
  )
}

/** The second page comes after a while, as a server's does. */
const page = (search: string, first: number) =>
  new Promise<SelectableItem[]>((resolve) => {
    // Numbers run on from first: page('ab', 0) gives 'ab code 0' to 'ab code 24', and page('ab',
    // 25) gives 25 to 49. The length must equal the offset used for the second page, or values
    // would repeat or be skipped. The search text is put into the labels and filters nothing.
    const codes = Array.from({ length: 25 }, (_, at) => ({
      value: first + at,
      primary: `${search} code ${first + at}`,
    }))
    setTimeout(() => resolve(codes), 600)
  })

function Pictures() {
  // The upload callback and the image prop name things differently, so filename becomes name and
  // localUrl becomes url on the way into state. Null puts the input back to having no picture.
  const [image, setImage] = useState<ImageUploadInputProps['image']>(null)
  const [isPreview, setIsPreview] = useState(false)
  // The bar is given its percentage along with the amounts, so the caller has to keep them in
  // step: 480 of 1200 is 40, and 250 of 200 is 125, which shows a bar past its full length.
  return (
    <Section title="Older pictures">
      <ImageUploadInput
        label="Docket"
        image={image}
        onUpload={({ filename, size, localUrl }) => setImage({ name: filename, size, url: localUrl })}
        onClear={() => setImage(null)}
      />
      <ImageUploadInput
        label="Docket"
        image={{ name: 'gate 2, morning.jpg', size: '1.25 MB' }}
        onUpload={() => undefined}
        onClear={() => undefined}
      />
      <ProgressBar
        label="Total:"
        percentageCompleted={40}
        amountCompleted={480}
        expectedAmount={1200}
        unit="m³"
      />
      <ProgressBar
        label="Total:"
        percentageCompleted={125}
        amountCompleted={250}
        expectedAmount={200}
        unit="t"
        labelSize="large"
      />
      <GlobalButton buttonText="Picture" onClick={() => setIsPreview(true)} />
      <ImageModal
        isOpen={isPreview}
        onClose={() => setIsPreview(false)}
        image={{ name: 'Bridge deck', url: samplePicture }}
      />
    </Section>
  )
}

function OlderForm() {
  // The keys must match field names in the form. Fields without an entry, such as amount or photo,
  // are not checked and never hold up a submit.
  const rules: FormRules<{ email: string; hours: string }> = {
    email: [formValidators.email, formValidators.isRequired],
    hours: [formValidators.isRequired],
  }
  // Formik finds each value by the field's name, so a renamed field needs its key renamed here
  // too. Times are kept as HH:mm strings, even for hours, where 01:30 stands for a length of time.
  const initialValues = {
    email: 'jo@',
    amount: '',
    issued: '',
    code: null,
    photo: null,
    signature: null,
    start: '07:00',
    hours: '01:30',
  }
  // Two names appear twice on purpose of comparison: both amount fields write one value, and both
  // code fields share one choice. The first code field loads 0 to 24 and then 25 to 49, while the
  // second has no loader for more and stays with its first 25.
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
          <DateField name="issued" label="compliance.issuedate" yearRange={[2020, 2030]} />
          <PagedSelectField
            name="code"
            label="Workitem"
            header="Select a code"
            onFetch={(search) => page(search, 0)}
            onInfiniteLoadMore={(search) => page(search, 25)}
            canLoadMore
          />
          <PagedSelectField
            name="code"
            label="Add"
            placeholder="Shows no choice"
            onFetch={(search) => page(search, 0)}
            hasSearch={false}
            disableSelectedValue
          />
          <ImageUploadField name="photo" label="compliance.attachment" type="competency-capture" />
          <SignatureField name="signature" />
          <button type="submit">Save</button>
        </Form>
      </Formik>
    </Section>
  )
}
