import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'

/** Which of the day's diaries is open: they look alike. */
export const DiaryOrder = ({ order }: Pick<SupervisorSiteDiaryFragment, 'order'>) =>
  order && <p className="body-1">{`#${order.orderId} ${order.name ?? ''}`}</p>
