import type { ListedSiteDiary, Order } from '#/data/queryapi/records'
import { minutesFrom, MINUTES_PER_DAY } from '#/util/typedTimes'
import { formatDurationHours } from '../models/diaryTime'
import { scheduleOf } from '../models/OrderTaskStore'
import type { SiteDiaryDraft } from '../loading/drafts'

export type SiteDiaryListStatus = 'approved' | 'submitted' | 'saved' | 'new'

/** What the list shows of a diary, or of an order that has none yet. */
export interface DiaryCard {
  orderId: number
  orderDescription?: string | null
  clientName?: string
  projectName?: string
  status: SiteDiaryListStatus
  workers?: number
  /** Minutes from the midnight of the day. */
  start?: number
  end?: number
  /** As it is shown. */
  duration?: string | null
}

const statusOf = ({ submitted_at, client_signature }: ListedSiteDiary): SiteDiaryListStatus =>
  !submitted_at ? 'saved' : client_signature ? 'approved' : 'submitted'

export const cardOfDraft = ({ item }: SiteDiaryDraft): DiaryCard => ({
  orderId: item.order.id,
  orderDescription: item.order.description,
  clientName: item.summary.client?.name,
  projectName: item.summary.project?.name,
  workers: item.totalWorkers,
  start: item.earliestShift,
  end: item.latestShift,
  duration: item.totalTime,
  status: 'saved',
})

export function cardOfDiary(diary: ListedSiteDiary): DiaryCard {
  const { order, client, project, total_time, timesheets } = diary
  const minutes = (time: string) => minutesFrom(diary.site_diary_date.slice(0, 10), time)
  return {
    orderId: order.id,
    orderDescription: order.description,
    clientName: client?.name,
    projectName: project?.name,
    workers: new Set(timesheets.map(({ user }) => user.id)).size,
    ...(timesheets.length > 0 && {
      start: Math.min(...timesheets.map(({ start_datetime }) => minutes(start_datetime))),
      end: Math.max(...timesheets.map(({ end_datetime }) => minutes(end_datetime))),
      duration: `${total_time} H`,
    }),
    status: statusOf(diary),
  }
}

/** What was planned for a day, "YYYY-MM-DD". */
export function cardOfOrder(
  { id, description, client, project, order_tasks }: Order,
  date: string,
): DiaryCard {
  const planned = order_tasks.flatMap(({ start_time, end_time, dates_allocated = [] }) => {
    const count = dates_allocated.find((day) => day.date.slice(0, 10) === date)?.allocated_count
    if (count === undefined || !start_time || !end_time) return []
    return [{ ...scheduleOf({ start_time, end_time }), count }]
  })
  const sum = (valueOf: (task: (typeof planned)[number]) => number) =>
    planned.reduce((total, task) => total + valueOf(task), 0)
  return {
    orderId: id,
    orderDescription: description,
    clientName: client?.name,
    projectName: project?.name,
    workers: sum(({ count }) => count),
    start: Math.min(MINUTES_PER_DAY, ...planned.map(({ start }) => start)),
    end: Math.max(0, ...planned.map(({ end }) => end)),
    duration: formatDurationHours(sum(({ total, count }) => total * count)),
    status: 'new',
  }
}

/** The text may stand in any of the names, or be a part of the order's number. */
export const cardHolds = (card: DiaryCard, search: string): boolean =>
  [card.clientName, card.projectName, card.orderDescription, String(card.orderId)].some((text) =>
    text?.toLowerCase().includes(search),
  )
