import type { SiteDiarySectionsFragment, SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { layOverNewest } from '#/data/writing/overNewest'
import type { NotRead, Reading } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { areTheirsMeant, changesIn, type Describe, type Edit, isSame, textOf } from '#/state/edits'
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

/** Reads the diary as it is by now: again after each question, for others go on while somebody is asked. */
export type Look = () => Promise<Reading<DiaryAnswer>>

/** What is left to be sent. Nothing, when the diary says it all already, or when its supervisor goes on in the form. */
export type Prepared = { change: Change; newest: DiaryAnswer } | 'done' | 'open' | NotRead

const idOf = (value: unknown) => (Object(value) as { id?: string }).id ?? value
/** Linked records by their ids: each of their sources tells something else of them. */
const isSameValue = (one: unknown, other: unknown) => isSame(idOf(one), idOf(other))

/** A change over what others have made of the record since its form was opened. */
async function overOthers<Fields extends object>(
  { find, toChange, writeAnew, isSame: areSame = isSameValue, ...edit }: RecordEdit<Fields>,
  look: Look,
  { sent }: Pick<Opening, 'sent'>,
): Promise<Prepared> {
  const here = inThisSession()
  const laid = await here(
    layOverNewest({
      ...edit,
      isSame: areSame,
      sent: sent.map((one) => (one.own ?? {}) as Partial<Fields>),
      read: look,
      toFields: ({ supervisorSiteDiary: diary }) => diary && find(diary),
      describe: () => edit.describe,
    }),
  )
  if (!laid.success) return laid
  const { record, newest, fields } = laid.data
  if (!newest) {
    if (!writeAnew || (await here(areTheirsMeant([t('edit.contested.deleted')])))) return 'done'
    const change = await here(writeAnew())
    return change ? besideOthers(change, look, { seen: record, sent }) : 'open'
  }
  const changes = changesIn(fields, newest, areSame)
  if (Object.keys(changes).length === 0) return 'done'
  const change = toChange(changes, fields, record.supervisorSiteDiary!)
  return { change: { ...change, over: textOf(newest) }, newest: record }
}

/** An addition beside what others have added since its form was opened: their supervisor says whether it is another one. */
async function besideOthers(
  change: Change,
  look: Look,
  { seen, sent }: Pick<Opening, 'seen' | 'sent'>,
): Promise<Prepared> {
  const here = inThisSession()
  const newest = await here(look())
  if (!newest.success) return newest
  const sentInputs = sent.map(({ input }) => input)
  const alike = findAlike(change.input, newest.data, seen, sentInputs)
  if (alike.length === 0) return { change, newest: newest.data }
  const isAnother = DialogStore.open({
    title: 'edit.contested.title',
    rawBody: t('siteDiary.addedByOther', alike.join(', ')),
    OKButton: 'Add',
    hasCancel: true,
    keepOpen: true,
  })
  return (await here(isAnother)) ? besideOthers(change, look, { seen: newest.data, sent }) : 'open'
}

export const prepareChange = <Fields extends object>(
  change: Change | RecordEdit<Fields>,
  look: Look,
  opening: Opening,
): Promise<Prepared> =>
  'own' in change ? overOthers(change, look, opening) : besideOthers(change, look, opening)
