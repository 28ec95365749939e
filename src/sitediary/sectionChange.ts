import type { SiteDiarySectionsFragment, SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import {
  areTheirsMeant,
  changesIn,
  type Describe,
  type Edit,
  isSame,
  takeUpNewest,
  textOf,
} from '#/state/edits'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import type { DiaryAnswer } from './readSiteDiary'
import type { ShowSaved } from './saveSiteDiary'
import { findAlike } from './sections'

/** Something new, or something that is set. */
export interface Change {
  input: SupervisorSaveSiteDiaryInput
  show?: ShowSaved
  /** The record that it changes, as it was: what others have made since is changed anew, though it says the same. */
  over?: string
}

/** What a form has changed in a record: only that is compared, and only that goes out. */
export interface RecordEdit<Fields extends object> extends Pick<Edit<Fields>, 'before' | 'own' | 'isSame'> {
  /** The same in the newest diary; nothing, once somebody has deleted it. */
  find(diary: SiteDiarySectionsFragment): Fields | null | undefined
  describe: Describe<Fields>
  /** `fields` is the whole record, `changes` what the newest diary doesn’t tell of it. */
  toChange(changes: Partial<Fields>, fields: Fields, diary: SiteDiarySectionsFragment): Change
  /** For a record that can be gone: the whole of it once more. Nothing, when that failed and the supervisor was told. */
  writeAnew?(): Promise<Change | null>
}

/** One form, from its opening on. */
export interface Opening {
  /** The name of what it saves: what is sent again is the same. */
  draft: string
  /** The diary as its supervisor knew it then: what others add to it stays news to all that the form saves. */
  seen: DiaryAnswer | null
  /** By whom it is signed, as far as its supervisor knows. */
  signers: readonly string[]
  /** What has gone out since, and nobody has heard of. */
  sent: readonly { own?: object; input: SupervisorSaveSiteDiaryInput }[]
}

/** What is left to be sent. Nothing, when the diary says it all already, or when its supervisor goes on in the form. */
export type Prepared = Change | 'done' | 'open'

const idOf = (value: unknown) => (Object(value) as { id?: string }).id ?? value
/** Linked records by their ids: each of their sources tells something else of them. */
const isSameValue = (one: unknown, other: unknown) => isSame(idOf(one), idOf(other))

/** A change over what others have made of the record since its form was opened. */
async function overOthers<Fields extends object>(
  edit: RecordEdit<Fields>,
  now: DiaryAnswer,
  { sent }: Opening,
): Promise<Prepared> {
  const here = inThisSession()
  const { before, own, isSame: areSame = isSameValue, describe, toChange, writeAnew } = edit
  const diary = now.supervisorSiteDiary
  const newest = diary && edit.find(diary)
  if (!newest) {
    if (!writeAnew || (await here(areTheirsMeant([t('edit.contested.deleted')])))) return 'done'
    return (await here(writeAnew())) ?? 'open'
  }
  const fields = await here(
    takeUpNewest({ before, own, newest, sent: sent.map((one) => one.own ?? {}), isSame: areSame }, describe),
  )
  const changes = changesIn(fields, newest, areSame)
  if (Object.keys(changes).length === 0) return 'done'
  return { ...toChange(changes, fields, diary), over: textOf(newest) }
}

/** An addition beside what others have added since its form was opened: their supervisor says whether it is another one. */
async function besideOthers(change: Change, now: DiaryAnswer, { seen, sent }: Opening): Promise<Prepared> {
  const sentInputs = sent.map(({ input }) => input)
  const alike = findAlike(change.input, now, seen, sentInputs)
  if (alike.length === 0) return change
  const isAnother = DialogStore.open({
    title: 'edit.contested.title',
    rawBody: t('siteDiary.addedByOther', alike.join(', ')),
    OKButton: 'Add',
    hasCancel: true,
    keepOpen: true,
  })
  return (await inThisSession()(isAnother)) ? change : 'open'
}

export const prepareChange = <Fields extends object>(
  change: Change | RecordEdit<Fields>,
  now: DiaryAnswer,
  opening: Opening,
): Promise<Prepared> =>
  'own' in change ? overOthers(change, now, opening) : besideOthers(change, now, opening)
