import { t } from '#/foundation/texts/translator'
import { inThisSession } from './session'
import { DialogStore } from './stores/DialogStore'

/** Without what an address is signed with, anew for each reader. */
export const textOf = (value: unknown) =>
  JSON.stringify(value ?? null).replaceAll(/(https?:[^"?]+)\?[^"]*/g, (_all, address: string) => address)
export const isSame = (one: unknown, other: unknown): boolean => textOf(one) === textOf(other)

/** A record as somebody found it, as they have left it, and as others have made it meanwhile. */
export interface Edit<Fields> {
  before: Fields
  own: Fields
  newest: Fields
  /** What has gone out before without an answer: where it has arrived, that was nobody else. */
  sent?: Fields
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
  const { own, newest, sent, isSame: areSame = isSame } = edit
  const hasArrived = ([name, value]: [string, unknown]) =>
    !!sent && name in sent && areSame(value, Reflect.get(sent, name))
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

/** The same for a user who is there, and says whose counts. `describe` names a field and what others have made of it. */
export async function takeUpNewest<Fields extends object>(
  edit: Edit<Fields>,
  describe: (name: Name<Fields>, newest: Fields) => string,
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

/** A linked record by its name, or as it was chosen; a docket by its number. */
export function valueText(value: unknown): string {
  const { name, primary, number } = Object([value].flat()[0]) as Record<string, unknown>
  return String(name ?? primary ?? number ?? (typeof value === 'object' ? null : value) ?? '') || '–'
}
