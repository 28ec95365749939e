/*
 * Applies one input to a site diary, section by section, and answers with the global ids of what
 * it created. Timesheets and material transactions go to the work as soon as they are met, while
 * notes and progress are first built as whole lists and handed to `changeDiary` together at the
 * end. A failing check throws a refusal, which can come after earlier sections were written;
 * nothing here takes those back, so all or nothing has to be kept around the call.
 */
import type {
  AddMaterialTransactionInput,
  SiteDiaryQuantityInput,
  SupervisorSaveSiteDiaryInput,
  UpdateMaterialTransactionInput,
} from '#/data/dashboard/documents'
import { Refusal } from '../http'
import type { DiaryProgress, MaterialTransaction, SiteDiary, StoredImage } from '../world'
import { changeDiary, linkTimesheets, unlinkTimesheets } from '../world/diaries'
import { addTimesheet, changeTimesheet } from '../world/timesheets'
import { storedFile, type Context } from './context'
import { databaseId, databaseIds, globalId, optionalId } from './ids'
import { newTimesheet, timesheetFields } from './types/timesheets'

/** Writes the sections that an input names, and tells the ids of what is new. */
export function saveSections(context: Context, diary: SiteDiary, input: SupervisorSaveSiteDiaryInput) {
  const { work, caller } = context
  const newTimesheetIds = (input.addTimesheets ?? []).map((timesheet) => {
    const { orderId, id } = diary
    const added = newTimesheet(context, timesheet)
    // Order and diary stand after the spread, so a new timesheet belongs to this diary whatever
    // the input said.
    return addTimesheet(work, caller.user, { ...added, orderId, siteDiaryId: id }).id
  })
  for (const { timesheetId, ...changes } of input.updateTimesheets ?? [])
    changeTimesheet(
      work,
      caller.user,
      databaseId(timesheetId, 'Timesheet'),
      timesheetFields(context, changes),
    )
  linkTimesheets(work, diary, databaseIds(input.linkTimesheets, 'Timesheet'))
  unlinkTimesheets(work, diary, databaseIds(input.unlinkTimesheets, 'Timesheet'))

  const notes = saveNotes(context, diary, input)
  const progress = saveProgress(context, diary, input)
  const newMaterialTransactionIds = saveMaterialTransactions(context, diary, input)
  if (input.quantity) saveQuantity(context, diary, input.quantity)
  const { manualWeather, additionalQuestions } = input
  // Until here the new notes and progress exist only as lists. Weather told as null is passed on,
  // which empties it, whereas null questions leave the answers alone.
  changeDiary(work, caller.user, diary, {
    notes: notes.all,
    progress: progress.all,
    ...(manualWeather !== undefined && { manualWeather }),
    ...(additionalQuestions && { answers: jsonText(additionalQuestions.answers) }),
  })
  return {
    id: globalId('SiteDiary', diary.id),
    newTimesheetIds: newTimesheetIds.map((id) => globalId('Timesheet', id)),
    newNoteIds: notes.newIds.map((id) => globalId('SiteDiaryNote', id)),
    newMaterialTransactionIds: newMaterialTransactionIds.map((id) => globalId('MaterialTransaction', id)),
    newOrderActivityActualsImages: progress.changed.map(({ id, added }) => ({
      orderActivityActualId: globalId('OrderActivityActual', id),
      newImages: added.map((image) => ({ id: globalId('StoredImage', image.id), filePath: image.file })),
    })),
  }
}

/** How much of the order's output was done that day; only what is told changes. */
export function saveQuantity(context: Context, diary: SiteDiary, input: SiteDiaryQuantityInput): SiteDiary {
  const { work, caller } = context
  const { quantity } = diary
  // The first save makes an id and later ones keep it. With 5 stored, an input that holds only a
  // comment keeps the 5, but an amount of 0 counts as told and replaces it.
  return changeDiary(work, caller.user, diary, {
    quantity: {
      id: quantity?.id ?? work.newId(),
      amount: amountOf(input.amount ?? quantity?.amount ?? 0),
      comment: input.comment ?? quantity?.comment ?? '',
      images: changeImages(context, quantity?.images ?? [], input).images,
    },
  })
}

/**
 * Gives the diary's whole new list: the kept notes in their old order, then the added ones.
 * Removal is applied before the updates, so a note named in both is gone.
 */
function saveNotes(context: Context, { notes }: SiteDiary, input: SupervisorSaveSiteDiaryInput) {
  const file = (path: string | null | undefined) => (path ? storedFile(context, path) : null)
  const removed = databaseIds(input.removeNotes, 'SiteDiaryNote')
  needAll(notes, removed, 'note')
  const updates = new Map(
    (input.updateNotes ?? []).map((update) => [databaseId(update.id, 'SiteDiaryNote'), update]),
  )
  // The updates are only looked up by the notes that are kept, so an id of no note in this diary
  // would pass unnoticed without this check.
  needAll(notes, [...updates.keys()], 'note')
  const added = (input.addNotes ?? []).map(({ description, attachment }) => {
    // An empty text counts as nothing, just as null does; one of the two fields is enough.
    if (!description && !attachment) throw new Refusal(400, 'The note is empty')
    return { id: context.work.newId(), description: description ?? null, attachment: file(attachment) }
  })
  const kept = notes
    .filter(({ id }) => !removed.includes(id))
    .map((note) => {
      // A note without an update yields undefined for both fields and stays as it is. In an
      // update, undefined leaves a field alone, while a null or empty attachment takes the file
      // off.
      const { description, attachment } = updates.get(note.id) ?? {}
      return {
        ...note,
        ...(description !== undefined && { description }),
        ...(attachment !== undefined && { attachment: file(attachment) }),
      }
    })
  return { all: [...kept, ...added], newIds: added.map(({ id }) => id) }
}

/**
 * Besides the whole new list it returns `changed`, with the images that each updated or added
 * entry gained, so that the caller can tell their new ids. An entry without new images is listed
 * too, with none.
 */
function saveProgress(context: Context, { progress }: SiteDiary, input: SupervisorSaveSiteDiaryInput) {
  const { work } = context
  const removed = databaseIds(input.removeOrderActivityActuals, 'OrderActivityActual')
  needAll(progress, removed, 'progress entry')
  const changed: { id: number; added: StoredImage[] }[] = []
  const updated = new Map<number, DiaryProgress>()
  for (const update of input.updateOrderActivityActuals ?? []) {
    const id = databaseId(update.id, 'OrderActivityActual')
    const [entry] = needAll(progress, [id], 'progress entry')
    const { images, added } = changeImages(context, entry.images, update)
    // The old entry comes first, so what an update cannot name, such as the activity, stays. An
    // amount of 0 is stored; null keeps the old one.
    updated.set(id, {
      ...entry,
      images,
      amount: amountOf(update.amount ?? entry.amount),
      comment: update.comment ?? entry.comment,
    })
    changed.push({ id, added })
  }
  const entries = (input.addOrderActivityActuals ?? []).map((entry): DiaryProgress => {
    const { images, added } = changeImages(context, [], entry)
    const id = work.newId()
    changed.push({ id, added })
    const { id: activityId } = work.activities.need(databaseId(entry.activityId, 'Activity'))
    return { id, activityId, images, amount: amountOf(entry.amount), comment: entry.comment ?? '' }
  })
  const kept = progress
    .filter(({ id }) => !removed.includes(id))
    .map((entry) => updated.get(entry.id) ?? entry)
  return { all: [...kept, ...entries], changed }
}

/**
 * Unlike notes and progress, these rows lie in a table of their own and are written right here;
 * only the ids of the added ones go back.
 */
function saveMaterialTransactions(
  context: Context,
  diary: SiteDiary,
  input: SupervisorSaveSiteDiaryInput,
): number[] {
  const { work, caller } = context
  // Narrowed to this diary, so that `needAll` refuses the id of an item that exists but belongs to
  // another diary.
  const items = work.materialTransactions.where(({ siteDiaryId }) => siteDiaryId === diary.id)
  const removed = databaseIds(input.removeMaterialTransactions, 'MaterialTransaction')
  needAll(items, removed, 'chargeable item')
  removed.forEach((id) => work.materialTransactions.remove(id))

  for (const update of input.updateMaterialTransactions ?? []) {
    const [item] = needAll(items, [databaseId(update.id, 'MaterialTransaction')], 'chargeable item')
    work.materialTransactions.change(item.id, {
      ...materialFields(context, update),
      capturedDocketIds: saveDocket(context, item.capturedDocketIds, update),
      modifiedAt: work.stamp(),
      modifiedBy: caller.userId,
    })
  }
  return (input.addMaterialTransactions ?? []).map((item) => {
    const now = work.stamp()
    // The plain values are defaults, and the spread of `materialFields` below replaces those that
    // are told. A quantity of -1 is therefore refused, although it also stands here unchecked, and
    // an item without a rate gets 0.
    return work.materialTransactions.add({
      orderId: diary.orderId,
      orderRoleId: null,
      siteDiaryId: diary.id,
      materialId: databaseId(item.materialId, 'Material'),
      quantity: item.quantity,
      rate: 0,
      assetId: null,
      supplierId: null,
      activityId: null,
      comments: '',
      createdAt: now,
      createdBy: caller.userId,
      modifiedAt: now,
      modifiedBy: null,
      ...materialFields(context, item),
      capturedDocketIds: saveDocket(context, [], item),
    }).id
  })
}

function materialFields(
  { work }: Context,
  input: AddMaterialTransactionInput | UpdateMaterialTransactionInput,
): Partial<MaterialTransaction> {
  const { materialId, quantity, rate, comments, assetId, supplierId, activityId } = input
  // Spreading undefined or false adds no key, so a field that is not told never overwrites the
  // stored one. Material and quantity cannot be emptied, as null is skipped; a null rate becomes
  // 0, null comments become an empty text, and the other ids become null.
  return {
    ...(materialId && { materialId: work.materials.need(databaseId(materialId, 'Material')).id }),
    ...(quantity != null && { quantity: amountOf(quantity) }),
    ...(rate !== undefined && { rate: amountOf(rate ?? 0) }),
    ...(comments !== undefined && { comments: comments ?? '' }),
    ...(assetId !== undefined && { assetId: optionalId(assetId, 'Asset') }),
    ...(supplierId !== undefined && { supplierId: optionalId(supplierId, 'Supplier') }),
    ...(activityId !== undefined && { activityId: optionalId(activityId, 'Activity') }),
  }
}

/** A docket goes when its picture is emptied and neither a number nor a date is told. */
/** Changes the first docket: the app shows no other. */
function saveDocket(
  context: Context,
  docketIds: readonly number[],
  {
    docketFilePath,
    docketNumber,
    docketDate,
  }: Pick<AddMaterialTransactionInput, 'docketFilePath' | 'docketNumber' | 'docketDate'>,
): readonly number[] {
  const { capturedDockets } = context.work
  const [docketId, ...others] = docketIds
  // Has to come before the next check, which undefined would pass as well: an update of the
  // quantity alone would then lose its docket.
  if (docketFilePath === undefined && docketNumber === undefined && docketDate === undefined) return docketIds
  // Drops the id from the item's list; the docket's own row is not touched here.
  if (!docketFilePath && !docketNumber && !docketDate) return others
  const changes = {
    ...(docketFilePath !== undefined && {
      picture: docketFilePath ? storedFile(context, docketFilePath) : null,
    }),
    ...(docketNumber !== undefined && { number: docketNumber ?? '' }),
    ...(docketDate !== undefined && { date: docketDate }),
  }
  // An item without dockets has no first id, so one is added, with defaults for what is not told.
  const docket = docketId
    ? capturedDockets.change(docketId, changes)
    : capturedDockets.add({ number: '', date: null, comments: null, picture: null, ...changes })
  return [docket.id, ...others]
}

/**
 * `images` is the whole list after the change and `added` only its new part. An id to remove that
 * matches no image is passed over, while a path that `storedFile` does not accept refuses the
 * whole change.
 */
function changeImages(
  context: Context,
  images: StoredImage[],
  { addImages, removeImages }: Pick<SiteDiaryQuantityInput, 'addImages' | 'removeImages'>,
) {
  const removed = databaseIds(removeImages, 'StoredImage')
  const added = (addImages ?? []).map((path) => ({
    id: context.work.newId(),
    file: storedFile(context, path),
  }))
  return { images: [...images.filter(({ id }) => !removed.includes(id)), ...added], added }
}

/**
 * Finds the rows in the order of the ids, one for each, so a caller with a single id can take the
 * first. No ids give an empty list.
 */
function needAll<Row extends { id: number }>(rows: Row[], ids: number[], what: string): Row[] {
  return ids.map((id) => {
    const found = rows.find((row) => row.id === id)
    if (!found) throw new Refusal(404, `The site diary has no such ${what}`)
    return found
  })
}

function amountOf(value: number): number {
  if (value < 0) throw new Refusal(400, 'An amount cannot be negative')
  return value
}

/**
 * Parses only to check: the text is kept as it was sent, spaces and key order included. An empty
 * text is refused too.
 */
function jsonText(text: string): string {
  try {
    JSON.parse(text)
    return text
  } catch {
    throw new Refusal(400, 'The answers are not JSON')
  }
}
