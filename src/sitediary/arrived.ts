import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import type { DiaryAnswer } from './refreshSiteDiary'

type Input = SupervisorSaveSiteDiaryInput
type List<Item> = readonly Item[] | null | undefined

const isSameText = (one: string | null | undefined, other: string | null | undefined) =>
  (one || null) === (other || null)
const isThere = <Item>(item: Item | undefined): item is Item => item !== undefined

const repeatable: readonly (keyof Input)[] = [
  'additionalQuestions',
  'linkTimesheets',
  'manualWeather',
  'unlinkTimesheets',
  'updateMaterialTransactions',
  'updateNotes',
  'updateTimesheets',
]
/** Whether it comes to the same when the server carries it out twice. */
export const isRepeatable = (input: Input): boolean =>
  Object.keys(input).every((section) => repeatable.includes(section as keyof Input))

/** What a save has added to a diary that was `before`, by its sections; undefined stands for a record that is missing. */
function findAdded(input: Input, before: DiaryAnswer | null, now: DiaryAnswer) {
  const known = JSON.stringify(before)
  const find = <Sent, There extends { id: string }>(
    sent: List<Sent>,
    there: List<There>,
    isSame: (sent: Sent, there: There) => boolean,
  ): (There | undefined)[] => {
    const left = (there ?? []).filter(({ id }) => !known.includes(JSON.stringify(id)))
    return (sent ?? []).map((one) => {
      const place = left.findIndex((each) => isSame(one, each))
      return place < 0 ? undefined : left.splice(place, 1)[0]
    })
  }
  const diary = now.supervisorSiteDiary
  return {
    notes: find(
      input.addNotes,
      diary?.notes,
      (sent, note) => isSameText(sent.description, note.description) && !sent.attachment === !note.attachment,
    ),
    items: find(
      input.addMaterialTransactions,
      diary?.materialTransactions,
      (sent, item) =>
        sent.materialId === item.material?.id &&
        sent.quantity === item.quantity &&
        isSameText(sent.comments, item.comments),
    ),
    progress: find(
      input.addOrderActivityActuals,
      diary?.orderActivityActuals,
      (sent, entry) =>
        sent.activityId === entry.activity?.id &&
        sent.amount === entry.amount &&
        isSameText(sent.comment, entry.comment),
    ),
    timesheets: find(
      input.addTimesheets,
      now.supervisorTimesheets?.timesheets,
      (sent, { siteDiaryId, worker }) => !!siteDiaryId && Number(sent.workerId) === worker?.workerId,
    ),
    // Of records that were there already. A stored picture's address tells the path under which it was sent.
    pictures: find(
      [...(input.updateOrderActivityActuals ?? []), input.quantity].flatMap((one) => one?.addImages ?? []),
      [...(diary?.orderActivityActuals ?? []), diary?.outputActual].flatMap((one) => one?.images ?? []),
      (path, { url }) => !!url && decodeURIComponent(url).includes(path),
    ),
  }
}

/** Whether the server has carried out a save that adds or removes something. Others may be sent twice. */
export function hasArrived(input: Input, before: DiaryAnswer | null, now: DiaryAnswer): boolean {
  const added = Object.values(findAdded(input, before, now)).flat()
  const removed = [input.removeNotes, input.removeMaterialTransactions, input.removeOrderActivityActuals]
  const removedIds = removed.flatMap((ids) => ids ?? [])
  const text = JSON.stringify(now)
  return (
    added.length + removedIds.length > 0 &&
    added.every(isThere) &&
    !removedIds.some((id) => text.includes(JSON.stringify(id)))
  )
}

/** What a save has left at the server that its supervisor believes to have failed, and has changed since. */
export type Leftover = ReturnType<typeof leftoverOf>

export function leftoverOf(input: Input, before: DiaryAnswer | null, now: DiaryAnswer) {
  const { notes, items, progress, timesheets } = findAdded(input, before, now)
  const idsOf = (records: readonly ({ id: string } | undefined)[]) =>
    records.filter(isThere).map(({ id }) => id)
  return {
    removeNotes: idsOf(notes),
    removeMaterialTransactions: idsOf(items),
    removeOrderActivityActuals: idsOf(progress),
    timesheets: timesheets.filter(isThere),
  }
}

/**
 * The same save, in place of what is left of the earlier one. A timesheet is changed: it would stay when it was taken out
 * of its diary.
 */
export function inPlaceOf({ timesheets, ...removals }: Leftover, input: Input): Input {
  const left = [...timesheets]
  const addTimesheets: Input['addTimesheets'] = []
  const updateTimesheets: Input['updateTimesheets'] = []
  for (const timesheet of input.addTimesheets ?? []) {
    const place = left.findIndex(({ worker }) => worker?.workerId === Number(timesheet.workerId))
    const [written] = place < 0 ? [] : left.splice(place, 1)
    const { date: _, workerId: _worker, clientId: _client, projectId: _project, ...changes } = timesheet
    if (written) updateTimesheets.push({ ...changes, timesheetId: written.id })
    else addTimesheets.push(timesheet)
  }
  return {
    ...input,
    ...Object.fromEntries(Object.entries(removals).filter(([, ids]) => ids.length > 0)),
    ...(updateTimesheets.length > 0 && { addTimesheets, updateTimesheets }),
  }
}
