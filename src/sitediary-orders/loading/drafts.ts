import { reaction } from 'mobx'
import { forgetTry } from '#/data/queryapi/writes/siteDiaries'
import { isServerId } from '#/offline/isServerId'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { noteSentFile } from '#/util/fileAt'
import { beforeSessionEnd } from '#/util/sessionEnd'
import { emptyDiary, type Diary } from '../models/Diary'
import type { EditedDiary } from '../editing/joinList'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryEditing, DiaryRecord } from '../editing/DiaryEditing'

export type SiteDiaryDraft = SavedItem<DiaryRecord>

/** The visit to the diary that is open. */
export const openEditing = (): DiaryEditing | null =>
  SiteDiaryStore.siteDiarySummary.id ? SiteDiaryStore.open : null

/** Of new diaries. The one that was changed last comes first. */
export const listSiteDiaryDrafts = (): SiteDiaryDraft[] =>
  (SiteDiaryProgressStore.findAll() as SiteDiaryDraft[]).filter(({ savedId }) => !isServerId(savedId))

/** What its user began with, as far as a draft tells that is too old to hold it. */
const planOf = (diary: Diary): Diary => ({
  ...emptyDiary(diary.order, diary.date),
  isPlan: true,
  orderTasks: diary.orderTasks.map((task) => ({
    ...task,
    timeBlocks: task.scheduledWorkers,
    isNotWorked: false,
  })),
})

/** The server tells a file by its address: after a restart as well it is the one that went out from here. */
function knowFiles({ notes, materialTransactions }: Diary): void {
  const pictures = [
    ...notes.map(({ attachment }) => attachment),
    ...materialTransactions.map(({ docket }) => docket?.image),
  ]
  for (const { s3Path } of pictures.filter((one) => !!one))
    if (s3Path && !s3Path.startsWith('http')) noteSentFile(s3Path)
}

export function readDraft(id: string): EditedDiary | null {
  const item = SiteDiaryProgressStore.get(id)?.item as DiaryRecord | undefined
  if (!item) return null
  const { before, sent = [], ...own } = item
  for (const version of [own, ...sent]) knowFiles(version)
  // It was a text once.
  return { own, before: typeof before === 'object' ? before : planOf(own), sent }
}

/** Keeps the open diary on the device. Tells whether it is there. */
export const saveSiteDiaryDraft = async (): Promise<boolean> => (await openEditing()?.keep()) ?? false
beforeSessionEnd(() => void saveSiteDiaryDraft())

const SETTLED_MS = 500

/** Whoever closes the app, or whose phone does, finds what they have changed up to the last moment. */
export const keepChanges = (): (() => void) =>
  reaction(
    () => openEditing()?.own,
    () => void saveSiteDiaryDraft(),
    { delay: SETTLED_MS },
  )

/** Signed, or given up: from here on nobody keeps it. */
export function dropDraft(id: string): void {
  SiteDiaryStore.setSummary({ id: null })
  void forgetTry(id)
  if (!SiteDiaryProgressStore.get(id)) return
  SiteDiaryProgressStore.remove(id).catch((error: unknown) =>
    console.error('[gt]: The draft of a site diary is still on the device:', error),
  )
}
