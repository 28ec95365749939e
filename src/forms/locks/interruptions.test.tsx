// @vitest-environment node
import { afterEach, describe, expect, it, vi } from 'vitest'
import { eventually, playOlderWorker } from '#/testing/playOlderWorker'
import '#/testing/wholePage'
import type { PickResult } from '#/device/camera'
import type { RouteProps } from '#/state/navigation/matchRoute'

/** The camera answers when the test says so. */
const camera = vi.hoisted(() => ({}) as { answer: (picked: PickResult) => void })
// Only the picking of photos is replaced. Its promise stays open until a test calls
// `camera.answer`, so a photo can arrive at a chosen moment.
vi.mock('#/device/camera', async (original) => ({
  ...(await original<object>()),
  pickPhotos: () => new Promise<PickResult>((resolve) => (camera.answer = resolve)),
}))

const worker = playOlderWorker()
type App = Awaited<ReturnType<typeof worker.open>>
const [mia, noah] = [11, 13]

const topic = (value: string) => ({ field_id: 1, '$type:text': 1, value })
const attendees = {
  field_id: 3,
  '$type:array': 1,
  results: [{ field_id: 0, '$type:text': 1, value: 'Noah Clarke' }],
}
/**
 * Set by `open` and read by the helpers below, so a test has to open a form before it uses them.
 */
let id = 0

/** As long as the app takes to notice. */
const aMoment = () => new Promise((resolve) => setTimeout(resolve, 200))

/** A form that a crew fills in, on the screen of Mia. */
async function open({ title, field: name } = { title: 'Toolbox talk', field: /Topic/ }) {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { work } = worker
  const { id: formId } = work.forms.find((form) => form.title === title)!
  // An hour back, so that whatever is written during the test is newer than the form's last
  // change.
  const at = work.now().minus({ hours: 1 }).toISO()!
  const by = { createdBy: mia, modifiedBy: mia, createdAt: at, modifiedAt: at, submittedAt: null }
  ;({ id } = work.formResults.add({
    ...by,
    formId,
    allocationId: null,
    orderId: null,
    answers: [topic('Heights')],
    inProgress: true,
    pastVersions: [],
    lock: null,
  }))
  const [page, { observer }, { InProgressForm }, { RouteStore }, { DialogStore }] = await Promise.all([
    import('@testing-library/react'),
    import('mobx-react-lite'),
    import('../screens/InProgressForm'),
    import('#/state/navigation/RouteStore'),
    import('#/state/stores/DialogStore'),
  ])
  const params = { id: String(formId), form_result_id: String(id) }
  // Comes before rendering, because the lock remembers the navigation step at which the screen was
  // mounted.
  RouteStore.push('/form/:id/inprogress/:form_result_id', params)
  // Reads `actionId` as an observer, so that a navigation changes the key and mounts the screen
  // anew.
  const Screen = observer(() => (
    <InProgressForm
      key={RouteStore.actionId}
      {...({ match: { params, url: '/' } } as RouteProps<'/form/:id/inprogress/:form_result_id'>)}
    />
  ))
  page.render(<Screen />)
  const field = () => page.screen.getByRole<HTMLInputElement>('textbox', { name })
  // The lock has to be Mia's on the server before a test interrupts her; otherwise a form that is
  // free could just be one that she hasn't locked yet.
  await eventually(() => expect(worker.work.formResults.need(id).lock?.userId).toBe(mia))
  await eventually(field)
  await aMoment()
  return {
    app,
    DialogStore,
    draw: () => page.render(<Screen />),
    leave: page.cleanup,
    tap: (text: string) => page.fireEvent.click(page.screen.getByText(text)),
    shown: () => field().value,
    // The default field is looked up at each call, so typing reaches the present input even after
    // the screen was mounted anew.
    type: (value: string, into = field()) => page.fireEvent.change(into, { target: { value } }),
    sendTo: () => page.screen.getByRole<HTMLInputElement>('textbox', { name: /Send to/ }),
  }
}

type Opened = Awaited<ReturnType<typeof open>>

/** A colleague finds the form free, writes and leaves. `answers`: theirs, beside those that are there. */
async function writeElsewhere(answers: { field_id: number }[], isLockLost = false) {
  const { formResults } = worker.work
  // Normally waits until the app has given its lock back. With `isLockLost` the write goes ahead
  // at once and clears the lock, as if it had run out.
  if (!isLockLost) await eventually(() => expect(formResults.need(id).lock).toBeNull())
  // Answers are replaced by question: writing field 3 keeps the topic in field 1, while writing
  // field 1 takes its place.
  const others = formResults
    .need(id)
    .answers.filter((there) => !answers.some(({ field_id }) => field_id === there.field_id))
  formResults.change(id, {
    answers: [...others, ...answers] as never,
    modifiedBy: noah,
    modifiedAt: worker.work.now().toISO()!,
    lock: null,
  })
}

const show = (state: 'visible' | 'hidden') => {
  // The property can't simply be assigned, so it is redefined, and stays configurable for the next
  // call. Redefining it tells nobody, hence the event.
  Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}
const interruptions: Record<string, { begin(app: App): void; end(app: App): void }> = {
  'in the background': { begin: () => show('hidden'), end: () => show('visible') },
  'without a connection': { begin: (app) => app.goOffline(), end: (app) => app.goOnline() },
}
const answers = () => worker.work.formResults.need(id).answers
/** The topic, and who was there. */
const said = () => {
  // Throws while nobody has answered field 3, which makes `eventually` try again.
  const [about, people] = [1, 3].map((question) => answers().find(({ field_id }) => field_id === question))
  return [about?.value, ...(people as typeof attendees).results.map(({ value }) => value)]
}

afterEach(async () => (await import('@testing-library/react')).cleanup())

describe.each(Object.entries(interruptions))('after a while %s', (_, { begin, end }) => {
  it('a form has what a colleague has written meanwhile, and what was typed just before', async () => {
    const { app, shown, type } = await open()
    // Nothing is awaited between typing and the interruption, so the answer can't count on having
    // been saved before.
    type('Ladders')
    begin(app)
    await aMoment()
    // Without a connection the app can't give the lock back, and waiting for that would not end;
    // in the background it does so itself.
    await writeElsewhere([attendees], app.OfflineStore.isOffline)
    end(app)
    await eventually(() => expect(said()).toEqual(['Ladders', 'Noah Clarke']))
    expect(shown()).toBe('Ladders')
    // Another save after the return shows that the editor has taken over the colleague's answer
    // and doesn't write it away.
    type('Ladders and ropes')
    await eventually(() => expect(said()).toEqual(['Ladders and ropes', 'Noah Clarke']))
    expect(worker.work.formResults.need(id).pastVersions).toContainEqual(
      expect.objectContaining({ createdBy: noah }),
    )
  })
})

it('an answer to a question that the office has just added stays, though the device doesn’t know it yet', async () => {
  const { shown, type } = await open()
  show('hidden')
  // The form has no question 9, so this answer has no input on the screen and must survive in the
  // data alone.
  const added = { ...topic('Loud'), field_id: 9 }
  await writeElsewhere([topic('Ropes'), added])
  show('visible')
  await eventually(() => expect(shown()).toBe('Ropes'))
  type('Ladders')
  await eventually(() => expect(answers()).toContainEqual(topic('Ladders')))
  // Checked only after `Ladders` has arrived, since before that save the answer would be there
  // anyway.
  expect(answers()).toContainEqual(added)
})

it('a photo that comes when the user is back already joins what a colleague has written', async () => {
  const { tap } = await open({ title: 'Site photos', field: /Location/ })
  tap('Take a photo')
  show('hidden')
  await aMoment()
  // The phone sleeps behind its camera, and the lock runs out.
  await writeElsewhere([topic('North gate')], true)
  show('visible')
  // Gives the look at the colleague's answers time to finish, so that the photo comes to a form
  // that is already up to date.
  await new Promise((resolve) => setTimeout(resolve, 1000))
  const dataUrl = 'data:image/jpeg;base64,eA=='
  camera.answer({
    files: [{ name: 'site.jpg', blob: new Blob(['x']), dataUrl }],
    cancelled: false,
    denied: false,
  })
  await eventually(() =>
    expect(answers()).toMatchObject([{ value: 'North gate' }, { filenames: [expect.stringMatching('jpg')] }]),
  )
})

it('whose answer counts is the user’s to say where a colleague has answered the same', async () => {
  const { app, shown, type, DialogStore } = await open()
  app.goOffline()
  type('Ladders')
  await aMoment()
  await writeElsewhere([topic('Ropes')], true)
  app.goOnline()
  // Both have answered field 1, so the two can't be joined, and the dialog names the question.
  // Confirming it takes the colleague's `Ropes`.
  await eventually(() => expect(DialogStore.settings?.rawBody).toContain('Topic'))
  await DialogStore.confirm(DialogStore.shown!)
  await eventually(() => expect(shown()).toBe('Ropes'))
})

it('a submission that the device has no room for is not the end of the saving', async () => {
  const { app, type, tap } = await open()
  type('Ladders')
  // Only the first write from here on fails; later ones reach the real storage again.
  const write = vi
    .spyOn(app.storageService, 'changeItem')
    .mockRejectedValueOnce(new Error('The disk is full'))
  tap('Submit')
  await eventually(() => expect(write).toHaveBeenCalled())
  // Asked for after the failed write: the answer must still get to the server.
  await eventually(() => expect(answers()[0]).toMatchObject({ value: 'Ladders' }))
})

it.each([
  ['is submitted', (app: Opened) => app.tap('Submit')],
  ['leaves the foreground', () => show('hidden')],
])('a form that %s lies on the device as it is, though an earlier answer is late', async (_, go) => {
  const opened = await open()
  const { app, type, sendTo } = opened
  const { platform } = worker
  // Holds the save of `Ladders` for 5 seconds at its look at the newest result, so that what is
  // typed next comes while it is under way.
  platform.fail({ operation: 'getNewestFormResult', delay: 5000 })
  type('Ladders')
  const isSaving = () =>
    platform.requests.arrived.some(({ operations }) => operations.includes('getNewestFormResult'))
  await eventually(() => expect(isSaving()).toBe(true))
  type('Ladders and ropes')
  type('ann@example.com', sendTo())
  go(opened)
  await aMoment()
  // Read about 200 ms after the interruption, long before the 5 seconds are over, so the draft
  // can't owe its content to the save that is waiting.
  const { [id]: draft } = (await app.storageService.getItem('forms_multisave', {})) as Record<number, object>
  const result_data = expect.arrayContaining([expect.objectContaining({ value: 'Ladders and ropes' })])
  expect(draft).toMatchObject({ item: { result_data, begunEmail: { to: 'ann@example.com' } } })
})

it('whoever leaves before the form has come keeps nobody else out', async () => {
  const { draw, leave } = await open()
  const holder = () => worker.work.formResults.need(id).lock?.userId
  leave()
  await eventually(() => expect(holder()).toBeUndefined())
  // Delays each of the two requests in turn by 600 ms. The user leaves after 200, so the answer
  // comes some 400 ms too late, and the 1500 ms leave time for a late lock to be given back.
  for (const operation of ['getFormResults', 'createLock']) {
    worker.platform.fail({ operation, delay: 600, times: 1 })
    draw()
    await aMoment()
    leave()
    await new Promise((resolve) => setTimeout(resolve, 1500))
    expect(holder()).toBeUndefined()
  }
})
