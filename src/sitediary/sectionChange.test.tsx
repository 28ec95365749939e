// @vitest-environment node
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { SupervisorSaveSiteDiaryInput, SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { playOlderWorker } from '#/testing/playOlderWorker'
import '#/testing/wholePage'
import { encodeGlobalId } from '#/util/globalId'
import type { Change, RecordEdit } from './sectionChange'

interface KitInput {
  onIonInput: (event: { detail: { value: string } }) => void
}

// The kit's own tells nothing outside a browser.
vi.mock('@ionic/react', async (original) => ({
  ...(await original<object>()),
  // Turns the change of a plain text field into the event shape of the kit, so that
  // `fireEvent.change` reaches the handler of a sheet.
  IonTextarea: ({ onIonInput }: KitInput) => (
    <textarea onChange={({ target }) => onIonInput({ detail: { value: target.value } })} />
  ),
}))

const worker = playOlderWorker()

/**
 * Describes one kind of record, so that the same tests can run over all of them: how it is made,
 * found in a diary and changed.
 */
interface Row {
  make(): SupervisorSaveSiteDiaryInput
  record(diary: SupervisorSiteDiaryFragment): { id: string } | null | undefined
  /**
   * Takes the fields as they come and wraps them in the section of a save that changes this kind
   * of record.
   */
  change(id: string, fields: object): SupervisorSaveSiteDiaryInput
  /** What one supervisor writes, what another one does, and something else of the same record. */
  own: object
  theirs: object
  another: object
}

/**
 * Any existing row will do, so the first of the table is taken; the server's number is encoded
 * because inputs have global ids.
 */
const idOf = (type: string, table: { all(): { id: number }[] }) => encodeGlobalId(type, table.all()[0]!.id)!
const rows: Record<string, Row> = {
  note: {
    make: () => ({ addNotes: [{ description: 'Gate 1', attachment: 'demo/a.png' }] }),
    record: ({ notes }) => notes?.[0],
    change: (id, fields) => ({ updateNotes: [{ id, ...fields }] }),
    own: { description: 'Gate 2' },
    theirs: { description: 'Gate 3' },
    another: { attachment: null },
  },
  'chargeable item': {
    make: () => ({
      addMaterialTransactions: [
        { materialId: idOf('Material', worker.work.materials), quantity: 6, rate: 2, comments: '' },
      ],
    }),
    record: ({ materialTransactions }) => materialTransactions?.[0],
    change: (id, fields) => ({ updateMaterialTransactions: [{ id, docketFilePath: null, ...fields }] }),
    own: { quantity: 7 },
    theirs: { quantity: 8 },
    another: { comments: 'Late' },
  },
  progress: {
    make: () => ({
      addOrderActivityActuals: [
        { activityId: idOf('Activity', worker.work.activities), amount: 6, comment: '' },
      ],
    }),
    record: ({ orderActivityActuals }) => orderActivityActuals?.[0],
    change: (id, fields) => ({ updateOrderActivityActuals: [{ id, ...fields }] }),
    own: { amount: 7 },
    theirs: { amount: 8 },
    another: { comment: 'Late' },
  },
  quantity: {
    // A diary has a single quantity, which therefore needs no id: making and changing it use the
    // same section, and `_id` goes unused.
    make: () => ({ quantity: { amount: 6, comment: '' } }),
    record: ({ outputActual }) => outputActual,
    change: (_id, fields) => ({ quantity: fields }),
    own: { amount: 7 },
    theirs: { amount: 8 },
    another: { comment: 'Late' },
  },
}

/** Sam has the diary of the bridge open. */
async function openDiary() {
  // The modules are imported after this, once there is a session for them to work in.
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
  app.waitForAnswers()
  const { renderHook } = await import('@testing-library/react')
  const { saveSiteDiary } = await import('./saveSiteDiary')
  const { readSiteDiary } = await import('./readSiteDiary')
  const { useSaveSiteDiary } = await import('./useSaveSiteDiary')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const order = worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const identifier = { orderId: encodeGlobalId('Order', order.id)!, date: worker.work.today() }
  return {
    identifier,
    read: async () => (await readSiteDiary(identifier)).supervisorSiteDiary!,
    // Stands for other people although it goes through the same session. Each call gets a fresh
    // draft, so nothing ties it to what a form saves.
    others: (input: SupervisorSaveSiteDiaryInput) => saveSiteDiary(identifier, input),
    // What is in the diary when this is called counts as known to the form. Tests call it before
    // or after `others` to decide whether a change is news to the supervisor.
    openForm() {
      const { result } = renderHook(() => useSaveSiteDiary(identifier))
      const texts = { successText: 'Saved', errorText: 'Not saved' }
      return <Fields extends object>(change: Change | RecordEdit<Fields>) =>
        result.current.saveSiteDiary(change, texts)
    },
    /** Somebody else and their client do. */
    sign({ id }: { id: string }) {
      // Written straight into the server's records, so the device learns of the signatures only by
      // its next reading.
      const submission = { at: worker.work.stamp(), userId: 13, signature: 'data:1' }
      const diary = worker.work.diaries.find((one) => encodeGlobalId('SiteDiary', one.id) === id)!
      worker.work.diaries.change(diary.id, { submission, client: { name: 'Voss', signature: 'data:2' } })
    },
    // Waits for the question, answers it and returns its text. The save that asks must be started
    // without awaiting it, or the two would wait for each other.
    async answer(isConfirmed: boolean) {
      const dialog = await vi.waitUntil(() => DialogStore.shown)
      await DialogStore[isConfirmed ? 'confirm' : 'cancel'](dialog)
      return dialog.settings.rawBody
    },
  }
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

// Each test below runs once for each of the four kinds, with a diary and a record of its own.
describe.each(Object.entries(rows))('a %s', (_, row) => {
  // Makes the record, and an edit of it that is based on its state before anybody else touches it.
  async function change() {
    const diary = await openDiary()
    const read = async () => row.record(await diary.read())!
    await diary.others(row.make())
    const before = await read()
    const names = Object.keys(row.own)
    // Keeps just the fields that the supervisor writes. For a note that is `{ description: 'Gate
    // 1' }`, so a change of its attachment can't look like a conflict.
    const pick = (record: object) =>
      Object.fromEntries(names.map((name) => [name, Reflect.get(record, name) as unknown]))
    const edit: RecordEdit<object> = {
      before: pick(before),
      own: row.own,
      // Reads the record out of whatever diary is newest, which is how changes of others come to
      // light against `before`.
      find: (newest) => pick(row.record(newest as SupervisorSiteDiaryFragment)!),
      describe: (name, newest) => String(Reflect.get(newest, name)),
      // Receives the fields that are left to be written after the merge, and not necessarily all
      // of `own`.
      toChange: (changes) => ({ input: row.change(before.id, changes) }),
    }
    const others = (fields: object) => diary.others(row.change(before.id, fields))
    return { ...diary, read, others, edit }
  }

  test('keeps what others have changed, and where that is the same its supervisor says whose counts', async () => {
    const { read, others, edit, openForm, answer } = await change()
    // Another field of the same record: it has to survive both rounds below without a question
    // about it.
    await others(row.another)
    // The same field as in `own`, so nobody but the supervisor can say whose value counts.
    await others(row.theirs)
    const theirs = { ...row.another, ...row.theirs }
    // Confirming keeps what the others have written, cancelling puts the supervisor's own in its
    // place. In this order the first round leaves the conflict as it was for the second.
    for (const isTheirs of [true, false]) {
      const saved = openForm()(edit)
      // The question names the value of the others, such as `Gate 3` for the note or `8` for an
      // amount.
      expect(await answer(isTheirs)).toContain(String(Object.values(row.theirs)[0]))
      expect(await saved).toBe(true)
      // For the note the second round ends with `Gate 2` and no attachment: the own text beside
      // the other person's removal of the picture.
      expect(await read()).toMatchObject(isTheirs ? theirs : { ...theirs, ...row.own })
    }
  })

  test('is changed again where others have changed it since an answer was lost', async () => {
    const { read, others, edit, openForm, answer } = await change()
    // Kept for both tries, because the second has to come from the same form as the one whose
    // answer was lost.
    const save = openForm()
    worker.platform.fail({ operation: 'saveSiteDiary', noAnswer: 'lost', times: 1 })
    // Nor can anybody tell at once what has become of it.
    const reach = globalThis.fetch
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      const response = await reach(...request)
      // Reading may fail only from here on. The look ahead of the save reads the diary too and
      // would use up the single failure if it were set earlier.
      if (String(request[1]?.body).includes('mutation saveSiteDiary')) {
        vi.stubGlobal('fetch', reach)
        worker.platform.fail({ operation: 'getSupervisorSiteDiary', status: 503, times: 1 })
      }
      return response
    })
    // The supervisor is told that it failed, while the server does have the change.
    expect([await save(edit), await read()]).toEqual([false, expect.objectContaining(row.own)])
    // Now the record differs from what the first try wrote. Finding that try done and leaving it
    // there would keep 8 where the supervisor wrote 7.
    await others(row.theirs)
    const saved = save(edit)
    // The others' value came after the own one, so it is asked about and not simply overwritten;
    // cancelling chooses the own.
    await answer(false)
    expect([await saved, await read()]).toEqual([true, expect.objectContaining(row.own)])
  })

  test('is not saved while nobody can tell what others have made of it', async () => {
    const { read, others, edit, openForm } = await change()
    await others(row.theirs)
    // It is the reading ahead of the save that fails. Without it nobody knows of the others'
    // change, so the save must stop before it sends anything.
    worker.platform.fail({ operation: 'getSupervisorSiteDiary', noAnswer: 'unsent', times: 1 })
    expect([await openForm()(edit), await read()]).toEqual([false, expect.objectContaining(row.theirs)])
  })
})

test('what another supervisor has reported meanwhile counts twice only when somebody says so', async () => {
  const { read, others, openForm, answer } = await openDiary()
  const input = rows.progress!.make()
  const amounts = async () => (await read()).orderActivityActuals!.map(({ amount }) => amount)
  // Opened before the others report the same, which makes their report news to this form.
  const save = openForm()
  await others(input)
  // Cancelling means that it is the same work: the save gives `false` and one amount of 6 stays.
  // Confirming means more work, and there are two.
  for (const isAnother of [false, true]) {
    const saved = save({ input })
    expect(await answer(isAnother)).toContain('6')
    expect([await saved, await amounts()]).toEqual([isAnother, isAnother ? [6, 6] : [6]])
  }
  // What is known when the form is opened was added on purpose.
  expect([await openForm()({ input }), await amounts()]).toEqual([true, [6, 6, 6]])
})

test('what others add, and sign, while somebody saves one thing after the other from one form is news to each', async () => {
  const { read, others, openForm, answer, sign } = await openDiary()
  // Two reports with equal amounts that differ in their activity, so saving one raises no question
  // about the other.
  const [one, another] = worker.work.activities.all().map(({ id }) => ({
    addOrderActivityActuals: [{ activityId: encodeGlobalId('Activity', id)!, amount: 6, comment: '' }],
  }))
  const save = openForm()
  await others(another!)
  // The device reads the newest diary after this save, and the others' report with it. That must
  // not make the report known to the form, whose supervisor has been told nothing.
  expect(await save({ input: one! })).toBe(true)
  const saved = save({ input: another! })
  await answer(false)
  // The form's first report and the one of the others; a third row would mean that the second save
  // went through in spite of the cancelling.
  expect([await saved, (await read()).orderActivityActuals]).toEqual([
    false,
    [expect.anything(), expect.anything()],
  ])

  sign(await read())
  // The weather has nothing to do with the reports, but any save takes signatures back, so this
  // one has to ask as well.
  const onceMore = save({ input: { manualWeather: 'WINDY' } })
  expect(await answer(false)).toContain('Voss')
  expect(await onceMore).toBe(false)
})

test('what somebody has deleted meanwhile is gone, unless its supervisor wants it back', async () => {
  const { read, others, openForm, answer } = await openDiary()
  const notes = async () => (await read()).notes!.map(({ description }) => description)
  await others({ addNotes: [{ description: 'Gate 1' }] })
  const { id } = (await read()).notes![0]!
  const input = { removeNotes: [id] }
  // The same input removes the note before the form gets to it.
  await others(input)
  const edit: RecordEdit<{ description: string }> = {
    before: { description: 'Gate 1' },
    own: { description: 'Gate 2' },
    // Finding nothing is how an edit says that its record has been deleted.
    find: () => undefined,
    describe: () => '',
    toChange: () => ({ input }),
    // Used when the supervisor wants the note back: it is added as a new one, since there is no id
    // left to change.
    writeAnew: async () => ({ input: { addNotes: [{ description: 'Gate 2' }] } }),
  }
  // Confirming accepts the deletion, and the save still counts as a success with no notes left.
  // Cancelling writes `Gate 2` anew.
  for (const isTheirs of [true, false]) {
    const saved = openForm()(edit)
    await answer(isTheirs)
    expect([await saved, await notes()]).toEqual([true, isTheirs ? [] : ['Gate 2']])
  }
})

test('a note stays the same one when a colleague signs the diary in its older design, which makes all notes anew', async () => {
  const { read, others, identifier } = await openDiary()
  const { readSiteDiary } = await import('./readSiteDiary')
  const { removeRecord } = await import('./removeRecord')
  const { diaries } = worker.work
  // Two notes with equal words: only their place among the others tells them apart once their ids
  // have changed.
  await others({ addNotes: [{ description: 'Gate' }, { description: 'Gate' }, { description: 'Crane' }] })
  const diary = () => diaries.find(({ date, notes }) => date === identifier.date && notes.length > 0)!
  const change = (notes: ReturnType<typeof diary>['notes']) => diaries.change(diary().id, { notes })
  /** Deletes the first one as it was shown, after somebody else has been there. */
  const remove = async (meanwhile: () => void) => {
    // Read before `meanwhile` runs, so the deletion starts from rows and ids that the server may
    // no longer have.
    const seen = await readSiteDiary(identifier)
    meanwhile()
    const opening = { draft: crypto.randomUUID(), signers: [], seen }
    const { success } = await removeRecord(identifier, 'notes', seen.supervisorSiteDiary!.notes![0]!, opening)
    return [success, (await read()).notes!.map(({ description }) => description)]
  }
  // Same words in the same order, but each id is 1000 higher, so a search by the old id finds
  // nothing.
  const signAgain = () => change(diary().notes.map((note) => ({ ...note, id: note.id + 1000 })))
  // A missing id must not pass for a deletion here: the first `Gate` is found under its new id and
  // taken out, and one is left.
  expect(await remove(signAgain)).toEqual([true, ['Gate', 'Crane']])
  // Puts a second `Gate` in front again, under an id that the others no longer use.
  change([{ id: 1, description: 'Gate', attachment: null }, ...diary().notes])
  // The colleague has deleted that very one: the other stays.
  expect(await remove(() => change(diary().notes.slice(1)))).toEqual([true, ['Gate', 'Crane']])
})

test('who changes a note that somebody has deleted changes no other one that says the same', async () => {
  const { read, others, answer, identifier } = await openDiary()
  const { fireEvent, render } = await import('@testing-library/react')
  const { NoteSheet } = await import('./notes/NoteSheet')
  await others({ addNotes: [{ description: 'Gate' }, { description: 'Gate' }] })
  // The first of two equal notes; it is the one that goes while its sheet is open.
  const [note] = (await read()).notes!
  const sheet = render(<NoteSheet siteDiaryIdentifier={identifier} note={note} />)
  await others({ removeNotes: [note!.id] })
  // Reaches the sheet through the plain text field that replaces the kit's own above.
  fireEvent.change(sheet.getByRole('textbox'), { target: { value: 'Gate 2' } })
  fireEvent.click(sheet.getByText('Save'))
  // Cancelling the deletion asks for the note to be written anew.
  await answer(false)
  const notes = async () => (await read()).notes!.map(({ description }) => description)
  // The click gives no promise to wait for, so the diary is read until the save is through. The
  // remaining `Gate` keeps its words and the changed note is added after it.
  await expect.poll(notes).toEqual(['Gate', 'Gate 2'])
})

test('signatures that a supervisor has not seen are taken back only when they say so', async () => {
  const { read, others, openForm, answer, sign, identifier } = await openDiary()
  await others({ manualWeather: 'WINDY' })
  const { saveSiteDiary, shownSigners } = await import('./saveSiteDiary')
  const addNotes = [{ description: 'Late' }]
  const form = openForm()
  // Taken before anybody signs, just like the form above: both stand for a page that was opened on
  // an unsigned diary.
  const known = shownSigners(identifier)
  // The two ways to save: through the form, which keeps track of signers by itself, and directly
  // with the signers that a page has noted.
  const pages = [
    () => form({ input: { addNotes } }),
    async () => (await saveSiteDiary(identifier, { addNotes }, { known })).success,
  ]
  for (const save of pages) {
    // Signed anew for each way, because the confirmed save of the first takes the signatures back.
    sign(await read())
    // The device learns of them behind the open page.
    await read()
    for (const isMeant of [false, true]) {
      const saved = save()
      expect(await answer(isMeant)).toContain('Voss')
      // Cancelled, nothing is saved and the client's name stays; confirmed, the save goes through
      // and the name is gone.
      expect([await saved, (await read()).clientSignatureName]).toEqual([isMeant, isMeant ? null : 'Voss'])
    }
  }
})

test('signatures that are given while a supervisor is asked something stay, unless they say so', async () => {
  const { read, others, openForm, answer, sign } = await openDiary()
  const input = rows.progress!.make()
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const save = openForm()
  // An equal report that the form doesn't know of, there to bring up the first question.
  await others(input)
  const saved = save({ input })
  await vi.waitUntil(() => DialogStore.shown)
  // Signed after the save has looked at the diary, while its question is still open. What it read
  // before is out of date by the time of the answer.
  sign(await read())
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(await answer(true)).toContain('6')
  // The consent to a second report says nothing about signatures, so they get a question of their
  // own.
  expect(await answer(false)).toContain('Voss')
  expect([await saved, (await read()).clientSignatureName]).toEqual([false, 'Voss'])
})

test('answers that others give while a supervisor is asked whose count stay', async () => {
  const { read, others, openForm, answer } = await openDiary()
  const { answersEdit, readDiaryQuestions } = await import('./questions/diaryQuestions')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const [incidents, visitors] = [1, 3]
  const say = (value: string, field_id = visitors) => ({ field_id, value })
  const answers = async () => readDiaryQuestions(await read()).answers
  // Answers are saved as one text that replaces the former one, so each call must list all that
  // are to remain.
  const report = async (...said: ReturnType<typeof say>[]) => {
    const questions = (await read()).additionalQuestions!
    await others({ additionalQuestions: { questions, answers: JSON.stringify(said) } })
  }
  await report(say('None'))
  // Based on `None`, which the supervisor changes to `Two`. The others' `Three` comes after that,
  // so both have changed the same answer.
  const edit = answersEdit(readDiaryQuestions(await read()), [say('Two')])
  await report(say('Three'))
  const saved = openForm()(edit)
  await vi.waitUntil(() => DialogStore.shown)
  // Another question is answered while the dialog is open. `Three` is repeated because leaving it
  // out would delete it.
  await report(say('Three'), say('No', incidents))
  await answer(false)
  // The own `Two` replaces `Three`, and `No` is kept: the merge has to start from the diary after
  // the dialog, not from the one that led to it.
  expect([await saved, await answers()]).toEqual([true, [say('No', incidents), say('Two')]])
})

test('a timesheet that goes into the diary by itself takes no signature back', async () => {
  const { read, others, sign, identifier } = await openDiary()
  const { linkNewTimesheets } = await import('./linkNewTimesheets')
  await others({ manualWeather: 'WINDY' })
  const { timesheets, orders } = worker.work
  const { id: orderId } = orders.find(({ name }) => name.startsWith('Bridge deck'))!
  // A copy of a timesheet of the same order, without its id, so it fits this diary in everything
  // but the link.
  const { id: _, ...known } = timesheets.find((one) => one.orderId === orderId)!
  // Dated a minute ahead, which makes it newer than anything the test has done so far.
  const createdAt = worker.work.now().plus({ minutes: 1 }).toISO()!
  timesheets.add({ ...known, date: identifier.date, siteDiaryId: null, createdAt })
  sign(await read())
  // Linking is a change of the diary too and would take the signatures back with nobody there to
  // ask. So it reports `false` and leaves them.
  expect([await linkNewTimesheets(identifier), (await read()).clientSignatureName]).toEqual([false, 'Voss'])
})

test('answers of others stay, and whoever has answered the same says whose counts', async () => {
  const { answersEdit } = await import('./questions/diaryQuestions')
  const { layOver } = await import('#/state/edits')
  const fields = ['Visitors', 'Weather', 'Delays'].map((question, id) => ({ id, type: 'text', question }))
  // The position of an answer is the id of its question: `answers('None', 'Dry')` answers
  // questions 0 and 1.
  const answers = (...said: string[]) => said.map((value, field_id) => ({ field_id, value }))
  // Merges without a server: both sides start from `None` for the first question, and `sent` is
  // what an earlier try without an answer had written.
  const merge = (own: string[], theirs: string[], sent?: string[]) => {
    const asked = { questions: { fields: fields as never }, answers: answers('None') }
    const edit = answersEdit(asked, answers(...own))
    const diary = {
      additionalQuestions: JSON.stringify({ fields }),
      additionalAnswers: JSON.stringify(answers(...theirs)),
    } as SupervisorSiteDiaryFragment
    const tried = sent && answersEdit(asked, answers(...sent)).own
    const merged = layOver({ ...edit, newest: edit.find(diary)!, sent: tried && [tried] })
    const said = Object.values(merged.fields).map(({ field_id, value }) => [field_id, value])
    // Returns the merged answers by question id, and the ids of those that both sides have changed
    // differently.
    return [Object.fromEntries(said), merged.contested]
  }
  // The first answer is unchanged on both sides. `Dry` meets an empty answer, which is no rival to
  // it, and `Crane` comes from the others alone, so nothing is contested.
  expect(merge(['None', 'Dry'], ['None', '', 'Crane'])).toEqual([{ 0: 'None', 1: 'Dry', 2: 'Crane' }, []])
  // `None` became `Two` here and `Three` there. The merge proposes the own answer and reports
  // question 0 as contested.
  expect(merge(['Two', 'Dry'], ['Three'])).toEqual([{ 0: 'Two', 1: 'Dry' }, ['0']])
  // What has arrived without an answer is the user's own, who may have changed it back since.
  expect(merge(['None', 'Dry'], ['Two'], ['Two'])).toEqual([{ 0: 'None', 1: 'Dry' }, []])
})
