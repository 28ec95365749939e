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
}

type Name<Fields> = Extract<keyof Fields, string>

/** The fields in which a record is not what it was. */
export const changesIn = <Fields extends object>(fields: Fields, before: Fields): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([name, value]) => !isSame(value, before[name as keyof Fields])),
  ) as Partial<Fields>

/** What somebody has changed, over the newest record. `contested`: others have changed that as well, to something else. */
export function layOver<Fields extends object>({ before, own, newest }: Edit<Fields>) {
  const changes = changesIn(own, before)
  const theirs = changesIn(newest, before)
  const contested = (Object.keys(changes) as Name<Fields>[]).filter(
    (name) => name in theirs && !isSame(own[name], newest[name]),
  )
  return { fields: { ...newest, ...changes }, contested }
}

/** The same for a user who is there, and says whose counts. `describe` names a field and what others have made of it. */
export async function takeUpNewest<Fields extends object>(
  edit: Edit<Fields>,
  describe: (name: Name<Fields>, newest: Fields) => string,
): Promise<Fields> {
  const here = inThisSession()
  const { fields, contested } = layOver(edit)
  if (contested.length === 0) return fields
  const isTheirs = await here(
    DialogStore.open({
      title: 'edit.contested.title',
      rawBody: t('edit.contested.message', contested.map((name) => describe(name, edit.newest)).join(', ')),
      OKButton: 'edit.contested.theirs',
      CancelButton: 'edit.contested.own',
      hasCancel: true,
      keepOpen: true,
    }),
  )
  const theirs = Object.fromEntries(contested.map((name) => [name, edit.newest[name]]))
  return isTheirs ? { ...fields, ...theirs } : fields
}
