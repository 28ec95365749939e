import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

export interface SummarySectionProps {
  order: OrderStore
  canEdit: boolean
  onOrderChanged: () => void
}

/** The open diary, as the addresses of its pages have it. */
export const openId = (): string => SiteDiaryStore.siteDiarySummary.id ?? ''
