import type { User } from '#/data/queryapi/records'
import type { BlockTime } from './diaryTime'

export interface Named {
  id: number
  name: string
}

/** Payable work adds its minutes, other work takes none. */
export interface DiaryActivity extends Named {
  timeModifier: number
}

/** One timed activity or break. Its times are "YYYY-MM-DDTHH:mm" by the site's clock, so that they compare as texts. */
export interface DiaryActivityEntry {
  /** Of one that the server has. */
  id?: number
  start_datetime: string
  end_datetime: string
  activity: DiaryActivity
}

export interface TimeBlockWorkItem {
  code: { id: number; code: string | null; label: string }
  /** From the start of the block, for as many hours as are booked. */
  time: BlockTime
}

/** All hours that are booked for codes. */
export const bookedMinutes = (workItems: readonly TimeBlockWorkItem[]): number =>
  workItems.reduce((total, { time }) => total + time.total, 0)

/** One worker's work in one order task. */
export interface TimeBlock {
  worker: { id: number; name: string; avatar: string | null }
  time: BlockTime
  /** Absent for a worker who was added by hand. */
  allocation?: { id: number }
  /** The one that the server has of it already. */
  timesheet?: {
    id: number
    isApproved: boolean
    createdBy: Named
    modifiedBy: Named
    /** By which a later change of it is known. */
    said?: string
  } | null
  workItems: readonly TimeBlockWorkItem[]
  allowances: readonly Named[]
  /** For tenants who have work told by its activities. */
  activities?: readonly DiaryActivityEntry[]
  asset?: (Named & { profile_image: string | null }) | null
  /** Of a timesheet that has several: they are sent back as they came. */
  otherAssets?: readonly Named[]
}

export const workerOf = (user: Pick<User, 'id' | 'full_name' | 'user_pic'>): TimeBlock['worker'] => ({
  id: user.id,
  name: user.full_name,
  avatar: user.user_pic,
})

/** By code units: upper-case letters come before lower-case ones. Sorts the list itself. */
export const sortTimeBlocksByWorkerName = <Block extends Pick<TimeBlock, 'worker'>>(
  blocks: Block[],
): Block[] =>
  blocks.sort(({ worker: one }, { worker: other }) =>
    one.name < other.name ? -1 : one.name > other.name ? 1 : 0,
  )
