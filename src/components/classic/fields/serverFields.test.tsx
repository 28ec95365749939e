/*
 * Tests the fields that depend on a server: a select whose choices arrive by promise, and an image
 * upload. The tests decide how each request is answered and, where it matters, when; then they
 * read the outcome from the page and from Formik's state.
 */
import { act, cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Formik, type FormikProps } from 'formik'
import { createRef, type ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { createSignedUploadUrl } from '#/data/queryapi/signedUploads'
import type { SelectableItem } from '../lists/SelectableItem'
import { ImageUploadField } from './ImageUploadField'
import { PagedSelectField } from './PagedSelectField'

vi.mock('#/data/queryapi/signedUploads', () => ({ createSignedUploadUrl: vi.fn() }))

function open(field: ReactNode) {
  const form = createRef<FormikProps<object>>()
  render(
    <Formik innerRef={form} initialValues={{}} onSubmit={() => undefined}>
      {field}
    </Formik>,
  )
  return form
}

beforeEach(cleanup)

test('the answer to an older search does not replace the newer list', async () => {
  // Holds the resolver of each search by its text, so the answers can be let out in any order.
  const answers: Record<string, (items: SelectableItem[]) => void> = {}
  const onFetch = (search: string) =>
    new Promise<SelectableItem[]>((resolve) => {
      answers[search] = resolve
    })
  const form = open(<PagedSelectField name="code" label="Code" onFetch={onFetch} />)
  await userEvent.click(screen.getByRole('button', { name: /Code/ }))
  // With the first fetch for '' this makes three open searches: '', 'b' and 'br'.
  await userEvent.type(screen.getByRole('textbox'), 'br')
  // Answers come newest first. The two late ones must be ignored, or the list would end up with
  // the result for ''.
  for (const search of ['br', 'b', '']) {
    const primary = `found for "${search}"`
    await act(async () => answers[search]([{ value: search, primary }]))
  }
  expect(screen.getAllByText(/found for/).map(({ textContent }) => textContent)).toEqual(['found for "br"'])

  await userEvent.click(screen.getByText(/found for/))
  expect(form.current!.values).toEqual({ code: { value: 'br', primary: 'found for "br"' } })
})

test('choices that could not be had are asked for again when the list is opened', async () => {
  // Silences the warning and also serves as the sign that the failed first fetch has been dealt
  // with.
  const warned = vi.spyOn(console, 'warn').mockReturnValue()
  const onFetch = vi
    .fn()
    .mockRejectedValueOnce(new Error('No answer'))
    .mockResolvedValue([{ value: 1, primary: 'Sand' }])
  open(<PagedSelectField name="code" label="Code" onFetch={onFetch} />)
  await waitFor(() => expect(warned).toHaveBeenCalled())
  // Opening focuses the select, which fetches again since its list is empty and nothing is
  // loading.
  await userEvent.click(screen.getByRole('button', { name: /Code/ }))
  await screen.findByText('Sand')
  warned.mockRestore()
})

// With 200 the form keeps the file's name and the signed path as s3Path; with 500 it keeps null
// and one error is shown.
test.each([
  { status: 200, value: { name: 'slab.jpg', url: expect.any(String), s3Path: 'dockets/slab.jpg' }, error: 0 },
  { status: 500, value: null, error: 1 },
])('a picture that the storage answers with $status', async ({ status, value, error }) => {
  const signed = { url: 'http://127.0.0.1/slab.jpg', path: 'dockets/slab.jpg' }
  vi.mocked(createSignedUploadUrl).mockResolvedValue(signed)
  // Set once fetch is called; the upload then stays open until the test answers, which leaves time
  // to check the state in between.
  let answer: (response: Response) => void = () => undefined
  vi.stubGlobal('fetch', () => new Promise<Response>((resolve) => (answer = resolve)))
  const form = open(<ImageUploadField name="photo" label="Docket" type="docket-capture" />)
  const picture = new File(['x'], 'slab.jpg', { type: 'image/jpeg' })
  await userEvent.upload(screen.getByLabelText('Upload a file', { selector: 'input' }), picture)

  expect(await screen.findByText('Uploading slab.jpg')).toBeTruthy()
  expect(form.current!.isSubmitting).toBe(true)
  await act(async () => answer(new Response(null, { status })))
  await waitFor(() => expect(form.current!.isSubmitting).toBe(false))
  // A null value stays null through &&, so the failed upload must give exactly { photo: null }.
  expect(form.current!.values).toEqual({ photo: value && expect.objectContaining(value) })
  // It outlasts the form's own checks.
  await act(async () => void (await form.current!.validateForm()))
  expect(screen.queryAllByText('Unable to upload to S3')).toHaveLength(error)
})
