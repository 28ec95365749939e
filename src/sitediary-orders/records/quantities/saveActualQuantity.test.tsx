import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { runMutation } from '#/data/dashboard/runMutation'
import { uploadWithSignedUrl } from '#/data/files/pictureUploads'
import { type DiaryAnswer, readSiteDiary } from '#/sitediary/readSiteDiary'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import type { DiaryOrder } from '../../models/diaryRecords'
import { DiaryEditing } from '../../editing/DiaryEditing'
import { emptyDiary } from '../../models/Diary'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { saveActualQuantity } from './saveActualQuantity'

vi.mock('#/data/dashboard/runMutation', () => ({ runMutation: vi.fn() }))
vi.mock('#/sitediary/readSiteDiary', () => ({ readSiteDiary: vi.fn() }))
vi.mock('#/data/files/pictureUploads', () => ({ uploadWithSignedUrl: vi.fn() }))

const noDiary = { supervisorSiteDiary: null } as DiaryAnswer

beforeEach(() => {
  const diary = emptyDiary({ id: 4101 } as DiaryOrder, '2027-05-03')
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  vi.mocked(readSiteDiary).mockResolvedValue(noDiary)
})

test('work whose photo is still on its way at the logout is not reported in another’s name', async () => {
  vi.mocked(uploadWithSignedUrl).mockImplementation(async () => {
    runInAction(() => void (AppStore.session += 1))
    return 'photo.png'
  })
  const photo = new File([], 'photo.png') as never
  await saveActualQuantity({ amount: 5, comment: '', addImages: [photo], removeImages: [] }, {}, 'form')
  expect(runMutation).not.toHaveBeenCalled()
})

test('an amount of which no answer has told goes out again only over what a colleague has written since when that is meant', async () => {
  const colleagues = { supervisorSiteDiary: { id: btoa('SiteDiary:7'), outputActual: { amount: 8 } } }
  vi.mocked(runMutation)
    .mockImplementationOnce(async () => {
      vi.mocked(readSiteDiary).mockResolvedValue(colleagues as DiaryAnswer)
      return { success: false, error: 'No answer', isUnanswered: true }
    })
    .mockResolvedValue({ success: true })
  const form = { amount: 5, comment: '', addImages: [], removeImages: [] }
  const saving = saveActualQuantity(form, {}, 'another form')
  const question = await vi.waitUntil(() => DialogStore.shown)
  expect(question.settings.rawBody).toContain('8')
  await DialogStore.confirm(question)
  await saving
  const amounts = vi
    .mocked(runMutation)
    .mock.calls.map(([, options]) => (options!.variables as { input: { amount?: number } }).input.amount)
  expect(amounts).toEqual([5, undefined])
})
