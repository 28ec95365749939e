import { t } from '#/foundation/texts/translator'
import { formatWeekdayDate, isoDatePart } from '#/util/dateFormatters'
import { fileAt } from '#/util/fileAt'
import { inThisSession } from './session'
import { DialogStore } from './stores/DialogStore'

/** The address of a file is signed anew for each reader: only which file it is counts. */
export const textOf = (value: unknown) =>
  JSON.stringify(value ?? null).replaceAll(/"(https?:[^"\s]+)"/g, (_all, url: string) => `"${fileAt(url)}"`)
export const isSame = (one: unknown, other: unknown): boolean => textOf(one) === textOf(other)

/** A record as somebody found it, as they have left it, and as others have made it meanwhile. */
export interface Edit<Fields> {
  before: Fields
  own: Fields
  newest: Fields
  /** All that has gone out before without an answer: where it has arrived, that was nobody else. */
  sent?: readonly Partial<Fields>[]
  /** Else values are compared as they are written. */
  isSame?: (one: unknown, other: unknown) => boolean
}

type Name<Fields> = Extract<keyof Fields, string>

/** The fields in which a record is not what it was. */
export const changesIn = <Fields extends object>(
  fields: Fields,
  before: Fields,
  areSame = isSame,
): Partial<Fields> => {
  const names = Object.keys({ ...before, ...fields }) as Name<Fields>[]
  const changed = names.filter((name) => !areSame(fields[name], before[name]))
  return Object.fromEntries(changed.map((name) => [name, fields[name]])) as object
}

/** What somebody has changed, over the newest record. `contested`: others have changed that as well, to something else. */
export function layOver<Fields extends object>(edit: Edit<Fields>) {
  const { own, newest, sent = [], isSame: areSame = isSame } = edit
  const hasArrived = ([name, value]: [string, unknown]) =>
    sent.some((one) => name in one && areSame(value, Reflect.get(one, name)))
  const before = { ...edit.before, ...Object.fromEntries(Object.entries(newest).filter(hasArrived)) }
  const changes = changesIn(own, before, areSame)
  const theirs = changesIn(newest, before, areSame)
  const contested = (Object.keys(changes) as Name<Fields>[]).filter(
    (name) => name in theirs && !areSame(own[name], newest[name]),
  )
  return { fields: { ...newest, ...changes }, contested }
}

/** The edit as if it had begun with the newest record. What is contested stays so: nobody has said yet whose counts. */
export function beginAnew<Fields extends object>(edit: Edit<Fields>): Pick<Edit<Fields>, 'before' | 'own'> {
  const { fields, contested } = layOver(edit)
  const stillBefore = Object.fromEntries(contested.map((name) => [name, edit.before[name]]))
  return { before: { ...edit.newest, ...stillBefore }, own: fields }
}

/** Names a field, and tells what others have made of it. */
export type Describe<Fields> = (name: Name<Fields>, newest: Fields) => string

/** The same for a user who is there, and says whose counts. */
export async function takeUpNewest<Fields extends object>(
  edit: Edit<Fields>,
  describe: Describe<Fields>,
): Promise<Fields> {
  const here = inThisSession()
  const { fields, contested } = layOver(edit)
  if (contested.length === 0) return fields
  const isTheirs = await here(areTheirsMeant(contested.map((name) => describe(name, edit.newest))))
  const theirs = Object.fromEntries(contested.map((name) => [name, edit.newest[name]]))
  return isTheirs ? { ...fields, ...theirs } : fields
}

/** Two have changed the same: the user says whose counts. `theirs` is what others have made of it, in words. */
export const areTheirsMeant = (theirs: readonly string[]): Promise<boolean> =>
  DialogStore.open({
    title: 'edit.contested.title',
    rawBody: t('edit.contested.message', [...new Set(theirs)].join(', ')),
    OKButton: 'edit.contested.theirs',
    CancelButton: 'edit.contested.own',
    hasCancel: true,
    keepOpen: true,
  })

/** `labels`: the keys of the names that the form has for its fields. */
export const describeBy =
  <Fields extends object>(labels: Readonly<Partial<Record<Name<Fields>, string>>>): Describe<Fields> =>
  (name, newest) =>
    told(t(labels[name] ?? name), newest[name])

export function told(label: string, value: unknown): string {
  const text = valueText(value)
  return text ? `${label}: ${text}` : label
}

/** A linked record by its name, or as it was chosen; a docket by its number, a day as its field shows it; nothing of a picture, or of what can’t be told in a word. */
export function valueText(value: unknown): string {
  const [first] = [value].flat() as unknown[]
  if (first === null || first === undefined || first === '') return '–'
  const { name, primary, number } = Object(first) as Record<string, unknown>
  const text = String(name ?? primary ?? number ?? (typeof first === 'object' ? '' : first))
  if (/^\d{4}-\d\d-\d\d(T|$)/.test(text)) return formatWeekdayDate(isoDatePart(text))
  return /^(https?|data):\S*$/.test(text) ? '' : text
}
