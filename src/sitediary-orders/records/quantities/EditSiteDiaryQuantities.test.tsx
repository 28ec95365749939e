import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import type { RouteProps } from '#/state/navigation/matchRoute'
import type { DiaryOrder } from '../../models/diaryRecords'
import { DiaryEditing } from '../../editing/DiaryEditing'
import { emptyDiary } from '../../models/Diary'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { EditSiteDiaryQuantities } from './EditSiteDiaryQuantities'

vi.mock('#/data/dashboard/useCachedQuery', () => ({ useCachedQuery: vi.fn() }))
vi.mock('../../parts/SiteDiaryLoader', () => ({
  SiteDiaryLoader: ({ children }: { children: object }) => children,
}))

test('what was written without a connection stays when the server is asked again', () => {
  const diary = emptyDiary({ id: 4101 } as DiaryOrder, '2027-05-03')
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  const data = { order: { quantities: { output: { expectedAmount: 180 } } } }
  const answer = (loading: boolean) => vi.mocked(useCachedQuery).mockReturnValue({ data, loading } as never)
  const route = { match: { params: { id: '1' } } } as RouteProps<'/siteDiary/:id/quantities/actuals'>
  const page = () => <EditSiteDiaryQuantities {...route} />
  answer(false)
  const { rerender } = render(page())
  fireEvent.change(screen.getByLabelText(/Comment/), { target: { value: 'The first pour' } })
  answer(true)
  rerender(page())
  expect(screen.getByLabelText(/Comment/)).toHaveProperty('value', 'The first pour')
})
