import { cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { describeBy } from '#/state/edits'
import { DialogStore } from '#/state/stores/DialogStore'
import { DiaryEditing } from '../editing/DiaryEditing'
import { emptyDiary, type Diary } from '../models/Diary'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { useTyped } from './useTyped'

interface Item {
  quantity: number
  comments: string
}
const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
const begun: Item = { quantity: 1, comments: 'Sand' }
/** As the diary has it. */
let item = begun

function open(typed: Diary['typed']) {
  const diary = { ...emptyDiary(order, '2027-05-03'), typed }
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  return renderHook(() =>
    useTyped<Item>('item 1', { find: () => item, describe: describeBy({ quantity: 'Quantity' }) }),
  ).result.current
}
const kept = () => SiteDiaryStore.open!.diary.typed
/** The app ends without a word, and others go on. */
function restart(theirs: Partial<Item>) {
  const typed = structuredClone(kept())
  cleanup()
  item = { ...item, ...theirs }
  return open(typed)
}

afterEach(() => {
  cleanup()
  item = begun
})

test('a form that is opened again has what was typed, and all that others have changed beside it', () => {
  open({}).keep({ ...begun, quantity: 7 })
  expect(restart({ comments: 'Wet sand' }).initial).toEqual({ quantity: 7, comments: 'Wet sand' })
  expect(restart({ comments: 'Gravel' }).initial).toEqual({ quantity: 7, comments: 'Gravel' })
  cleanup()
  expect(kept()).toEqual({})
})

test('what was typed and taken back leaves nothing behind', () => {
  const form = open({})
  form.keep({ ...begun, quantity: 7 })
  form.keep(begun)
  expect(kept()).toEqual({})
})

test.each([
  { whose: 'theirs', quantity: 12 },
  { whose: 'one’s own', quantity: 7 },
])(
  'where others have changed the same, also before a restart, $whose counts if its user says so',
  async (row) => {
    open({}).keep({ ...begun, quantity: 7 })
    const { initial, save } = restart({ quantity: 12, comments: 'Wet sand' })
    expect(initial).toEqual({ quantity: 7, comments: 'Wet sand' })
    const write = vi.fn()
    const saving = save(initial!, write)
    await vi.waitFor(() => expect(DialogStore.settings?.rawBody).toContain('Quantity: 12'))
    // What comes in the meantime stays.
    item = { ...item, comments: 'Gravel' }
    const question = DialogStore.shown!
    void (row.whose === 'theirs' ? DialogStore.confirm(question) : DialogStore.cancel(question))
    await saving
    expect(write).toHaveBeenCalledWith({ quantity: row.quantity, comments: 'Gravel' })
  },
)
