/*
 * Takes one record out of a list of a diary by handing `decideAgain` a set of callbacks that all
 * judge a freshly read diary through the same lookup. The list picks both the name of the deletion
 * and the section of the save that carries the id.
 */
import type { SaveResult } from '#/data/dashboard/runMutation'
import { decideAgain } from '#/data/writing/asShown'
import { textOf } from '#/state/edits'
import { unseenSignature } from './diaryContent'
import { findAgain } from './findAgain'
import { type DiaryAnswer, readSiteDiary } from './readSiteDiary'
import { saveSiteDiary } from './saveSiteDiary'
import type { Opening } from './sectionChange'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** The lists of a diary from which a record can be taken out, each with its section of a save. */
const removals = {
  notes: { name: 'noteDeletion', section: 'removeNotes' },
  materialTransactions: { name: 'diaryItemDeletion', section: 'removeMaterialTransactions' },
  orderActivityActuals: { name: 'progressDeletion', section: 'removeOrderActivityActuals' },
} as const
export type DiaryList = keyof typeof removals

export type Removed = SaveResult & { isChanged?: boolean }

/** Deletes a record as its supervisor has `seen` it. What somebody else has deleted by now is deleted. */
export function removeRecord(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  list: DiaryList,
  seen: { id: string },
  { draft, signers, seen: opened }: Pick<Opening, 'draft' | 'signers' | 'seen'>,
): Promise<Removed> {
  const { name, section } = removals[list]
  const rowsOf = (answer: DiaryAnswer | null): readonly { id: string }[] =>
    answer?.supervisorSiteDiary?.[list] ?? []
  // The rows of the opened diary go along, since a record can have another id by now. A diary
  // without an answer counts as an empty list.
  const find = (answer: DiaryAnswer) => findAgain(rowsOf(answer), seen, rowsOf(opened))
  return decideAgain<DiaryAnswer, SaveResult>({
    name,
    shown: seen,
    read: () => readSiteDiary(siteDiaryIdentifier),
    // The shown id is laid over the one found, so a new id alone makes no difference from `shown`.
    show: (newest) => ({ ...find(newest), id: seen.id }),
    objection: (newest) => unseenSignature(newest, signers),
    isDone: (newest) => !find(newest),
    send(newest) {
      // The `!` holds only while `isDone` is false for this same diary.
      const { id } = find(newest)!
      const show = (diary: Record<DiaryList, readonly { id: string }[] | null>) => ({
        [list]: diary[list]?.filter((one) => one.id !== id),
      })
      const saving = { draft, newest, show, over: textOf(seen) }
      return saveSiteDiary(siteDiaryIdentifier, { [section]: [id] }, saving)
    },
  })
}
