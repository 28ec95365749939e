// @vitest-environment node
import { ApolloProvider } from '@apollo/client/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { RouteStore as RouteStoreType } from '#/state/navigation/RouteStore'
import { addTimesheet, changeTimesheet } from '../../local-platform/world/timesheets'
import { signShownDiary } from './signShownDiary'
import { playWorker } from './workerOnPlatform'

/*
 * What is being edited belongs to whoever edits it, and takes back nobody else's work. Each editor has a row here, and all
 * go through the same troubles. A row names two fields: `one`, where two people who write different things contradict each
 * other, and `another`.
 */
const worker = playWorker()
/**
 * Taken from what the played worker's `open` resolves to, so the rows below follow that helper
 * without a type kept by hand.
 */
type App = Awaited<ReturnType<typeof worker.open>>
type Field = 'one' | 'another'
type Content = Record<Field, string | null | undefined>

/**
 * The tests call `prepare`, `refresh` and `open` in this order. The other members rely on it,
 * because `open` sets the shared `id` and finds what to edit among the things that `refresh` has
 * brought.
 */
interface Editor {
  /**
   * Left out in Mia's own rows. The ways out that claim the device then fall back to `mia`.
   */
  userId?: number
  /** The name of what saves it. */
  operation: string
  /** Makes what is edited, where that is nothing new, and brings it to the device. */
  prepare(app: App): Promise<unknown>
  /** Reads what the lists show anew. */
  refresh(app: App): Promise<void>
  /** Opens its page the way a user does. Gives the way out that takes the page off the screen. */
  open(app: App): Promise<() => void>
  /**
   * Changes the edit alone. Nothing may reach the lists or the server before `save`.
   */
  type(app: App, field: Field, text: string): void
  inEditor(app: App): Content
  /** What all other pages show; nothing as long as it is nowhere but in its editor. */
  inLists(app: App): Content | undefined
  /**
   * Takes no `app`, since it looks into the platform's own world. A wrong cache on the device can
   * therefore not hide what was really stored.
   */
  atServer(): Content | undefined
  /**
   * A refusal comes back as `success: false`, with a text for the user where there is one. The
   * tests match on the result and expect no exception.
   */
  save(app: App): Promise<{ success: boolean; error?: string }>
  /** The page's own way back, where the user has said that they want to leave. */
  giveUp(app: App): void
  /** Somebody else is quicker. Not of what is new. */
  changeElsewhere?(field: Field, text: string): void
}

const [mia, sam] = [11, 12]
/**
 * A function, so the world is looked up at each use and not once while the file loads.
 */
const work = () => worker.platform.world.of('ridgeline')
const names = { one: 'location', another: 'comments' } as const
/**
 * An empty text and null count as the same: a location 'Gate 1' with comments '' gives { one:
 * 'Gate 1', another: null }. Without a timesheet the result is undefined, which `inLists` and
 * `atServer` use for "nowhere yet".
 */
const contentOf = (timesheet: { location: string | null; comments: string | null } | null | undefined) =>
  timesheet ? { one: timesheet.location || null, another: timesheet.comments || null } : undefined

/** Draws nothing but what keeps the edit of a page. */
async function openPage(app: App, ...route: Parameters<typeof RouteStoreType.push>) {
  // The file runs in the node environment and has only types of the app at its top. What draws is
  // loaded here, when an app has already been opened.
  const [{ renderHook, cleanup }, { useEditing }, { RouteStore }] = await Promise.all([
    import('@testing-library/react'),
    import('#/timesheets/editor/useEditing'),
    import('#/state/navigation/RouteStore'),
  ])
  // The route has to be current before the hook is drawn, as on a page that was reached by
  // navigation.
  RouteStore.push(...route)
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={app.graphClient}>{children}</ApolloProvider>
  )
  // Reads the `id` of the file, so a row must set it before it calls `openPage`.
  renderHook(() => useEditing(id, {}), { wrapper })
  return cleanup
}

/**
 * The allocation whose shift starts today, found by comparing the date at the front of `startAt`.
 * The world must hold one for the user, since callers read its `id` without a check.
 */
const allocationOf = (userId: number) =>
  work().allocations.find((allocation) => {
    const shift = work().shifts.need(allocation.shiftId)
    return allocation.userId === userId && shift.startAt.startsWith(work().today())
  })!

/**
 * The key of what is open now, written by the `open` of each row and read by its other members.
 * One variable is enough because the tests run one after another.
 */
let id = ''

/**
 * What the timesheet rows share. The edit lies under `editIdOf(id)`, while lists read the plain
 * `id`; that difference is what lets the tests tell an edit from what is saved.
 */
const timesheet = {
  type: (app, field, text) => app.patchTimesheet(app.editIdOf(id), { [names[field]]: text }),
  inEditor: (app) => contentOf(app.readTimesheet(app.editIdOf(id)))!,
  // Looks for Mia's allocation and not for `id`, so it also works for a new timesheet, which gives
  // undefined until it has arrived.
  atServer: () =>
    contentOf(worker.arrived().find(({ allocationId }) => allocationId === allocationOf(mia).id)),
  giveUp: (app) => app.giveUpEditing(id),
} satisfies Partial<Editor>

/** Mia has written her hours today. */
const saved = {
  ...timesheet,
  // Writes straight into the world, past the app. The device learns of the timesheet only by the
  // `refresh` that follows.
  prepare(app) {
    // Joins the world's day, the clock and the world's offset: '07:00' on 2024-05-01 at +02:00
    // becomes 2024-05-01T07:00:00+02:00. Without the offset the time would depend on the zone of
    // the machine.
    const at = (clock: string) => `${work().today()}T${clock}:00${work().now().toFormat('ZZ')}`
    const [activity] = work().activities.all()
    addTimesheet(work(), work().needUser(mia), {
      userId: mia,
      date: work().today(),
      allocationId: allocationOf(mia).id,
      entries: [{ activityId: activity!.id, startAt: at('07:00'), endAt: at('15:00'), minutes: null }],
      location: 'Gate 1',
      comments: 'Dry',
    })
    return app.activities()
  },
  changeElsewhere(field, text) {
    // This `id` is the one at the server and hides the `id` of the file. The change is made in
    // Sam's name but past the app, so even where Sam is the one at the device, the device knows
    // nothing of it.
    const { id } = worker.arrived().find(({ allocationId }) => allocationId === allocationOf(mia).id)!
    changeTimesheet(work(), work().needUser(sam), id, { [names[field]]: text })
  },
} satisfies Partial<Editor>

/** Sam writes it for her, or corrects it. */
const supervised = {
  userId: sam,
  operation: 'saveSiteDiary',
  async refresh(app) {
    const { readSiteDiary } = await import('#/sitediary/readSiteDiary')
    await readSiteDiary(await diaryOf(app))
  },
  // Replaces the `inEditor` of `timesheet`, because the rows spread `supervised` last. Turning the
  // spreads round would read the worker's timesheet instead.
  inEditor: (app) => contentOf(app.readSupervisedTimesheet(app.editIdOf(id)))!,
} satisfies Partial<Editor>

/**
 * `readQuery` looks only into Apollo's cache and sends nothing, so the diary must have been loaded
 * by `refresh` before.
 */
async function readDiary(app: App) {
  const { getSiteDiaryQueryVariables } = await import('#/sitediary/siteDiaryIdentifier')
  const variables = getSiteDiaryQueryVariables(await diaryOf(app))
  return app.graphClient.readQuery({ query: app.documents.getSupervisorSiteDiary, variables })!
}

const openSupervised = (app: App) =>
  openPage(app, '/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId', {
    siteDiaryIdentifier: 'x',
    timesheetId: id,
  })

/**
 * The keys become the names of the test groups. A row without `changeElsewhere` skips the tests
 * about other people's changes.
 */
const editors: Record<string, Editor> = {
  'a worker’s timesheet': {
    ...saved,
    operation: 'updateDailyLogTimesheet',
    async refresh(app) {
      await app.fetchDay()
    },
    async open(app) {
      // Not every timesheet has an allocation. Where it is null the comparison is with undefined
      // and fails, as it should.
      const isIt = ({
        trackingAllocation: is,
      }: {
        trackingAllocation: { trackingAllocationId: number } | null
      }) => is?.trackingAllocationId === allocationOf(mia).id
      id = app.day().timesheets!.find(isIt)!.id
      return openPage(app, '/timesheet/:id', { id })
    },
    inLists: (app) => contentOf(app.readTimesheet(id)),
    // The tests about other people change the world and save without a `refresh` of their own in
    // between, so the save itself has to find out what has changed.
    save: (app) =>
      app.sendEdited(id, {
        refresh: () => app.refreshTimesheet(id),
        send: () => app.updateDailyLogTimesheet(id),
      }),
  },
  'a new timesheet of a shift': {
    ...timesheet,
    operation: 'saveDailyLogTimesheet',
    prepare: (app) => app.activities(),
    async refresh(app) {
      await app.fetchDay()
    },
    // Runs again whenever the page is opened again, and the tests then expect the earlier text.
    // Asking twice for the same shift must therefore lead back to the draft that was begun.
    async open(app) {
      const { addAllocationTimesheet } = await import('#/timesheets/creation/addTimesheet')
      const { RouteStore } = await import('#/state/navigation/RouteStore')
      const shift = app
        .day()
        .trackingAllocations!.find(
          ({ trackingAllocationId }) => trackingAllocationId === allocationOf(mia).id,
        )!
      addAllocationTimesheet(shift.id)
      // The new timesheet's key is known only from where the app has navigated to: the last part
      // of '/timesheet/new/abc' is 'abc'.
      id = RouteStore.currentPath!.split('/').at(-1)!
      return openPage(app, '/timesheet/new/:id', { id })
    },
    inLists(app) {
      const isIt = ({ trackingAllocationId }: { trackingAllocationId: number }) =>
        trackingAllocationId === allocationOf(mia).id
      // Undefined until the timesheet is saved, as the draft must not show among those of the day.
      // The check below runs at each reading, so before and after the save alike.
      const made = app.day().timesheets!.find(({ trackingAllocation: is }) => is && isIt(is))
      // A shift has either a row of its own, or its timesheet.
      expect(app.day().trackingAllocations!.some(isIt)).toBe(!made)
      return contentOf(made)
    },
    save(app) {
      const allocation = app.readTimesheetOrThrow(id).trackingAllocation!
      const send = () => app.saveDailyLogTimesheet(id, allocation.id)
      return app.sendEdited(id, { refresh: () => app.refreshTimesheet(id), send })
    },
  },
  'a supervisor’s timesheet of a diary': {
    ...saved,
    ...supervised,
    async open(app) {
      const { supervisorTimesheets } = await readDiary(app)
      id = supervisorTimesheets!.timesheets!.find(
        ({ trackingAllocation: is }) => is?.trackingAllocationId === allocationOf(mia).id,
      )!.id
      return openSupervised(app)
    },
    inLists: (app) => contentOf(app.readSupervisedTimesheet(id)),
    // A method and no arrow function, since `this.refresh` comes from the spread `supervised`. It
    // has to be called as `editor.save(app)`; taken off its row it would lose `this`.
    async save(app) {
      const [{ saveSiteDiary }, { toEditTimesheetInput }, identifier] = await Promise.all([
        import('#/sitediary/saveSiteDiary'),
        import('#/timesheets/sending/inputs'),
        diaryOf(app),
      ])
      return app.sendEdited(id, {
        refresh: () => this.refresh(app),
        // The input is put together when `send` is called, so it holds the timesheet as it is then
        // and not as it was when the save began.
        send: () =>
          saveSiteDiary(identifier, {
            updateTimesheets: [toEditTimesheetInput(app.readSupervisedTimesheet(id)!)],
          }),
      })
    },
  },
  'a supervisor’s new timesheet of a shift': {
    ...timesheet,
    ...supervised,
    // No timesheet is written here, unlike in `saved`, so the shift is still without one when the
    // page opens.
    prepare: (app) => app.activities(),
    async open(app) {
      const { createLocalTimesheetFromAllocation } = await import('#/sitediary/localSiteDiaryTimesheet')
      const { supervisorTrackingAllocations } = await readDiary(app)
      const isIt = ({ trackingAllocationId }: { trackingAllocationId: number }) =>
        trackingAllocationId === allocationOf(mia).id
      const shift = supervisorTrackingAllocations!.trackingAllocations!.find(isIt)!
      id = createLocalTimesheetFromAllocation({ trackingAllocationId: shift.id }).id
      return openSupervised(app)
    },
    // Taken from the platform, so in this row the lists and the server have one source: undefined
    // before the save, the stored timesheet after it.
    inLists: () => timesheet.atServer(),
    async save(app) {
      const [{ saveSiteDiary }, { toSiteDiaryTimesheetInput }, identifier] = await Promise.all([
        import('#/sitediary/saveSiteDiary'),
        import('#/timesheets/sending/inputs'),
        diaryOf(app),
      ])
      const input = () => toSiteDiaryTimesheetInput(app.readSupervisedTimesheet(id)!, null)
      return app.sendEdited(id, {
        // There is nothing at the server yet that could be read anew.
        refresh: () => Promise.resolve(),
        send: () => saveSiteDiary(identifier, { addTimesheets: [input()] }, { draft: id }),
      })
    },
  },
}

/** The older diaries of orders: what somebody has signed, to be signed again. */
const orderDiary = () => work().diaries.find(({ orderId, submission }) => orderId === 4101 && !!submission)!
/**
 * Puts the exports of four modules into one object, so that the row reaches stores and functions
 * by name alone.
 */
const diaryParts = async () => ({
  ...(await import('#/sitediary-orders/models/SiteDiaryStore')),
  ...(await import('#/sitediary-orders/models/SiteDiaryEditState')),
  ...(await import('#/sitediary-orders/loading/drafts')),
  ...(await import('#/offline/progressStores')),
})
/**
 * Filled by `refresh`, and filled again after each way out. The row's `open`, `type`, `inEditor`,
 * `inLists`, `save` and `giveUp` read it, so none of them may run before the first `refresh`.
 */
let parts: Awaited<ReturnType<typeof diaryParts>>

editors['an order’s diary that was signed'] = {
  userId: sam,
  operation: 'updateSiteDiary',
  async prepare() {
    const { id, notes } = orderDiary()
    // In this method `id` and `timesheet` are keys in the world and hide the two names of the
    // file.
    for (const { id: timesheet } of work().timesheets.where(({ siteDiaryId }) => siteDiaryId === id))
      work().timesheets.change(timesheet, { isApproved: false })
    // Gives `one` a known start and leaves at most one note, so that `notes[0]` means the same
    // note in the editor, at the server and in `changeElsewhere`.
    work().diaries.change(id, { manualWeather: 'Dry', notes: notes.slice(0, 1) })
  },
  async refresh() {
    parts = await diaryParts()
    // Read anew when it is opened the next time; one that is open is opened again.
    if (!parts.SiteDiaryStore.siteDiarySummary.id) return
    parts.SiteDiaryStore.setSummary({ id: null })
    await (await import('#/sitediary-orders/loading/loadSiteDiary')).loadSiteDiary(id)
  },
  async open() {
    const [{ renderHook, cleanup }, { useOpenDiary }] = await Promise.all([
      import('@testing-library/react'),
      import('#/sitediary-orders/loading/useOpenDiary'),
    ])
    // The store holds the id as text, and the wait below compares with `toBe`: a number 7 would
    // never equal '7'.
    id = String(orderDiary().id)
    if (!parts.SiteDiaryProgressStore.isReady) await parts.SiteDiaryProgressStore.initialise()
    renderHook(() => useOpenDiary(id))
    // Loading goes on after the hook is drawn. Both conditions are needed, as the right id alone
    // does not say that the diary has finished initialising.
    await vi.waitFor(() => {
      expect(parts.SiteDiaryStore.siteDiarySummary.id).toBe(id)
      expect(parts.SiteDiaryEditState.isSiteDiaryInitialising).toBe(false)
    })
    return cleanup
  },
  // The weather belongs to the summary and the text to a note of the selected order. The note is
  // copied with its other fields, so only its description differs.
  type(_app, field, text) {
    const { SiteDiaryStore } = parts
    const { notes, updateNote } = SiteDiaryStore.selectedOrderStore!
    if (field === 'one') SiteDiaryStore.setSummary({ weather: text })
    else updateNote({ ...notes[0]!, description: text })
  },
  inEditor: () => ({
    one: parts.SiteDiaryStore.siteDiarySummary.weather,
    another: parts.SiteDiaryStore.selectedOrderStore?.notes[0]?.description,
  }),
  // Checks at each reading that no draft is listed either, even while an edit is open. It uses
  // `this`, so it too must be called on its row.
  inLists() {
    expect(parts.listSiteDiaryDrafts()).toEqual([])
    return this.atServer()
  },
  atServer: () => ({ one: orderDiary().manualWeather, another: orderDiary().notes[0]?.description }),
  async save() {
    const ink = 'data:image/png;base64,AAAA'
    const signature = {
      supervisorName: 'Sam',
      supervisorSignature: ink,
      clientName: '',
      clientSignature: null,
    }
    // The signature goes into the store first, because `signShownDiary` is given nothing and works
    // on what is shown.
    parts.SiteDiaryStore.setSummary({ signature })
    const { t } = await import('#/foundation/texts/translator')
    const sent = await signShownDiary()
    // Who has changed nothing that others have changed as well signs what the page shows by now.
    const isSeen = 'isChanged' in sent && sent.error === t('decision.changed')
    const { success, ...rest } = isSeen ? await signShownDiary() : sent
    return { success, error: 'error' in rest ? String(rest.error) : undefined }
  },
  giveUp: () => parts.dropDraft(id),
  // Sets only the key of the field that was asked for, so a change of the weather leaves the notes
  // alone and the other way round.
  changeElsewhere(field, text) {
    const { id, notes } = orderDiary()
    const changes =
      field === 'one' ? { manualWeather: text } : { notes: [{ ...notes[0]!, description: text }] }
    work().diaries.change(id, changes)
  },
}

/**
 * Goes from Mia's allocation over its shift and order role to the order. Formatting and parsing
 * again gives the identifier in the app's own form.
 */
async function diaryOf(_app: App) {
  const { formatSiteDiaryIdentifierFromOrderDbId, parseSiteDiaryIdentifier } =
    await import('#/sitediary/siteDiaryIdentifier')
  const shift = work().shifts.need(allocationOf(mia).shiftId)
  const { orderId } = work().orderRoles.need(shift.orderRoleId)
  return parseSiteDiaryIdentifier(formatSiteDiaryIdentifierFromOrderDbId(orderId, work().today()))
}

/** Ways to leave a page that ask nothing. Each gives the app in which the user goes on. */
const waysOut: Record<string, (app: App, userId?: number) => Promise<App>> = {
  // The tests call a way out while the page is still drawn, and take the page off the screen only
  // afterwards.
  async 'the bottom bar'(app) {
    const { RouteStore } = await import('#/state/navigation/RouteStore')
    RouteStore.push('/shifts')
    return app
  },
  // Begins, changes and gives up a second edit. Dropping that one must leave the first untouched.
  async 'another timesheet, which is changed as well'(app) {
    const other = app.createLooseTimesheet(work().today())
    app.beginEditing(other)
    app.patchTimesheet(other, { comments: 'Never mind' })
    app.giveUpEditing(other)
    return app
  },
  // The same app goes on after the session has ended. Mia's rows pass undefined for `userId`,
  // which the default turns into `mia`.
  async 'the end of the session'(app, userId = mia) {
    const { tearDownSession, claimDevice } = await import('#/auth/tearDown')
    await tearDownSession('refused', leftByLogout)
    await app.signIn()
    await claimDevice('ridgeline', userId)
    return app
  },
  async 'somebody else who signs in'(app, userId = mia) {
    const { tearDownSession, claimDevice } = await import('#/auth/tearDown')
    await tearDownSession('user', leftByLogout)
    // A stranger owns the device in between and is signed out as well, so the work has to outlast
    // two ends of a session and still come back to its owner.
    await claimDevice('ridgeline', 99)
    await tearDownSession('user', leftByLogout)
    await app.signIn()
    await claimDevice('ridgeline', userId)
    return app
  },
  async 'somebody else, while the last write is late'(app, userId) {
    const [{ storageService }, { saveRecentRecords }] = await Promise.all([
      import('#/offline/storageService'),
      import('#/data/dashboard/recentRecords'),
    ])
    // Bound before the spy is set. Otherwise the replacement would call itself without end.
    const changeItem = storageService.changeItem.bind(storageService)
    vi.spyOn(storageService, 'changeItem').mockImplementation(async (key, change) => {
      await changeItem(key, change)
      // Writes the recent records once more, right after the work that was left has been stored.
      // This late write must not spoil what is found later.
      if (key === 'offline.leftWork') await saveRecentRecords()
    })
    return waysOut['somebody else who signs in']!(app, userId)
  },
  async 'another tab, and back'(app) {
    const { readStoredRecords, showStoredRecords } = await import('#/data/dashboard/cachePersistence')
    await app.saveCache()
    const records = await readStoredRecords()
    // `clearStore` empties the cache without asking for the queries again, so what is shown next
    // comes from the stored records alone.
    await app.graphClient.clearStore()
    showStoredRecords(app.graphClient.cache, records)
    return app
  },
  async 'a reload'(app, userId) {
    // Uses the window's own `Event`, as Node has a global class of the same name.
    document.dispatchEvent(new window.Event('visibilitychange'))
    const { saveRecentRecords } = await import('#/data/dashboard/recentRecords')
    await saveRecentRecords()
    app.close()
    return worker.open({ userId })
  },
  // Unlike the reload above, it does not wait for `saveRecentRecords` before the app closes.
  async 'a reload that leaves the device no time to write'(app, userId) {
    document.dispatchEvent(new window.Event('visibilitychange'))
    app.close()
    return worker.open({ userId })
  },
}
/**
 * Stands below the functions that use it, which works because they run only in the tests, when the
 * whole file has been evaluated.
 */
const leftByLogout = ['device', 'everyones', 'signIn'] as const

// The `void` matters: Vitest takes a function returned from `beforeEach` for a clean-up and would
// call the spy.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(async () => {
  // Comes before the write below, which would otherwise still meet the `put` that throws in the
  // test of the full device.
  vi.restoreAllMocks()
  // The next test begins with an empty device.
  const { saveRecentRecords } = await import('#/data/dashboard/recentRecords')
  await saveRecentRecords()
})

describe.each(Object.entries(editors))('%s', (_name, editor) => {
  const { userId } = editor
  // Notes what the lists and the server hold before anything is typed. The tests compare with
  // these two to show that an edit has not leaked.
  async function open() {
    const app = await worker.open({ userId })
    await editor.prepare(app)
    await editor.refresh(app)
    const close = await editor.open(app)
    return { app, close, inLists: editor.inLists(app), atServer: editor.atServer() }
  }

  it('shows an edit in its editor only, until it is saved', async () => {
    const { app, inLists, atServer } = await open()
    editor.type(app, 'one', 'Gate 4')
    expect(editor.inEditor(app).one).toBe('Gate 4')
    expect([editor.inLists(app), editor.atServer()]).toEqual([inLists, atServer])
    expect(await editor.save(app)).toMatchObject({ success: true })
    expect([editor.inLists(app)?.one, editor.atServer()?.one]).toEqual(['Gate 4', 'Gate 4'])
  })

  it('keeps an edit that the server refuses, in its editor only', async () => {
    const { app, inLists } = await open()
    editor.type(app, 'one', 'Gate 4')
    // GraphQL reports a refusal inside an answer with status 200, so the save has to look at
    // `errors` and not at the status.
    worker.platform.fail({
      operation: editor.operation,
      status: 200,
      body: { data: null, errors: [{ message: 'No' }] },
    })
    expect(await editor.save(app)).toMatchObject({ success: false })
    worker.platform.recover()
    expect([editor.inEditor(app).one, editor.inLists(app)]).toEqual(['Gate 4', inLists])
    expect(await editor.save(app)).toMatchObject({ success: true })
    expect(editor.atServer()?.one).toBe('Gate 4')
  })

  it('forgets an edit that is given up', async () => {
    const { app, close, inLists, atServer } = await open()
    editor.type(app, 'one', 'Gate 4')
    editor.giveUp(app)
    close()
    await editor.open(app)
    // Compares with the typed text only, since the rows start differently: 'Gate 1' in a saved
    // timesheet, 'Dry' in the order's diary.
    expect(editor.inEditor(app).one).not.toBe('Gate 4')
    expect([editor.inLists(app), editor.atServer()]).toEqual([inLists, atServer])
  })

  it.each(Object.entries(waysOut))('is found as it was left by way of %s', async (_way, leave) => {
    const { app, close, inLists, atServer } = await open()
    editor.type(app, 'one', 'Gate 4')
    const next = await leave(app, userId)
    close()
    // From here on only `next` counts, which may be a new app. It needs its lists again before
    // `open` can look anything up in them.
    await editor.refresh(next)
    await editor.open(next)
    expect(editor.inEditor(next).one).toBe('Gate 4')
    expect([editor.inLists(next), editor.atServer()]).toEqual([inLists, atServer])
    expect(await editor.save(next)).toMatchObject({ success: true })
    expect(editor.atServer()?.one).toBe('Gate 4')
  })

  it('can be left and saved on a full device', async () => {
    const { app, close } = await open()
    // Set on the prototype, so it hits every store, and only after `open`, so the preparation
    // could still write. From here the edit has to live without the disk.
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('The disk is full', 'QuotaExceededError')
    })
    editor.type(app, 'one', 'Gate 4')
    close()
    await editor.open(app)
    expect(editor.inEditor(app).one).toBe('Gate 4')
    expect(await editor.save(app)).toMatchObject({ success: true })
    expect(editor.atServer()?.one).toBe('Gate 4')
  })

  // Taken off its row, so a `changeElsewhere` must not use `this`.
  const { changeElsewhere } = editor
  describe.runIf(changeElsewhere)('while somebody else changes it', () => {
    it('shows theirs as long as nothing is edited', async () => {
      const { app } = await open()
      changeElsewhere!('one', 'Gate 7')
      await editor.refresh(app)
      await vi.waitFor(() => expect(editor.inEditor(app).one).toBe('Gate 7'))
      // The device has not heard of this change when it saves. Sending the old text of `another`
      // along would undo 'Muddy'.
      changeElsewhere!('another', 'Muddy')
      expect(await editor.save(app)).toMatchObject({ success: true })
      expect(editor.atServer()).toEqual({ one: 'Gate 7', another: 'Muddy' })
    })

    // The two touch different fields, so nothing has to be decided: 'Gate 4' and 'Muddy' both end
    // up at the server.
    it('takes back nothing that they have done', async () => {
      const { app } = await open()
      editor.type(app, 'one', 'Gate 4')
      changeElsewhere!('another', 'Muddy')
      expect(await editor.save(app)).toMatchObject({ success: true })
      expect(editor.atServer()).toEqual({ one: 'Gate 4', another: 'Muddy' })
    })

    it('lets its user decide where both have changed the same', async () => {
      const { app } = await open()
      editor.type(app, 'one', 'Gate 4')
      changeElsewhere!('one', 'Gate 7')
      // The first save stops and names the other value, while the editor keeps 'Gate 4' and the
      // lists already show 'Gate 7'. Saving once more without a change is the user's decision, and
      // then 'Gate 4' wins.
      expect(await editor.save(app)).toMatchObject({
        success: false,
        error: expect.stringContaining('Gate 7'),
      })
      expect([editor.inEditor(app).one, editor.inLists(app)?.one, editor.atServer()?.one]).toEqual([
        'Gate 4',
        'Gate 7',
        'Gate 7',
      ])
      expect(await editor.save(app)).toMatchObject({ success: true })
      expect(editor.atServer()?.one).toBe('Gate 4')
    })
  })
})
