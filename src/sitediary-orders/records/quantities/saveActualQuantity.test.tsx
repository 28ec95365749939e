import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { runMutation } from '#/data/dashboard/runMutation'
import { uploadWithSignedUrl } from '#/data/pictureUploads'
import { AppStore } from '#/state/stores/AppStore'
import type { DiaryOrder } from '../../models/diaryRecords'
import { DiaryEditing } from '../../editing/DiaryEditing'
import { emptyDiary } from '../../models/Diary'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { saveActualQuantity } from './saveActualQuantity'

vi.mock('#/data/dashboard/runMutation', () => ({ runMutation: vi.fn() }))
vi.mock('#/sitediary/readSiteDiary', () => ({
  readSiteDiary: async () => ({ supervisorSiteDiary: null }),
}))
vi.mock('#/data/pictureUploads', () => ({ uploadWithSignedUrl: vi.fn() }))

test('work whose photo is still on its way at the logout is not reported in another’s name', async () => {
  const diary = emptyDiary({ id: 4101 } as DiaryOrder, '2027-05-03')
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  vi.mocked(uploadWithSignedUrl).mockImplementation(async () => {
    runInAction(() => void (AppStore.session += 1))
    return 'photo.png'
  })
  const photo = new File([], 'photo.png') as never
  await saveActualQuantity({ amount: 5, comment: '', addImages: [photo], removeImages: [] }, null, 'form')
  expect(runMutation).not.toHaveBeenCalled()
})
