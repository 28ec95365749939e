// @vitest-environment node
import { List, Map as PersistentMap } from 'immutable'
import { expect, test, vi } from 'vitest'
import type { FormValueMap } from '#/forms-engine'
import { playClock } from './playClock'
import { playOlderWorker } from './playOlderWorker'
import { agree, newPhone, playRandomDays, takePhone } from './randomDay'
import './wholePage'

/**
 * Two people fill in one form on phones of their own: with photos, in dead spots, closing the app at any moment, at servers
 * that lose requests and answers. In the end every answer of both is at the server, once, and what was submitted stays so.
 *
 * `RANDOM_FORMS=100 npx vitest run src/testing/sharedForms` plays more days; `FIRST_DAY=42` begins with that one.
 */
const days = Array.from({ length: Number(process.env.RANDOM_FORMS ?? 5) }, (_, i) => i)
const firstDay = Number(process.env.FIRST_DAY ?? 1)

/**
 * Taken before playOlderWorker() runs, and used at the end to read the photos back.
 */
const reach = globalThis.fetch
const worker = playOlderWorker()
const startDay = playRandomDays(worker)
const pass = playClock()
const MINUTE = 60_000

const faults = [
  { path: '/form-results', noAnswer: 'lost' },
  { path: '/form-results', noAnswer: 'unsent' },
  { path: '/form-results', status: 503 },
  { operation: 'addFormResultVersion', noAnswer: 'lost' },
  { operation: 'addFormResultVersion', delay: 400 },
  { operation: 'getNewestFormResult', noAnswer: 'unsent' },
  { operation: 'createLock', status: 503 },
  { path: '/storage/', method: 'PUT', delay: 800 },
  { path: '/storage/', method: 'PUT', status: 403 },
] as const

/** Somebody with a phone, and what they have said on it. */
const person = (userId: number, question: number) => ({
  userId,
  question,
  ...newPhone(),
  text: '',
  rows: [] as string[],
  photos: [] as string[],
  isBegun: false,
})
type Person = ReturnType<typeof person>

test.each(days.map((i) => firstDay + i))('day %i', async (seed) => {
  const { log, random, chance, pick } = startDay(seed)

  const { work } = worker
  // Each has a text question of their own, 1 and 2, but both add to the lists 3 and 4. So a text
  // has one writer, while rows and photos from two phones have to be brought together.
  const crew = [person(11, 1), person(13, 2)]
  const fields = [
    { id: 1, type: 'text', question: 'Mia' },
    { id: 2, type: 'text', question: 'Noah' },
    { id: 3, type: 'array', question: 'Attendees', field: { id: 1, type: 'text', question: 'Name' } },
    { id: 4, type: 'file', question: 'Papers' },
  ]
  const form = {
    title: 'Talk',
    description: '',
    collaborative: true,
    requiredForTimesheets: false,
    asksFor: [],
  }
  const { id: formId } = work.forms.add({ ...form, fields })
  const shift = work.allocations.find(({ userId }) => userId === crew[0]!.userId)!
  const atServer = () => work.formResults.where((result) => result.formId === formId)
  let isSubmitted = false
  let count = 0

  async function open(who: Person, isOnline: boolean) {
    takePhone(who)
    const app = await worker.open({ isOnline, person: { tenantId: 'ridgeline', userId: who.userId } })
    const { DialogStore } = await import('#/state/stores/DialogStore')
    agree(DialogStore, log)
    const parts = {
      ...(await import('#/forms/editor/FormEditing')),
      ...(await import('#/forms/results/openResult')),
      ...(await import('#/forms/results/repairOf')),
      ...(await import('#/forms/results/sendLeftForms')),
      ...(await import('#/forms/locks/FormLockManager')),
      ...(await import('#/forms-engine')),
    }
    // Takes the place of app.close, as it comes last in what open() returns, and copies the
    // storage for the next opening.
    const close = () => {
      app.close()
      who.page = { ...localStorage }
    }
    // What an earlier visit left unsent is tried again before anybody looks for the form.
    await parts.sendLeftForms()
    return { ...app, ...parts, close }
  }
  type App = Awaited<ReturnType<typeof open>>

  /** What its user finds when they open the form; nothing when they can only read it. */
  async function find(app: App, who: Person) {
    const begun = { form: { id: formId }, order_resource_date_id: shift.id, allocation: { id: shift.id } }
    const [draft] = app.FormProgressStore.findAll()
    const id = draft?.savedId ?? atServer()[0]?.id
    // Without an id there is nothing to open. The first person may begin the form, but not again
    // after an edit, because the end expects a single result.
    if (!id) return who === crew[0] && !who.isBegun ? { existing: begun } : undefined
    const savedId = String(id)
    // Ids of eleven characters or more are not asked for at the server; such a result is looked up
    // with findHere() instead.
    const newest = savedId.length < 11 ? await app.readNewest(savedId) : undefined
    // Without a copy from the server, a submission still waiting here closes the form as well.
    if (newest ? app.isClosed(newest) : app.isSubmissionWaiting(id)) return undefined
    // Somebody else's lock ends the visit. One's own does not, since an app that was closed
    // abruptly has not run cleanUp().
    const holder = newest?.is_locked && newest.lock?.lockedBy?.id
    if (holder && Number(holder) !== who.userId) return undefined
    if (newest)
      await app.FormLockManager.createCurrentUsersLock({ id: Number(id), form: { id: formId }, visit: 1 })
    const existing = newest ? await app.withOwnAnswers(newest, savedId) : await app.findHere(savedId)
    return existing ? { savedId, existing } : undefined
  }

  /** `lateBy`: how long a request may take to arrive. */
  async function visit(who: Person, lateBy: number) {
    const isOnline = chance(0.6)
    log.push(`${who.question} ${isOnline ? 'online' : 'offline'}`)
    const app = await open(who, isOnline)
    const found = await find(app, who)
    if (!found) return app.close()
    const template = (await app.getForm(formId)) ?? { id: formId, title: 'Talk', display_meta: { fields } }
    const editing = new app.FormEditing({ form: template as never, ...found } as never)
    const stop = editing.start()
    let value: FormValueMap = app.translateFromFormResult(found.existing as never, template as never)
    editing.change(value)
    // The bound is drawn again for each round. Edit 0 always passes, as the bound is at least 1;
    // edit 1 needs a draw of 1/3 or more, and edit 2 one of 2/3 or more. So there are one to three
    // edits, and three come up less often than with a single draw.
    for (let edit = 0; edit < 1 + Math.floor(random() * 3); edit++) {
      const name = `${who.question}.${++count}`
      const kind = pick(['text', 'text', 'row', 'photo'] as const)
      log.push(`  ${kind} ${name}`)
      // A new text replaces the one before, in the form and in the expectation, while rows and
      // photos add up.
      if (kind === 'text') value = value.set(who.question, (who.text = name))
      if (kind === 'row') {
        who.rows.push(name)
        value = value.update(3, (rows) => (List.isList(rows) ? rows : List()).push(name))
      }
      // The content of the file is the name itself, encoded, so the end can tell photos apart
      // although they share a filename.
      if (kind === 'photo') {
        // Phones call them all alike.
        const file = await editing.uploads.add('image.jpg', `data:image/jpeg;base64,${btoa(name)}`)
        who.photos.push(name)
        value = value.update(4, (files) =>
          (List.isList(files) ? files : List()).push(PersistentMap({ ...file, filename: 'image.jpg' })),
        )
      }
      editing.change(value)
      await editing.keepDraft()
      if (chance(0.3)) log.push(`  saves: ${await editing.save({ isQuiet: true })}`)
      if (chance(0.2)) {
        log.push('  the connection goes or comes')
        if (app.OfflineStore.isOffline) app.goOnline()
        else app.goOffline()
      }
    }
    who.isBegun = true
    if (chance(0.15)) {
      const answers = { ...app.translateToFormResult(value, fields as never), form: { id: formId } }
      const isTaken = await editing.submit(answers)
      log.push(`  submits: ${isTaken}`)
      // Stays true once a submission was taken; a later one that is refused does not undo it.
      isSubmitted ||= isTaken
    }
    if (chance(0.4)) {
      log.push('  closes the app')
      // Sending is begun but not waited for, and the app closes at some moment within the next 400
      // milliseconds. Neither stop() nor cleanUp() runs on this path.
      void editing.bringAll()
      await new Promise((resolve) => setTimeout(resolve, random() * 400))
    } else {
      log.push('  leaves')
      stop()
      await editing.bringAll()
      await app.FormLockManager.cleanUp()
    }
    app.close()
    // What is on its way comes to the server before anybody asks for it.
    await new Promise((resolve) => setTimeout(resolve, 100 + lateBy))
  }

  /** All that waits on a phone goes out. */
  async function settle(who: Person) {
    const app = await open(who, true)
    // The expectation inside throws while anything waits, and waitFor tries again until 20 seconds
    // are over. Each try moves the clock on five minutes, retries the changes and drops and
    // restores the connection, to set off whatever they may be waiting for.
    await vi.waitFor(
      async () => {
        pass(5 * MINUTE)
        await app.sendLeftForms()
        for (const change of app.changes()) change.send({ type: 'RETRY' })
        app.goOffline()
        app.goOnline()
        const waiting = app.changes().map((change) => {
          const { action, entityId, errorMessages } = change.getSnapshot().context
          return { action, entityId, errorMessages }
        })
        expect(waiting).toEqual([])
      },
      { timeout: 20_000, interval: 100 },
    )
    app.close()
  }

  try {
    for (let time = 0; time < 9; time++) {
      pass(random() * 10 * MINUTE)
      worker.platform.recover()
      let lateBy = 0
      if (chance(0.6)) {
        const fault = pick(faults)
        // A delay of 800 makes visit() wait 900 milliseconds after closing, so that the late
        // request arrives before the next person comes.
        if ('delay' in fault) lateBy = fault.delay
        log.push(JSON.stringify(fault))
        worker.platform.fail({ ...fault, times: 1 })
      }
      // The first visit belongs to the first person, since find() lets nobody else begin the form.
      await visit(time === 0 ? crew[0]! : pick(crew), lateBy)
      for (const { inProgress, answers, pastVersions } of atServer())
        log.push(
          `    there${inProgress ? '' : ', submitted'}: ${JSON.stringify(answers.map((one) => one.value ?? one.filepaths ?? one.results))} ${pastVersions.length}`,
        )
    }
    worker.platform.recover()
    for (const who of crew) await settle(who)

    const [result, ...others] = atServer()
    // A second result would mean that the form was begun twice, for instance by a repeated
    // request.
    expect(others).toEqual([])
    const answerTo = (question: number) =>
      result!.answers.find(({ field_id }) => field_id === question) as Record<string, never> | undefined
    const rows = (answerTo(3)?.results ?? []) as { value: string }[]
    const contentOf = async (path: string) => (await reach(worker.platform.storage.address(path))).text()
    const photos = await Promise.all(((answerTo(4)?.filepaths ?? []) as string[]).map(contentOf))
    // Texts are compared in the order of the crew, with an empty one for a question without an
    // answer. Rows and photos are sorted, as the order in which two phones reach the server does
    // not count.
    expect({
      texts: crew.map(({ question }) => answerTo(question)?.value ?? ''),
      rows: rows.map(({ value }) => value).sort(),
      photos: photos.sort(),
      isSubmitted: !result!.inProgress,
    }).toEqual({
      texts: crew.map(({ text }) => text),
      rows: crew.flatMap((who) => who.rows).sort(),
      photos: crew.flatMap((who) => who.photos).sort(),
      isSubmitted,
    })
  } catch (error) {
    console.log(log.join('\n'))
    throw error
  }
})
