/*
 * Renders whole forms through FullForm and plays the host with mocked handlers. The tests type
 * into fields and press buttons as a user would, then look at what the handlers got or what is on
 * screen. Metadata, result and the mocked position are shared, and beforeEach restores the
 * position before each test.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import type { SubmitFormProps } from '../FormProps'
import { FullForm } from './FullForm'

const metadata = {
  id: 9,
  title: 'Prestart',
  require_geolocation: true,
  display_meta: { fields: [{ id: 1, type: 'text', floatingLabelText: 'Area', is_required: true }] },
}
/**
 * Field 99 has no question in the metadata, so its answer must be missing from what is submitted,
 * while id and status must come through.
 */
const result = {
  id: 5,
  status: { id: 1, label: 'Draft' },
  result_data: [
    { field_id: 1, '$type:text': 1, value: 'Gate 3' },
    { field_id: 99, '$type:text': 1, value: 'of a question that is gone' },
  ],
}
const getCurrentPosition = vi.fn<Geolocation['getCurrentPosition']>()

beforeEach(() => {
  // Takes the form of the test before off the page; otherwise the queries by label would find two
  // of each field.
  cleanup()
  Element.prototype.scrollIntoView = vi.fn()
  // The reset drops what a test has put in, such as the refused position, before the found one is
  // set again.
  getCurrentPosition
    .mockReset()
    .mockImplementation((found) =>
      found({ timestamp: 1, coords: { latitude: -33, longitude: 151 } } as GeolocationPosition),
    )
  vi.stubGlobal('navigator', Object.assign(navigator, { geolocation: { getCurrentPosition } }))
})

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })
const open = (props: Partial<SubmitFormProps>) => render(<FullForm {...{ metadata, result }} {...props} />)

test('the answers go over the earlier result, with where they were given', async () => {
  const onSubmit = vi.fn()
  open({ onSubmit })
  // A subject without a recipient makes the e-mail invalid, though the only question is answered.
  fireEvent.change(screen.getByLabelText('Email subject'), { target: { value: 'Done' } })
  fireEvent.click(button('Submit'))
  // An e-mail that was begun needs somebody to go to.
  await screen.findByText('Required.')
  fireEvent.change(screen.getByLabelText('Email subject'), { target: { value: '' } })
  fireEvent.click(button('Submit'))
  await waitFor(() => expect(onSubmit).toHaveBeenCalled())
  // Exactly one call also proves that the first click never reached the host. No email key is
  // expected, since the subject was emptied again.
  expect(onSubmit).toHaveBeenCalledExactlyOnceWith({
    ...result,
    result_data: [{ field_id: 1, '$type:text': 1, value: 'Gate 3' }],
    form: { id: 9 },
    submit_location: { latitude: -33, longitude: 151 },
  })
})

test('an e-mail goes to the addresses that were typed', async () => {
  const onSubmit = vi.fn()
  open({ onSubmit })
  // The template requires no client, project or supplier, so this is a plain text field and not a
  // choice of contacts.
  const sendTo = screen.getByLabelText('Send to')
  fireEvent.change(sendTo, { target: { value: 'the office' } })
  fireEvent.click(button('Submit'))
  await screen.findByText(/valid email/i)
  fireEvent.change(sendTo, { target: { value: 'jo@example.com, al@example.com' } })
  fireEvent.click(button('Submit'))
  await waitFor(() => expect(onSubmit).toHaveBeenCalled())
  // Fields that nobody touched go out as empty texts, not as null.
  const email = { to: 'jo@example.com, al@example.com', subject: '', message: '' }
  expect(onSubmit.mock.lastCall![0]).toMatchObject({ email })
})

test('an e-mail that was begun is still there after the form was only read', async () => {
  const onSubmit = vi.fn()
  const { rerender } = open({ onSubmit })
  const subject = () => screen.getByLabelText<HTMLInputElement>('Email subject')
  fireEvent.change(subject(), { target: { value: 'Done' } })
  // Readonly takes the e-mail form off the page and edit mounts a new one, so the subject can only
  // survive in the state of SubmitForm.
  for (const viewMode of ['readonly', 'edit'] as const)
    rerender(<FullForm {...{ metadata, result, onSubmit, viewMode }} />)
  expect(subject().value).toBe('Done')
  // The form that came back must still take changes, not just show the old text.
  fireEvent.change(subject(), { target: { value: '' } })
  expect(subject().value).toBe('')
})

test('a position that can’t be had and a host that fails hold nobody up', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  getCurrentPosition.mockImplementation((_, fail) => fail!({ code: 1, message: 'denied' } as never))
  // Only the first call fails; the second one answers normally.
  const onSubmit = vi.fn().mockRejectedValueOnce(new Error('No answer'))
  open({ onSubmit, showEmailForm: false })
  // The first round ends in the host's error and the second in success. Both must give the button
  // back, or nobody could try again.
  for (const times of [1, 2]) {
    fireEvent.click(button('Submit'))
    await waitFor(() => expect(onSubmit).toHaveBeenCalledTimes(times))
    await waitFor(() => expect(button('Submit').disabled).toBe(false))
  }
  // The key itself has to be absent when there is no position.
  expect(onSubmit.mock.lastCall![0]).not.toHaveProperty('submit_location')
  expect(log).toHaveBeenCalledWith('Failed to capture geolocation - denied')
})

test('the host asks whether the form is valid, and may keep the answers from being cleared', async () => {
  const onValidate = vi.fn()
  // False is the host's refusal to clear.
  const onClear = vi.fn().mockResolvedValue(false)
  const { rerender } = open({ onValidate, onClear, showEmailForm: false })
  const area = () => screen.getByLabelText<HTMLInputElement>('Area *').value
  fireEvent.click(button('Clear'))
  await waitFor(() => expect(onClear).toHaveBeenCalledTimes(1))
  expect(area()).toBe('Gate 3')
  onClear.mockResolvedValue(true)
  fireEvent.click(button('Clear'))
  await waitFor(() => expect(area()).toBe(''))

  const ask = (validate: boolean) =>
    rerender(<FullForm {...{ metadata, result, onValidate, onClear, validate }} showEmailForm={false} />)
  // The second render changes nothing about validate, so the host must not get a second answer.
  ask(true)
  ask(true)
  // False, because Area is required and was cleared just before. The result is handed over all the
  // same.
  expect(onValidate.mock.calls).toEqual([[false, expect.objectContaining({ id: 5 })]])
  screen.getByText('Required.')
})

test.each([
  [{ metadata: undefined }, 'Form Template was not found.'],
  [{ metadata: undefined, formNotFoundMessageKey: 'dockets.notFound' }, 'Docket Template was not found.'],
  [{ result: null, requireResult: true, resultNotFoundMessageKey: 'NoResult' }, 'NoResult'],
])('says what is missing: %j', (props, message) => {
  open(props as Partial<SubmitFormProps>)
  screen.getByText(message)
  // The notice takes the place of the form, it doesn't stand beside it.
  expect(screen.queryByLabelText('Area *')).toBeNull()
})

test('without a connection nobody says that a form doesn’t exist', () => {
  OfflineStore.setConnection('offline')
  // The connection is shared by the tests, so it is put back even if this one fails.
  onTestFinished(() => OfflineStore.setConnection('online'))
  open({ metadata: undefined })
  screen.getByText('This information is not available while offline')
})
