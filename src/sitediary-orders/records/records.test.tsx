import { beforeEach, expect, test, vi } from 'vitest'
import { newLegacyItem } from '#/chargeable-items/legacyChargeableItemValues'
import { runMutation } from '#/data/dashboard/runMutation'
import { uploadWithSignedUrl } from '#/data/files/pictureUploads'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { readSiteDiary } from '#/sitediary/readSiteDiary'
import { DialogStore } from '#/state/stores/DialogStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService } from '#/util/MessageService'
import { DiaryEditing } from '../editing/DiaryEditing'
import { emptyDiary } from '../models/Diary'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { materialTransactionFromForm, materialTransactionToForm } from './diaryMaterial'
import { saveActualQuantity } from './quantities/saveActualQuantity'

vi.mock('#/data/dashboard/runMutation', () => ({ runMutation: vi.fn() }))
vi.mock('#/sitediary/readSiteDiary', () => ({ readSiteDiary: vi.fn() }))
vi.mock('#/data/files/pictureUploads', () => ({ uploadWithSignedUrl: vi.fn() }))

const DATE = '2027-05-03'

beforeEach(() => {
  vi.clearAllMocks()
  const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
  const diary = emptyDiary(order, DATE)
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
})

/** What the day has at the server. */
const has = (outputActual: object) =>
  vi.mocked(readSiteDiary).mockResolvedValue({ supervisorSiteDiary: { outputActual } } as never)

const picture = { localUrl: 'blob:1', filename: 'deck.jpg', size: '1 MB', blob: new Blob() }
const saved = {
  success: true,
  data: { saveSiteDiaryActualQuantities: { siteDiary: { siteDiaryDbId: 80009 } } },
}

test.each([
  { name: 'is saved', upload: 'deck.jpg', answer: saved, sent: 1, id: 80009, told: undefined },
  {
    name: 'has lost its picture',
    upload: new Error('No room'),
    answer: saved,
    sent: 0,
    id: null,
    told: 'No room',
  },
  {
    name: 'is refused',
    upload: 'deck.jpg',
    answer: { success: false, error: 'Too late', isUnanswered: false },
    sent: 1,
    id: null,
    told: 'Too late',
  },
  {
    name: 'has an empty answer',
    upload: 'deck.jpg',
    answer: { success: true, data: {} },
    sent: 1,
    id: null,
    told: 'Error',
  },
])('work completed $name', async ({ upload, answer, sent, id, told }) => {
  vi.mocked(uploadWithSignedUrl).mockImplementation(async () => {
    if (upload instanceof Error) throw upload
    return upload
  })
  vi.mocked(runMutation).mockResolvedValue(answer as never)
  has({ comment: 'Same' })
  RouteStore.pushModal('/siteDiary/:id/quantities/actuals', { id: '1' })
  const pages = RouteStore.navigationStack.length
  const tell = vi.spyOn(MessageService, 'addMessage').mockReturnValue(null)
  await saveActualQuantity(
    { amount: 83, comment: 'Same', addImages: [picture], removeImages: [] },
    { comment: 'Same' },
    'form',
  )

  expect(vi.mocked(runMutation).mock.calls.map(([, { variables }]) => variables)).toEqual(
    Array(sent).fill({
      input: { amount: 83, addImages: ['deck.jpg'], removeImages: [] },
      siteDiaryIdentifier: { orderDbId: 4101, date: DATE },
    }),
  )
  expect(SiteDiaryStore.siteDiaryDBId).toBe(id)
  expect(RouteStore.navigationStack.length).toBe(id ? pages - 1 : pages)
  expect(tell.mock.calls.map(([{ text }]) => text)).toEqual(
    told ? [`Unable to save work completed: ${told}.`] : [],
  )
})

test.each([
  {
    name: 'only a comment is added',
    own: { amount: 31, comment: 'Rain' },
    asked: false,
    sent: { comment: 'Rain' },
  },
  { name: 'both have counted, and theirs counts', own: { amount: 20, comment: '' }, asked: true, sent: {} },
])('a colleague’s 77 stays where $name', async ({ own, asked, sent }) => {
  vi.mocked(runMutation).mockResolvedValue(saved as never)
  has({ amount: 77, comment: null })
  const saving = saveActualQuantity({ ...own, addImages: [], removeImages: [] }, { amount: 31 }, own.comment)
  if (asked) {
    await vi.waitFor(() => expect(DialogStore.settings?.rawBody).toContain('77'))
    void DialogStore.confirm(DialogStore.shown!)
  }
  await saving
  const [[, { variables }]] = vi.mocked(runMutation).mock.calls as unknown as [[never, { variables: object }]]
  expect(variables).toMatchObject({ input: { addImages: [], removeImages: [], ...sent } })
  expect((variables as { input: object }).input).not.toHaveProperty('amount')
})

test('an amount whose answer was lost goes out anew over what a colleague has made of it since', async () => {
  vi.mocked(runMutation).mockResolvedValue({ success: false, isUnanswered: true })
  const save = () =>
    saveActualQuantity({ amount: 31, comment: '', addImages: [], removeImages: [] }, { amount: 20 }, 'lost')
  has({ amount: 20, comment: null })
  await save()
  has({ amount: 77, comment: null })
  const saving = save()
  await vi.waitFor(() => expect(DialogStore.settings?.rawBody).toContain('77'))
  DialogStore.cancel(DialogStore.shown!)
  await saving
  const names = vi.mocked(runMutation).mock.calls.map(([, { sending }]) => sending.idempotencyKey)
  expect(names.map((name) => name === names[0])).toEqual([true, true, false, false])
})

test('an item without a rate has its material’s, and comes back to the form as it was', () => {
  DataStore.materials.setData([{ id: 301, name: 'Sand', rate: 48 }])
  const values = {
    ...newLegacyItem(null),
    material: { value: '301', primary: 'Sand' },
    workItemCode: { value: '7', primary: 'C-7', secondary: 'Concrete' },
    docketDate: DATE,
    rate: '',
  }
  const item = materialTransactionFromForm(values)
  expect(item).toMatchObject({ material: { id: 301, name: 'Sand' }, rate: 48, docket: null })
  expect(materialTransactionToForm({ ...item, id: '_1' }, DATE)).toMatchObject({
    material: values.material,
    workItemCode: { value: '7', primary: 'C-7' },
    docketDate: DATE,
    rate: 48,
  })
})
