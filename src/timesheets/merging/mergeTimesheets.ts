import type {
  AssetTimeInput,
  TimesheetAllowanceInput,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import { breakMinutes } from '#/data/dashboard/cache/timesheetTotals'
import { haveSameEntries, type Hours, mergeEntries } from './mergeEntries'

/** What can be changed of a timesheet, in the form in which it is sent. */
export type TimesheetVersion = Pick<
  UpdateTimesheetInput,
  | 'activityTimes'
  | 'allowances'
  | 'assetTimes'
  | 'breakMinutes'
  | 'capturedDocket'
  | 'comments'
  | 'digitalDocketId'
  | 'location'
  | 'workerRoleId'
> &
  Hours
const fields = [
  'activityTimes',
  'allowances',
  'assetTimes',
  'capturedDocket',
  'comments',
  'digitalDocketId',
  'location',
  'workerRoleId',
] as const satisfies readonly (keyof TimesheetVersion)[]

/** The version inside what is sent. */
export const versionOf = (
  input: Pick<UpdateTimesheetInput, (typeof fields)[number] | 'checkout'>,
): TimesheetVersion => ({
  ...Object.fromEntries(fields.map((field) => [field, input[field]])),
  leftAt: input.checkout?.checkedOutAt,
})

type Entries = NonNullable<TimesheetVersion['activityTimes']>

const isSame = (a: unknown, b: unknown) => JSON.stringify(a || null) === JSON.stringify(b || null)

/** The others' list without what was removed here, and with what was added. */
const mergeLists =
  <Item>(nameOf: (item: Item) => string) =>
  (...versions: (readonly Item[] | null | undefined)[]): Item[] => {
    const [base, mine, theirs] = versions.map((list) => new Map(list?.map((item) => [nameOf(item), item])))
    const kept = [...theirs!].filter(([name]) => mine!.has(name) || !base!.has(name))
    const added = [...mine!].filter(([name]) => !base!.has(name) && !theirs!.has(name))
    return [...kept, ...added].map(([, item]) => item)
  }

const nameOfAllowance = ({ allowanceId }: TimesheetAllowanceInput) => String(allowanceId)
const nameOfAssetTime = ({ assetId, timeRange }: AssetTimeInput) =>
  [assetId, ...(timeRange ? [timeRange.startAt, timeRange.endAt].map(Date.parse) : [])].join(' ')
const mergeAllowances = mergeLists(nameOfAllowance)
const mergeAssetTimes = mergeLists(nameOfAssetTime)

/** What was written on both sides stays, one note below the other. */
function mergeTexts(base: string, mine: string, theirs: string): string {
  if (mine === base || theirs.includes(mine)) return theirs
  return theirs === base || mine.includes(theirs) ? mine : `${theirs}\n${mine}`
}

/** Of a field that both sides have changed, the worker's own value counts. */
const plainFields = ['location', 'workerRoleId', 'capturedDocket', 'digitalDocketId'] as const

const minutesOfBreaks = (entries: Entries) =>
  breakMinutes(
    entries.map(({ timeRange, minutes }) => ({
      isBreak: minutes !== undefined,
      startAt: timeRange?.startAt ?? null,
      endAt: timeRange?.endAt ?? null,
      minutes: minutes ?? null,
      isPayable: false,
    })),
  )

/**
 * A timesheet as both sides want it: `mine` and `theirs` were made from `base`. What only one side has changed is as that
 * side has it.
 */
export function mergeTimesheets(
  base: TimesheetVersion,
  mine: TimesheetVersion,
  theirs: TimesheetVersion,
): TimesheetVersion {
  const plain = plainFields.map((field) => [
    field,
    isSame(mine[field], base[field]) ? theirs[field] : mine[field],
  ])
  const activityTimes = mergeEntries(base.activityTimes ? base : undefined, mine, theirs)
  return {
    ...Object.fromEntries(plain),
    comments: mergeTexts(base.comments ?? '', mine.comments ?? '', theirs.comments ?? ''),
    allowances: mergeAllowances(base.allowances, mine.allowances, theirs.allowances),
    assetTimes: mergeAssetTimes(base.assetTimes, mine.assetTimes, theirs.assetTimes),
    activityTimes,
    leftAt: mine.leftAt ?? theirs.leftAt,
    breakMinutes: minutesOfBreaks(activityTimes),
  }
}

/** The same, however it is written. */
export function isSameVersion(one: TimesheetVersion, other: TimesheetVersion): boolean {
  const [first, second] = [one, other].map(({ comments, allowances, assetTimes, ...version }) => [
    comments || '',
    allowances?.map(nameOfAllowance).sort(),
    assetTimes?.map(nameOfAssetTime).sort(),
    plainFields.map((field) => version[field] || null),
  ])
  return isSame(first, second) && haveSameEntries(one, other)
}
