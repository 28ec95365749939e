import type {
  AddTimesheetInput,
  SupervisorSaveSiteDiaryInput,
  SupervisorTimesheetFragment,
} from '#/data/dashboard/documents'
import type { FirstTry } from '#/data/writing/sendOnce'
import { t } from '#/foundation/texts/translator'
import { NoAnswer } from '#/offline/queue/outcome'
import { isMe } from '#/state/isMe'
import {
  differingFields,
  isSameVersion,
  type TimesheetVersion,
  versionOf,
} from '#/timesheets/merging/mergeTimesheets'
import { toContent } from '#/timesheets/record/fields'
import { isStoredAt } from '#/util/isStoredAt'
import { pairUp } from '#/util/pairUp'
import { itemOver, isSameItem } from './items/diaryItems'
import type { DiaryAnswer } from './readSiteDiary'

type Input = SupervisorSaveSiteDiaryInput
type List<Item> = readonly Item[] | null | undefined
interface Known {
  id: string
}

/** A section that brings something new, which must not be there twice. */
interface Adds<Value, Sent = unknown, There extends Known = Known> {
  /** What is new of it, one by one. */
  each(value: Value): List<Sent>
  /** Where it stands in the diary. */
  there(answer: DiaryAnswer): List<There>
  /** All that was sent, and nothing that others have made, as far as the diary tells. */
  isSame(sent: Sent, there: There, first: FirstTry): boolean
  /** The diary doesn't tell who made it. */
  isAnonymous?: true
  /** Two supervisors may have meant the same by these. Gives what the other one has added, in words. */
  alike?(sent: Sent, there: There): string | false | null | undefined
  /** The same save, changed since, over what has arrived of the earlier one. */
  over(value: Value, arrived: readonly There[]): Input
}

type Section<Value> =
  /** Carried out twice, it comes to the same. */
  | 'sets'
  /** Takes away the records of these ids. */
  | 'removes'
  | Adds<Value>

const adds = <Value, Sent, There extends Known>(how: Adds<Value, Sent, There>): Adds<Value> => how

const isSameText = (one: string | null | undefined, other: string | null | undefined) =>
  (one || null) === (other || null)

interface Image extends Known {
  url: string | null
}
interface ImageChanges {
  addImages?: string[] | null
  removeImages?: (string | number)[] | null
}
const imagesOver = ({ addImages, removeImages }: ImageChanges, arrived: List<Image>): ImageChanges => ({
  addImages: (addImages ?? []).filter((path) => !arrived?.some(({ url }) => isStoredAt(url, path))),
  removeImages: [
    ...(removeImages ?? []),
    ...(arrived ?? [])
      .filter(({ url }) => !addImages?.some((path) => isStoredAt(url, path)))
      .map(({ id }) => id),
  ],
})

const isOfSameShift = (sent: AddTimesheetInput, there: SupervisorTimesheetFragment) =>
  there.worker?.workerId === Number(sent.workerId) &&
  isSameText(there.trackingAllocation?.id, sent.allocationId as string)

/** Written by this supervisor since, for the same shift, with the same hours. */
const isSameTimesheet = (sent: AddTimesheetInput, there: SupervisorTimesheetFragment, { since }: FirstTry) =>
  isMe(there.createdBy) &&
  Date.parse(there.createdAt ?? '') >= since &&
  isOfSameShift(sent, there) &&
  isSameVersion(versionOf(sent), versionOf(toContent(there)))

/** How each section of a save is known again in the diary when nobody has heard whether it has arrived. */
const sections: { readonly [Name in keyof Input]-?: Section<NonNullable<Input[Name]>> } = {
  manualWeather: 'sets',
  additionalQuestions: 'sets',
  linkTimesheets: 'sets',
  unlinkTimesheets: 'sets',
  updateTimesheets: 'sets',
  updateMaterialTransactions: 'sets',
  updateNotes: 'sets',
  removeMaterialTransactions: 'removes',
  removeNotes: 'removes',
  removeOrderActivityActuals: 'removes',
  addNotes: adds({
    isAnonymous: true,
    each: (notes) => notes,
    there: ({ supervisorSiteDiary: diary }) => diary?.notes,
    isSame: (sent, note) =>
      isSameText(sent.description, note.description) && isStoredAt(note.attachment, sent.attachment),
    alike: (sent, { description }) => sent.description === description && description,
    over: (notes, arrived) => ({
      updateNotes: arrived.map(({ id }, i) => ({ description: null, attachment: null, ...notes[i], id })),
    }),
  }),
  addMaterialTransactions: adds({
    isAnonymous: true,
    each: (items) => items,
    there: ({ supervisorSiteDiary: diary }) => diary?.materialTransactions,
    isSame: isSameItem,
    alike: (sent, { material, quantity }) =>
      sent.materialId === material?.id && `${quantity} × ${material.name}`,
    over: (items, arrived) => ({
      updateMaterialTransactions: arrived.map(({ id }, i) => itemOver(id, items[i]!)),
    }),
  }),
  addOrderActivityActuals: adds({
    isAnonymous: true,
    each: (entries) => entries,
    there: ({ supervisorSiteDiary: diary }) => diary?.orderActivityActuals,
    isSame: (sent, { activity, amount, comment, images }) =>
      sent.activityId === activity?.id &&
      sent.amount === amount &&
      isSameText(sent.comment, comment) &&
      (sent.addImages ?? []).every((path) => images?.some(({ url }) => isStoredAt(url, path))),
    alike: (sent, { activity, amount }) =>
      sent.activityId === activity?.id &&
      [activity.name, amount ?? 0, activity.unitOfMeasureLabel].filter((part) => part !== null).join(' '),
    over: (entries, arrived) => ({
      updateOrderActivityActuals: arrived.map(({ id, images }, i) => {
        const { amount, comment, addImages } = entries[i]!
        return { id, amount, comment: comment ?? '', ...imagesOver({ addImages }, images) }
      }),
    }),
  }),
  // Of records that are there already only the pictures are new.
  updateOrderActivityActuals: adds({
    each: (entries) => entries.flatMap(({ addImages }) => addImages ?? []),
    there: ({ supervisorSiteDiary: diary }) =>
      diary?.orderActivityActuals?.flatMap(({ images }) => images ?? []),
    isSame: (path, { url }) => isStoredAt(url, path),
    over: ([entry], arrived) => ({
      updateOrderActivityActuals: [{ ...entry!, ...imagesOver(entry!, arrived) }],
    }),
  }),
  quantity: adds({
    each: ({ addImages }) => addImages,
    there: ({ supervisorSiteDiary: diary }) => diary?.outputActual?.images,
    isSame: (path, { url }) => isStoredAt(url, path),
    over: (quantity, arrived) => ({ quantity: { ...quantity, ...imagesOver(quantity, arrived) } }),
  }),
  addTimesheets: adds({
    each: (timesheets) => timesheets,
    there: ({ supervisorTimesheets }) =>
      supervisorTimesheets?.timesheets?.filter(({ siteDiaryId }) => siteDiaryId),
    isSame: isSameTimesheet,
    over(timesheets, arrived) {
      const written = pairUp(timesheets, arrived, isOfSameShift)
      return {
        addTimesheets: timesheets.filter((_, at) => !written[at]),
        updateTimesheets: timesheets.flatMap((timesheet, at) => {
          const { date: _, workerId: _worker, clientId: _client, projectId: _project, ...changes } = timesheet
          return written[at] ? { ...changes, timesheetId: written[at].id } : []
        }),
        // Of workers who were taken out since.
        unlinkTimesheets: arrived.filter((one) => !written.includes(one)).map(({ id }) => id),
      }
    },
  }),
}

type Corrections = NonNullable<Input['updateTimesheets']>

/** The timesheets that are corrected, as they are: their workers write into them as well. */
const versionsIn = (corrections: Corrections, { supervisorTimesheets }: DiaryAnswer): TimesheetVersion[] =>
  corrections.map(({ timesheetId }) =>
    toContent(supervisorTimesheets?.timesheets?.find(({ id }) => id === timesheetId) ?? {}),
  )

/** They can be sent again as long as nobody has written there since. Fails when somebody else has, over them or instead of them. */
function areThere(corrections: Corrections, before: TimesheetVersion[], now: TimesheetVersion[]): boolean {
  if (now.every((version, at) => isSameVersion(before[at]!, version))) return false
  const isThere = corrections.every((correction, at) => {
    const sent = versionOf(correction)
    const others = differingFields(sent, now[at]!)
    return !differingFields(before[at]!, sent).some((field) => others.includes(field))
  })
  if (!isThere) throw new NoAnswer(t('decision.changed'))
  return true
}

/** Every save changes one section. */
function partOf(input: Input): [Section<unknown>, unknown] {
  const [[name, value]] = Object.entries(input) as [[keyof Input, unknown]]
  return [sections[name] as Section<unknown>, value]
}

export function isAnonymous(input: Input): boolean {
  const [section] = partOf(input)
  return typeof section !== 'string' && !!section.isAnonymous
}

/** What stands where the save will add something, or change hours; nothing, when it does neither, or the records tell their age. */
export function idsBefore(input: Input, now: () => Promise<DiaryAnswer>): Promise<unknown[]> | undefined {
  const [section, value] = partOf(input)
  const { updateTimesheets } = input
  if (updateTimesheets) return now().then((answer) => versionsIn(updateTimesheets, answer))
  if (typeof section === 'string' || !section.each(value)?.length || input.addTimesheets) return undefined
  return now().then((answer) => (section.there(answer) ?? []).map(({ id }) => id))
}

/**
 * What others have added since `seen`, in words, that may mean the same as this. `sent` went out before, and is for `findAdded`
 * to know again.
 */
export function findAlike(
  input: Input,
  now: DiaryAnswer,
  seen: DiaryAnswer | null,
  sent: readonly Input[],
): string[] {
  const [section, value] = partOf(input)
  if (typeof section === 'string' || !section.alike) return []
  const known = ((seen && section.there(seen)) ?? []).map(({ id }) => id)
  const own = sent.flatMap((one) => section.each(partOf(one)[1]) ?? [])
  const others = (section.there(now) ?? []).filter(
    (one) => !known.includes(one.id) && !own.some((each) => section.isSame(each, one, { since: 0 })),
  )
  return others.flatMap((one) =>
    (section.each(value) ?? []).flatMap((each) => section.alike!(each, one) || []),
  )
}

/** Whether all that it takes away is gone already. */
function isGone(input: Input, now: DiaryAnswer): boolean {
  const [section, value] = partOf(input)
  if (section !== 'removes') return false
  const text = JSON.stringify(now)
  return (value as string[]).every((id) => !text.includes(JSON.stringify(id)))
}

/** Which of the records an earlier try has left, for each that was sent. */
export function findAdded(input: Input, now: DiaryAnswer, first: FirstTry): (Known | undefined)[] {
  const [section, value] = partOf(input)
  if (typeof section === 'string') return []
  const before = input.addTimesheets ? [] : (first.before as string[] | undefined)
  const left = (section.there(now) ?? []).filter(({ id }) => before && !before.includes(id))
  return pairUp(section.each(value) ?? [], left, (sent, there) => section.isSame(sent, there, first))
}

/** Whether it makes something that the diary doesn't have yet. */
export const isMissing = (input: Input, now: DiaryAnswer): boolean =>
  (isAnonymous(input) || !!input.addTimesheets) &&
  !findAdded(input, now, { since: 0, before: [] }).some((one) => one)

/** What has arrived of a save: nothing, when it has not, or when it can as well be sent again. */
export async function findArrived(
  input: Input,
  now: () => Promise<DiaryAnswer>,
  first: FirstTry,
): Promise<readonly Known[] | undefined> {
  const [section, value] = partOf(input)
  const { updateTimesheets } = input
  if (updateTimesheets && first.before) {
    const versions = versionsIn(updateTimesheets, await now())
    return areThere(updateTimesheets, first.before as TimesheetVersion[], versions) ? [] : undefined
  }
  if (section === 'sets') return undefined
  if (section === 'removes') return isGone(input, await now()) ? [] : undefined
  if (!section.each(value)?.length) return undefined
  const answer = await now()
  const added = findAdded(input, answer, first)
  // A correction has arrived only when what it takes out is gone.
  const corrected = (first.arrived as { arrived?: readonly Known[] } | undefined)?.arrived ?? []
  const isLeft = ({ id }: Known) =>
    corrected.some((one) => one.id === id) && !added.some((one) => one?.id === id)
  return added.includes(undefined) || section.there(answer)?.some(isLeft) ? undefined : (added as Known[])
}

/** What was corrected since, in the place of what has arrived. */
export function inPlaceOf(arrived: readonly Known[], input: Input): Input {
  const [section, value] = partOf(input)
  return typeof section === 'string' || arrived.length === 0 ? input : section.over(value, arrived)
}
