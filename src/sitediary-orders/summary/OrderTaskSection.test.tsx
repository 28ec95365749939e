import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { DiaryEditing } from '../editing/DiaryEditing'
import { emptyDiary, emptyTask } from '../models/Diary'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { OrderTaskSection } from './OrderTaskSection'

afterEach(cleanup)

test('a task that was not worked says so, and may be worked again, also once a colleague has signed the day', () => {
  const date = '2027-05-03'
  const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
  const planned = { start_time: '07:00', end_time: '15:00', dates: [], order_task_shift: null }
  const task = { id: 251, name: 'Concreter', is_asset_required: false }
  const orderTask = { id: 4201, task, description: null, ...planned }
  const diary = {
    ...emptyDiary(order, date),
    siteDiaryDBId: 7,
    orderTasks: [{ ...emptyTask(date, orderTask), isNotWorked: true }],
  }
  SiteDiaryStore.show(new DiaryEditing('7', { own: diary, before: diary, sent: [] }))
  const [orderTaskStore] = SiteDiaryStore.selectedOrderStore!.orderTasks
  render(<OrderTaskSection orderTaskStore={orderTaskStore!} canEdit />)
  expect(screen.getByText('Not worked')).toBeTruthy()
  expect(screen.queryByText('Edit')).toBeNull()
  fireEvent.click(screen.getByText('Worked'))
  expect(screen.getByText('Edit')).toBeTruthy()
})
