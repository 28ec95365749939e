import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { chooseFiles } from '#/device/fileInput'
import { Form } from '../../Form'
import type { UploadedFile } from '../../FieldProps'
import type { FormProps } from '../../FormProps'

vi.mock('#/device/fileInput', () => ({ chooseFiles: vi.fn() }))

const onChange = vi.fn<(value: Record<string, unknown>) => void>()
const isUploading = vi.fn<(key: string, is: boolean) => void>()
const names = () =>
  (onChange.mock.lastCall![0].files as { filename: string }[]).map(({ filename }) => filename)

/** The fields that hold up their form. */
const busy = () => {
  const latest = new Map(isUploading.mock.calls)
  return [...latest.values()].filter(Boolean).length
}

/** Each upload ends when the test says so. */
const uploads = new Map<string, { resolve: (file: UploadedFile) => void; reject: (error: Error) => void }>()
const onUpload = (filename: string) =>
  new Promise<UploadedFile>((resolve, reject) => uploads.set(filename, { resolve, reject }))
const arrive = (filename: string) =>
  uploads.get(filename)!.resolve({ data: 'data:,', path: `forms/${filename}` })

beforeEach(() => {
  cleanup()
  onChange.mockClear()
  isUploading.mockClear()
  uploads.clear()
})

async function show(props: Partial<FormProps> = {}) {
  const stored = [{ filename: 'old.pdf', data: 'https://files/old.pdf', path: 'forms/old.pdf' }]
  const form = (more: Partial<FormProps> = {}) => (
    <Form
      metadata={[
        { id: 'files', type: 'file', question: 'Plans' },
        { id: 'photos', type: 'imagecapture' },
      ]}
      value={value}
      {...{ onChange, onUpload, isUploading, ...props, ...more }}
    />
  )
  const value = { files: stored }
  const { rerender, unmount } = render(form())
  await waitFor(() => expect(onChange).toHaveBeenCalled())
  return { change: (more: Partial<FormProps>) => rerender(form(more)), unmount }
}

async function add(...filenames: string[]) {
  vi.mocked(chooseFiles).mockResolvedValue(filenames.map((name) => new File(['x'], name)))
  fireEvent.click(screen.getAllByText('Upload a file')[0]!)
  await waitFor(() => expect(filenames.filter((name) => !uploads.has(name))).toEqual([]))
}

test('adds what arrived, in that order, and tells of what did not', async () => {
  await show()
  await add('a.pdf', 'b.pdf', 'c.pdf')
  expect(busy()).toBe(1)
  expect(screen.getAllByText<HTMLButtonElement>('Clear all')[0]!.disabled).toBe(true)
  arrive('c.pdf')
  uploads.get('b.pdf')!.reject(new Error('No answer from the file storage'))
  await Promise.resolve()
  arrive('a.pdf')
  expect((await screen.findByRole('dialog')).textContent).toMatch(/failed to upload: Plans.*b.pdf.*No answer/)
  expect(names()).toEqual(['old.pdf', 'c.pdf', 'a.pdf'])
  expect(busy()).toBe(0)
})

test('two fields hold up the form each for itself, and one that goes away no longer does', async () => {
  const { unmount } = await show({
    onAddPhoto: async () => [{ filename: 'site.jpg', data: 'data:,' }, { filename: 'nothing.jpg' }],
  })
  await add('a.pdf')
  fireEvent.click(screen.getByText('Take a photo'))
  await waitFor(() => expect(busy()).toBe(2))
  expect([...uploads.keys()]).toEqual(['a.pdf', 'site.jpg'])
  arrive('site.jpg')
  await waitFor(() => expect(busy()).toBe(1))
  unmount()
  expect(busy()).toBe(0)
})

test('a file that can’t be read is one that failed', async () => {
  await show()
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
    this.onerror!(new ProgressEvent('error') as ProgressEvent<FileReader>)
  })
  vi.mocked(chooseFiles).mockResolvedValue([new File(['x'], 'torn.pdf')])
  fireEvent.click(screen.getAllByText('Upload a file')[0]!)
  expect((await screen.findByRole('dialog')).textContent).toContain('torn.pdf')
  expect([names(), busy()]).toEqual([['old.pdf'], 0])
})

test('takes files out one by one or all at once, and only while it is edited', async () => {
  const { change } = await show()
  await add('a.pdf')
  arrive('a.pdf')
  await waitFor(() => expect(names()).toEqual(['old.pdf', 'a.pdf']))
  fireEvent.click(screen.getAllByLabelText('Delete')[0]!)
  expect(names()).toEqual(['a.pdf'])
  change({ viewMode: 'readonly' })
  expect([screen.queryAllByLabelText('Delete'), screen.queryAllByText('Clear all')]).toEqual([[], []])
  change({})
  fireEvent.click(screen.getAllByText('Clear all')[0]!)
  expect(names()).toEqual([])
})

test('opens what lies in the storage', async () => {
  const onOpenImage = vi.fn()
  await show({ onOpenImage })
  fireEvent.click(screen.getByText('old.pdf'))
  expect(onOpenImage).toHaveBeenCalledWith('https://files/old.pdf', 'old.pdf')
})

test('without a connection the file itself is the answer, where nobody else keeps it', async () => {
  await show({ onUpload: undefined, online: false })
  vi.mocked(chooseFiles).mockResolvedValue([new File(['x'], 'a.txt', { type: 'text/plain' })])
  fireEvent.click(screen.getAllByText('Upload a file')[0]!)
  await waitFor(() => expect(names()).toEqual(['old.pdf', 'a.txt']))
  expect(onChange.mock.lastCall![0].files).toContainEqual({
    filename: 'a.txt',
    data: 'data:text/plain;base64,eA==',
    path: '',
  })
})

describe('a photo that is still on its way', () => {
  const yes = { should_display: true, question: 'more', has_value: 'specific', value: 'yes' }
  const more = { id: 'more', type: 'text', floatingLabelText: 'More' }
  const photos = { id: 'photos', type: 'imagecapture', question: 'Photos' }
  const others = (count: number) =>
    Array.from({ length: count }, (_, at) => ({ id: `text ${at}`, type: 'text', question: `Text ${at}` }))

  test.each([
    {
      what: 'the last of many questions, when one more appears',
      fields: [
        more,
        { id: 'new', type: 'text', is_conditional: true, condition: yes },
        ...others(10),
        photos,
      ],
    },
    {
      what: 'a question that goes meanwhile',
      fields: [more, { ...photos, is_conditional: true, condition: { ...yes, should_display: false } }],
    },
  ])('arrives in $what', async ({ fields }) => {
    let arriving!: (photos: { filename: string; data: string }[]) => void
    const onAddPhoto = () =>
      new Promise<{ filename: string; data: string }[]>((resolve) => (arriving = resolve))
    render(<Form metadata={fields} {...{ onChange, onAddPhoto }} />)
    fireEvent.click(await screen.findByText('Take a photo'))
    const field = screen.getByText('Take a photo')
    fireEvent.change(screen.getByLabelText('More'), { target: { value: 'yes' } })
    if (fields.length > 2) expect(screen.getByText('Take a photo') === field).toBe(true)
    arriving([{ filename: 'site.jpg', data: 'data:,' }])
    await waitFor(() => expect(onChange.mock.lastCall![0].photos).toMatchObject([{ filename: 'site.jpg' }]))
  })
})
