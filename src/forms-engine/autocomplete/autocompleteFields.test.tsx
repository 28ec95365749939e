/*
 * Runs the two picking fields inside a whole Form, with a mocked data source and a fake clock, and
 * checks what the user sees and what onChange gets. The show function draws one field with id 5
 * and waits for the first answer; small helpers then read the display, the search input and the
 * rows. The mock filters projects at each call, so a test changes the next answer by replacing
 * that list. Clock, mocks and list are set up anew before each test.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { FieldMetadata } from '../FieldMetadata'
import { Form } from '../Form'
import type { FormProps } from '../FormProps'
import type { AutocompleteItem, DataManager, QueryParams } from './DataManager'

const roads = Array.from({ length: 200 }, (_, at) => ({ value: at, label: `Road ${at}` }))
let projects: AutocompleteItem[]
const get = vi.fn<DataManager['get']>()
const queries = () => get.mock.calls.map(([{ query }]) => query)
const onChange = vi.fn<(value: Record<string, unknown>) => void>()
/**
 * The form reports its whole value by field id, so 5 picks out the field under test.
 */
const answer = () => onChange.mock.lastCall?.[0][5]
/**
 * user-event waits between its steps, so the fake clock is moved on by as much, or the waits would
 * hang on it.
 */
const user = userEvent.setup({ advanceTimers: (ms) => vi.advanceTimersByTimeAsync(ms) })

// SuggestionList calls this for a highlighted row, and a simulated DOM may not have it.
Element.prototype.scrollIntoView = () => undefined

beforeEach(() => {
  cleanup()
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.clearAllMocks()
  projects = [{ value: 12, label: 'Bridge', description: 'Harbour Civil' }, ...roads]
  // Clearing the mocks forgets their calls, not what they do, and one test leaves this one
  // rejecting.
  get.mockImplementation(async ({ query }: QueryParams) =>
    projects.filter(({ label }) => label.toLowerCase().includes(query.toLowerCase())),
  )
})
afterEach(() => void vi.useRealTimers())

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

async function show(field: Partial<FieldMetadata>, props: Partial<FormProps> = {}) {
  const form = (more: Partial<FormProps>) => (
    <Form
      metadata={[{ id: 5, type: 'project', parent_type: 'dropahead', ...field }]}
      dataManager={{ get, hasData: () => true }}
      {...{ onChange, ...props, ...more }}
    />
  )
  const { rerender } = render(form({}))
  // The first answer must be in: a field that is still loading ignores taps.
  await pass(10)
  return (more: Partial<FormProps>) => rerender(form(more))
}

const display = () => document.querySelector<HTMLTextAreaElement>('.inputContainer textarea')!
const open = () => user.click(document.querySelector('.inputContainer')!)
const search = () => screen.queryByRole<HTMLInputElement>('combobox')
const rows = () => screen.queryAllByRole('option').map((row) => row.textContent)

test('picks one record, and the focus that comes back does not open the dialog again', async () => {
  await show({ floatingLabelText: '{{Project}}', is_required: true })
  expect(document.querySelector('label')!.textContent).toBe('Project *')
  await open()
  expect(document.activeElement).toBe(search())
  expect(rows()[0]).toBe('BridgeHarbour Civil')
  await user.click(screen.getByText('Bridge'))
  // Time for the dialog to leave and hand back the focus, which must not open it again.
  await pass(1000)
  expect([answer(), display().value, search()]).toEqual([{ label: 'Bridge', value: '12' }, 'Bridge', null])

  await open()
  // Still the one request from the start: closing and opening without a typed text ask for
  // nothing.
  expect([search() === null, get.mock.calls.length]).toEqual([false, 1])
  await user.keyboard('{Escape}')
  await pass(1000)
  await user.click(screen.getByLabelText('Clear'))
  expect([answer(), search()]).toEqual([null, null])
})

test('asks when the typing pauses, for the last text without the blanks around it', async () => {
  await show({ tags_permission: [3], query_params: { user_type: 'groundtally' } })
  expect(get).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ type: 'project', query: '', tags: [3], user_type: 'groundtally' }),
  )
  await open()
  fireEvent.change(search()!, { target: { value: 'road 1' } })
  await pass(200)
  fireEvent.change(search()!, { target: { value: ' road 19 ' } })
  await pass(200)
  // 400 ms after the first text but only 200 after the second, which started the pause of 300 ms
  // anew; the next 110 ms make it 310, and one request goes out.
  expect(queries()).toEqual([''])
  await pass(110)
  expect(queries()).toEqual(['', 'road 19'])
  expect([search()!.value, rows()]).toEqual([
    ' road 19 ',
    ['Road 19', ...roads.slice(190).map((road) => road.label)],
  ])
  // Road 19 is the first row and Road 190 the second, so two arrows reach it.
  await user.keyboard('{ArrowDown}{ArrowDown}{Enter}')
  expect(answer()).toEqual({ label: 'Road 190', value: '190' })
})

test('says that there is nothing to choose, and asks again at a tap and when the connection returns', async () => {
  projects = []
  const state = () => [document.querySelector('label')!.textContent, display().disabled]
  const change = await show({}, { online: false })
  expect(state()).toEqual(['No projects available', true])
  projects = roads
  change({ online: true })
  await pass(10)
  expect(state()).toEqual(['Project', false])

  cleanup()
  projects = []
  await show({})
  projects = roads
  // This tap only asks again: the picker stays closed, and the field is ready for the next tap.
  await open()
  await pass(10)
  expect([search(), ...state()]).toEqual([null, 'Project', false])
})

test('asks for nothing where it is only read, and a failed search leaves the choices', async () => {
  await show({}, { viewMode: 'readonly' })
  expect(get).not.toHaveBeenCalled()
  cleanup()
  await show({})
  await open()
  // Only the later search fails: the rows of the first answer must stay, with one warning.
  get.mockRejectedValue(new Error('lost'))
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  fireEvent.change(search()!, { target: { value: 'x' } })
  await pass(400)
  expect([warn.mock.calls.length, rows().length > 0]).toEqual([1, true])
})

test('draws no more of a long list than the user has scrolled through', async () => {
  await show({})
  await open()
  const list = screen.getByRole('listbox')
  const count = rows().length
  expect(count).toBeLessThan(60)
  // Without a layout the scroll sizes are all 0, which counts as near the end, so one event adds
  // 40 rows to the first 40.
  fireEvent.scroll(list)
  expect(rows().length).toBeGreaterThan(count)
})

const chips: Partial<FieldMetadata> = { parent_type: 'chipahead', type: 'tag' }

test('picks several, offers none twice, and an emptied field holds nothing', async () => {
  await show(chips)
  await open()
  await user.type(search()!, 'bridge')
  await pass(400)
  await user.click(screen.getByText('Bridge'))
  expect([search()!.value, document.activeElement]).toEqual(['', search()])
  // After the pause the emptied search brings back the full list, so Bridge is missing because it
  // is chosen, not because of the typed text.
  await pass(400)
  expect(rows()).not.toContain('Bridge')
  await user.click(screen.getByText('Road 0'))
  expect(answer()).toEqual([
    { label: 'Bridge', value: '12' },
    { label: 'Road 0', value: '0' },
  ])
  expect(display().value).toBe('Bridge, Road 0')
  for (const label of ['Bridge', 'Road 0']) await user.click(screen.getByRole('button', { name: label }))
  expect(answer()).toBeNull()
})

test('takes a typed text where the field allows it, once', async () => {
  await show({ ...chips, allowFreeText: true, placeholder: 'Anything' })
  await open()
  await user.type(search()!, 'Mud')
  await user.click(screen.getByText('Add "Mud"'))
  expect(answer()).toEqual([{ label: 'Mud', value: 'Mud', freeText: true }])
  await user.type(search()!, 'Mud')
  expect(screen.queryByText('Add "Mud"')).toBeNull()
  await user.clear(search()!)
  await user.type(search()!, '  ')
  expect(screen.queryByText(/^Add/)).toBeNull()
})

test.each(['{Enter}', 'OK'])('takes a whole address that still stands in the field: %s', async (way) => {
  const isWholeText = (text: string) => text.includes('@')
  await show({ ...chips, allowFreeText: true, isWholeText, placeholder: 'Anything' })
  await open()
  // The first is taken without its blanks, the second is then chosen already, and the third has no
  // @ and is not taken, so a single entry remains either way.
  for (const text of [' jo@example.com ', 'jo@example.com', 'al']) {
    await user.clear(search()!)
    await user.type(search()!, text)
    if (way === 'OK') {
      await user.click(screen.getByText('OK'))
      await open()
    } else await user.keyboard(way)
  }
  expect(answer()).toEqual([{ label: 'jo@example.com', value: 'jo@example.com', freeText: true }])
})

test('opens under its field on the web, and a tap elsewhere closes it', async () => {
  const onAutocompleteClose = vi.fn()
  await show({ ...chips, platform: 'web', openOnMount: true, hideDisplay: true, onAutocompleteClose })
  // On the web the picker stands in the page and not in a dialog, and hideDisplay leaves out the
  // input that shows what is chosen.
  expect([search() !== null, display(), screen.queryByRole('dialog')]).toEqual([true, null, null])
  await user.click(screen.getByText('Road 0'))
  expect(search()).not.toBeNull()
  await user.click(document.body)
  expect([search(), onAutocompleteClose.mock.calls.length]).toEqual([null, 1])
})

test('nothing can be picked where the form is only read', async () => {
  await show(chips, { viewMode: 'readonly', value: { 5: [{ label: 'Mud', value: 'Mud' }] } })
  await open()
  expect([display().value, search(), screen.queryByLabelText('Clear')]).toEqual(['Mud', null, null])
})
