// @vitest-environment node
import { autorun, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import type { ResultDataEntry } from '#/forms-engine'
import type { Change, RecordEdit } from '#/sitediary/sectionChange'
import { encodeGlobalId } from '#/util/globalId'
import { playOlderWorker } from './playOlderWorker'
import { playRandomDays } from './randomDay'
import './wholePage'

/**
 * Two supervisors write into the sections of one diary, at servers that lose requests and answers. Nothing of what one of them has
 * written goes away unless the other has seen it.
 *
 * `RANDOM_SECTIONS=100 npx vitest run src/testing/sharedSections` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_SECTIONS ?? 5) }, (_, i) => i)
/**
 * A day that failed can be played alone by giving its number here and setting `RANDOM_SECTIONS=1`.
 */
const firstDay = Number(process.env.FIRST_DAY ?? 1)
const worker = playOlderWorker()
const startDay = playRandomDays(worker)
const SAM = 12
const questions = [1, 3]

test.each(days.map((i) => firstDay + i))('day %i', async (seed) => {
  const { log, chance, pick } = startDay(seed)
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  app.waitForAnswers()
  const { renderHook, cleanup } = await import('@testing-library/react')
  const { useSaveSiteDiary } = await import('#/sitediary/useSaveSiteDiary')
  const { readSiteDiary } = await import('#/sitediary/readSiteDiary')
  const { answersEdit, readDiaryQuestions } = await import('#/sitediary/questions/diaryQuestions')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const { work } = worker
  const order = work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const identifier = { orderId: encodeGlobalId('Order', order.id)!, date: work.today() }
  const read = async () => (await readSiteDiary(identifier)).supervisorSiteDiary!
  await read()
  const diary = () => work.diaries.find(({ orderId, date }) => orderId === order.id && date === work.today())!

  let count = 0
  // The count makes each text unique, and the full stop ends it: `N1.` is not found within `N12.`,
  // so searching a dialog's text for one name cannot hit another.
  const name = (who: string) => `${who}${++count}.`
  /** What the other supervisor has written and nobody has seen yet. */
  const unseen = new Set<string>()
  const answersThere = () => JSON.parse(diary().answers ?? '[]') as ResultDataEntry[]

  const materialId = work.materials.all()[0]!.id
  const activityId = work.activities.find(({ isSystem }) => !isSystem)!.id
  // Puts the changed row in the place of the one with its id, or at the end if there is none. With
  // rows 4 and 5, a changed 5 leaves two rows and a new 6 makes three.
  const theirs = <Row extends { id: number }>(rows: readonly Row[], changed: Row) =>
    rows.some(({ id }) => id === changed.id)
      ? rows.map((row) => (row.id === changed.id ? changed : row))
      : [...rows, changed]
  /** The lists of a diary, by the field in which somebody writes: as it is saved, and as the other one writes it. */
  const lists = {
    notes: {
      field: 'description',
      add: (description: string) => ({ addNotes: [{ description }] }),
      change: (id: string, fields: object) => ({ updateNotes: [{ id, ...fields }] }),
      // `there` and `write` go straight to the platform's data, past the app, while `add` and
      // `change` make the input that the app sends.
      there: () => diary().notes.map(({ id, description }) => ({ id, text: description! })),
      write: (id: number, description: string) =>
        work.diaries.change(diary().id, {
          notes: theirs(diary().notes, { id, description, attachment: null }),
        }),
    },
    orderActivityActuals: {
      field: 'comment',
      add: (comment: string) => ({
        addOrderActivityActuals: [
          { activityId: encodeGlobalId('Activity', activityId)!, amount: count, comment },
        ],
      }),
      change: (id: string, fields: object) => ({ updateOrderActivityActuals: [{ id, ...fields }] }),
      there: () => diary().progress.map(({ id, comment }) => ({ id, text: comment })),
      write: (id: number, comment: string) =>
        work.diaries.change(diary().id, {
          progress: theirs(diary().progress, { id, activityId, amount: count, comment, images: [] }),
        }),
    },
    materialTransactions: {
      field: 'comments',
      add: (comments: string) => ({
        addMaterialTransactions: [
          { materialId: encodeGlobalId('Material', materialId)!, quantity: count, rate: 2, comments },
        ],
      }),
      change: (id: string, fields: object) => ({
        updateMaterialTransactions: [{ id, docketFilePath: null, ...fields }],
      }),
      there: () =>
        work.materialTransactions
          .where(({ siteDiaryId }) => siteDiaryId === diary().id)
          .map(({ id, comments }) => ({ id, text: comments })),
      // Materials are rows of their own and not a list within the diary. For an unknown id an
      // existing row serves as the pattern, without its id, and the id passed in is not used.
      write(id: number, comments: string) {
        if (work.materialTransactions.get(id)) return work.materialTransactions.change(id, { comments })
        const { id: _id, ...any } = work.materialTransactions.all()[0]!
        return work.materialTransactions.add({ ...any, siteDiaryId: diary().id, materialId, comments })
      },
    },
  } as const
  const listNames = Object.keys(lists) as (keyof typeof lists)[]

  /** The other one has signed, and nobody has seen that yet. */
  let isSigned = false
  /** Whoever has said so once takes it back, however often it is given anew. */
  let mayTakeBack = false
  function sign(): void {
    if (diary().submission) return
    const submission = { at: work.stamp(), userId: 13, signature: 'data:1' }
    work.diaries.change(diary().id, { submission })
    log.push('  others: sign')
    // Once the user has agreed to take the signature back, a new one need not survive, so the
    // check at the end of a step is not armed for it.
    isSigned = !mayTakeBack
  }

  /** The other one, by another device. */
  function others(): void {
    if (chance(0.2)) return sign()
    // Writing takes the other's own signature away in the next line, so its absence must no longer
    // count as a loss.
    isSigned = false
    work.diaries.change(diary().id, { submission: null })
    const text = name('N')
    const kind = pick([...listNames, 'answer', 'answer'] as const)
    const modifiedAt = work.stamp()
    log.push(`  others: ${kind} ${text}`)
    if (kind !== 'answer') {
      const list = lists[kind]
      const known = chance(0.5) ? list.there() : []
      const row = known.length > 0 ? pick(known) : undefined
      // The other one replaces their own earlier text or the user's. Either way the old text goes
      // by their hand, and must not be reported as lost by the app.
      if (row) unseen.delete(row.text)
      list.write(row?.id ?? work.newId(), text)
      work.diaries.change(diary().id, { modifiedAt })
    } else {
      const field_id = pick(questions)
      const before = answersThere()
      for (const one of before) if (one.field_id === field_id) unseen.delete(String(one.value))
      // An answer is replaced as a whole: the earlier one to this question is left out and the new
      // one put at the end, so each question keeps a single answer.
      const answers = [...before.filter((one) => one.field_id !== field_id), { field_id, value: text }]
      work.diaries.change(diary().id, { answers: JSON.stringify(answers), modifiedAt })
    }
    // From here on the text must stay at the server until it has been in a dialog or in a newly
    // opened form.
    unseen.add(text)
  }

  const there = () =>
    [
      ...listNames.flatMap((list) => lists[list].there().map(({ text }) => text)),
      ...answersThere().map(({ value }) => value),
    ].map(String)

  // They also write while an answer is on its way that never comes.
  const reach = globalThis.fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const orTell = async <Result,>(step: Promise<Result>) => {
      try {
        return await step
      } catch (error) {
        // The others write before the error is passed on. The app thus learns of the failure only
        // when the diary has already changed, and its next try meets their text.
        if (String(request[1]?.body).includes('mutation saveSiteDiary') && chance(0.6)) others()
        throw error
      }
    }
    const response = await orTell(reach(...request))
    // Kept before `text` is replaced, else the new function would call itself. Both steps are
    // wrapped because a connection can break before the response or while its body is read.
    const read = response.text.bind(response)
    response.text = () => orTell(read())
    return response
  })
  // Plays the user at each dialog. It runs again when `shown` changes, so a save that asks several
  // things in a row gets an answer to each.
  const stopAnswering = autorun(() => {
    const { shown } = DialogStore
    if (!shown) return
    const text = `${shown.settings.title} ${shown.settings.rawBody}`
    // Everybody knows their own words.
    const isYes = shown.settings.title === 'sendOnce.equal.title' || chance(0.5)
    log.push(`  asked: ${text} ${isYes}`)
    // Being named in the question counts as seen, whichever answer follows: after that the user
    // may knowingly overwrite it.
    for (const one of unseen) if (text.includes(one)) unseen.delete(one)
    const isAboutSignature = shown.settings.title === 'siteDiary.signedMeanwhile.title'
    if (isAboutSignature) {
      isSigned = false
      mayTakeBack = isYes
    }
    // The answer comes after this run has ended. In between the others may write once more, so an
    // answer can refer to a state that has passed, and that newer text must still not be lost.
    queueMicrotask(() => {
      // Whose signature may be taken back is asked once.
      if (!isAboutSignature && chance(0.5)) others()
      runInAction(() => void (isYes ? DialogStore.confirm(shown) : DialogStore.cancel(shown)))
    })
  })

  /** What a form begins with is seen. */
  async function open() {
    const seen = await read()
    for (const text of there()) unseen.delete(text)
    isSigned = false
    // A form that begins with a signed diary shows the signature, so saving from it may take that
    // signature back.
    mayTakeBack = !!diary().submission
    const { result } = renderHook(() => useSaveSiteDiary(identifier))
    return {
      seen,
      save: (change: Change | RecordEdit<object>) => result.current.send(change as never),
      remove: (list: keyof typeof lists, record: { id: string }) =>
        result.current.removeRecord(list, record, { successText: '', errorText: '' }),
    }
  }

  try {
    const added: string[] = []
    for (let step = 0; step < 12; step++) {
      // Faults ordered for more requests than the last step sent would otherwise reach into this
      // one.
      worker.platform.recover()
      const { seen, save, remove } = await open()
      const text = name('S')
      const listName = pick(listNames)
      const { field, add, change: toInput } = lists[listName]
      const rows: readonly { id: string }[] = seen[listName] ?? []
      const row = rows.length > 0 ? pick(rows) : undefined
      const kind = pick(['add', ...(row ? (['change', 'remove'] as const) : []), 'answer'] as const)
      log.push(`${kind} ${listName} ${text}`)
      const change = (own: string): Change | RecordEdit<object> => {
        if (kind === 'add') return { input: add(own) }
        if (kind === 'change') {
          const fieldsOf = (record: object) => ({ [field]: Reflect.get(record, field) as unknown })
          // `before` is what the form began with and `own` what the user typed. `find` fetches the
          // same row from the newest diary, or nothing if it has been removed meanwhile.
          return {
            before: fieldsOf(row!),
            own: { [field]: own },
            find(newest) {
              const found = newest[listName]?.find(({ id }) => id === row!.id)
              return found && fieldsOf(found)
            },
            describe: (name, newest) => String(Reflect.get(newest, name)),
            toChange: (changes) => ({ input: toInput(row!.id, changes) }),
          }
        }
        const asked = readDiaryQuestions(seen)
        // The running count chooses the question: an odd count gives 3, an even one 1.
        const field_id = questions[count % 2]!
        const given = [...asked.answers.filter((one) => one.field_id !== field_id), { field_id, value: own }]
        return answersEdit(asked, given) as RecordEdit<object>
      }
      if (kind === 'add') added.push(text)
      // This falls between opening the form and saving it, so `seen` is already old when the
      // change is made from it.
      if (chance(0.6)) others()
      const wanted = kind === 'remove' ? { input: {} } : change(text)
      for (let tries = 0; ; tries++) {
        // New faults are ordered in the first three tries at most, so that the loop comes to an
        // end.
        if (chance(0.5) && tries < 3) {
          // `lost` stands twice to come up more often than the others. It is the case in which a
          // second try could add the same row again.
          const fault = pick([
            { noAnswer: 'lost' },
            { noAnswer: 'lost' },
            { noAnswer: 'unsent' },
            { status: 503 },
          ] as const)
          log.push(`  ${JSON.stringify(fault)}`)
          worker.platform.fail({ operation: 'saveSiteDiary', ...fault, times: pick([1, 1, 2]) })
        }
        // Each try sends the same `wanted`, as a user would who presses save again in an unchanged
        // form.
        const answer = kind === 'remove' ? await remove(listName, row!) : await save(wanted)
        log.push(`  ${JSON.stringify(answer)} ${there()}`)
        // What has changed since is to be seen first.
        if (!answer || answer.success || ('isChanged' in answer && answer.isChanged)) break
        if (chance(0.3)) others()
      }
      // What is still unseen but no longer at the server was overwritten without the user having
      // been told.
      const lost = [...unseen].filter((one) => !there().includes(one))
      expect(lost).toEqual([])
      if (isSigned) expect(diary().submission).not.toBeNull()
    }
    // Texts are unique, so one that is there twice was added by two requests of the same save. A
    // text that is gone is fine here, since it may have been changed or removed later.
    const twice = added.filter((one) => there().filter((text) => text === one).length > 1)
    expect(twice).toEqual([])
  } catch (error) {
    console.log(log.join('\n'))
    throw error
  } finally {
    // The next day wraps `fetch` anew; without putting the real one back, the wrappers would pile
    // up and an earlier day's others would go on writing.
    stopAnswering()
    vi.stubGlobal('fetch', reach)
    cleanup()
  }
})
