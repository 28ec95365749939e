import { getSiteDiary } from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { readSiteDiary } from '#/sitediary/readSiteDiary'
import { encodeGlobalId } from '#/util/globalId'
import type { Diary } from '../../models/Diary'
import type { SavedQuantity } from './ActualQuantityForm'

/** What the day has of the order's output by now; `DayQuantity` shows it from then on. */
export async function readDayQuantity({
  siteDiaryDBId: id,
  order,
  date,
}: Diary): Promise<SavedQuantity | null | undefined> {
  if (id) return (await readAnew(getSiteDiary, { id, date })).siteDiary?.outputActual
  const answer = await readSiteDiary({ orderId: encodeGlobalId('Order', order.id)!, date })
  return answer.supervisorSiteDiary?.outputActual
}

/** What people read of it. */
export const tellDayQuantity = (quantity: SavedQuantity | null | undefined): object => ({
  amount: quantity?.amount ?? 0,
  comment: quantity?.comment || null,
  images: (quantity?.images ?? []).map(({ id }) => id).sort(),
})
