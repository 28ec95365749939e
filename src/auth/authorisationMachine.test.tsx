/*
 * Runs the real authorisation machine under a small parent, with the steps that would reach
 * servers or the session replaced by ones that log their names. A test sets `mood` to choose which
 * steps fail, calls `start`, then compares the log, the state and the message. `after` sends one
 * more event and gives back only what that event set off. Because `start` lets the machine run
 * until it rests, `mood` has to be set before it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createActor, createMachine, fromPromise, type AnyActorRef } from 'xstate'
import { authorisationError, type AuthorisationErrorId } from './authorisationError'
import { authorisationMachine, type AuthorisationEvent } from './authorisationMachine'
import { endSession, type EndReason } from './endSession'
import { SilentServer, Refusal } from './refusal'
import { AuthenticationVault } from './vaults/AuthenticationVault'
import { AuthorisationVault } from './vaults/AuthorisationVault'

const works = () => Promise.resolve()
/**
 * Gives a function, so the rejection arises only when a step runs. Without `kind` the id decides
 * the class: `authTypeNotMet` becomes a Refusal, `internalServerError` a plain Error.
 */
const fails = (id: AuthorisationErrorId, kind?: new (message: string) => Error) => () =>
  Promise.reject(authorisationError(id, { tenantName: 'Acme' }, kind))

/** The servers' moods, and what the machine did to the session and told its parent. */
let mood: { authorise: () => Promise<void>; offline: () => Promise<void>; refresh: () => Promise<void> }
let log: string[]
let parent: AnyActorRef

/**
 * The name is logged before `run`, so a step that fails shows in the log as well.
 */
const step = (name: string, run: () => Promise<void> = works) =>
  fromPromise(async () => {
    log.push(name)
    await run()
  })

async function start(isTenantActive = true, input?: { isAsked: boolean }) {
  log = []
  await AuthorisationVault.storeTenantAuthorisationData([{ tenantId: 'a', isTenantActive }] as never)
  // Guards and transitions stay real, and so do the listeners for the foreground and for
  // `endSession`, which is why a test can end the session from outside.
  const machine = authorisationMachine.provide({
    actors: {
      initialise: step('initialise'),
      authorise: step('authorise', () => mood.authorise()),
      authoriseOffline: step('authorise offline', () => mood.offline()),
      authenticateWithRefreshedToken: step('refresh', () => mood.refresh()) as never,
      initialiseTenantSession: step('start session'),
      clearTenantSession: fromPromise<void, EndReason>(async ({ input }) => void log.push(`clear: ${input}`)),
      changeTenant: fromPromise<void, string>(async ({ input }) => void log.push(`change to ${input}`)),
      setupMFAMethodsOnWeb: step('open the two-factor page'),
    },
    actions: { refreshGeolocation: () => undefined, refreshSettings: () => undefined },
  })
  // An event without a message is logged by its type alone: `UNAUTHENTICATED`, but
  // `UNAUTHENTICATED tenantInactive` when it has one.
  const keep = ({ event }: { event: { type: string; errorMessage?: { id: string } | null } }) =>
    void log.push([event.type, event.errorMessage?.id].filter(Boolean).join(' '))
  parent = createActor(
    createMachine({
      invoke: { src: machine, id: 'authorisation', input },
      on: { LOGOUT: { actions: keep as never }, UNAUTHENTICATED: { actions: keep as never } },
    }),
  ).start()
  await settle()
}

const authorisation = () => parent.getSnapshot().children.authorisation
const state = () => authorisation().getSnapshot().value
const message = () => authorisation().getSnapshot().context.errorMessage?.id
/**
 * The faked steps settle in promise callbacks, which run before a timer fires, so 5 ms carry the
 * machine through a whole chain of them.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5))

/** Sends the event, and gives what happened because of it. */
async function after(event: AuthorisationEvent | (() => unknown)) {
  log = []
  if (typeof event === 'function') await event()
  else authorisation().send(event)
  await settle()
  return log
}

beforeEach(async () => {
  log = []
  mood = { authorise: works, offline: fails('offline'), refresh: works }
  // The machine counts from the moment its module was loaded. The clock is put a minute or more
  // past that and stands still, so the first return to the foreground is beyond the limit of 3 s.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000)
  // The empty `mfaMethods` says that the user has no second factor; left undefined, it would not
  // open the two-factor page.
  await AuthenticationVault.storeAuthenticationData({
    accessToken: 'x',
    mfaMethods: [],
    languagePreferenceChanged: false,
  })
})

// Only the last parent is stopped here, so a test that starts twice stops the first one itself.
afterEach(() => parent.stop())

test('a good sign-in leads into the tenant', async () => {
  await start()
  expect(log).toEqual(['initialise', 'authorise', 'start session'])
  expect(state()).toEqual({ authorised: 'idle' })
})

test('a refused tenant is told on the tenant list, after a second try with a fresh sign-in', async () => {
  mood.authorise = fails('authTypeNotMet')
  await start()
  expect(log).toEqual(['initialise', 'authorise', 'refresh', 'authorise'])
  expect(state()).toEqual({ unauthorised: 'idle' })
  expect(message()).toBe('authTypeNotMet')

  mood.authorise = works
  expect(await after({ type: 'LOGIN' })).toEqual(['refresh', 'authorise', 'start session'])
  expect(message()).toBeUndefined()
})

test('without any active tenant the user is back at the sign-in, told why', async () => {
  mood.authorise = fails('tenantInactive')
  await start(false)
  expect(log.at(-1)).toBe('UNAUTHENTICATED tenantInactive')
})

test('in a browser the page for a second factor takes the app’s place only when the user taps to get in', async () => {
  const hasLeft = () => log.includes('open the two-factor page')
  mood.authorise = fails('mfaNotMet')
  await start(true, { isAsked: true })
  expect([hasLeft(), state(), message()]).toEqual([true, { unauthorised: 'idle' }, 'mfaNotMet'])
  // Reaching `idle` used up the tap, so this new try is refused again without the page opening.
  await after({ type: 'APP_REACTIVATED' })
  expect([hasLeft(), state()]).toEqual([false, { unauthorised: 'idle' }])
  parent.stop()

  await start()
  expect([hasLeft(), state(), message()]).toEqual([false, { unauthorised: 'idle' }, 'mfaNotMet'])
  await after({ type: 'LOGIN' })
  expect(hasLeft()).toBe(true)
})

test('servers that can not be asked at the start: the last session goes on, if there is one', async () => {
  // A plain error still gets a refresh and a second try before the device is asked; the
  // SilentServer below skips both.
  mood.authorise = fails('internalServerError')
  mood.offline = works
  await start()
  expect(log.slice(-2)).toEqual(['authorise offline', 'start session'])
  expect(state()).toEqual({ authorised: 'idle' })
  parent.stop()

  mood.authorise = fails('internalServerError', SilentServer)
  await start()
  expect(log).toEqual(['initialise', 'authorise', 'authorise offline', 'start session'])
  parent.stop()

  mood.offline = fails('offline')
  await start()
  expect(state()).toEqual({ unauthorised: 'idle' })
  // The failure of the offline step isn't kept, so the message is still the one from the servers.
  expect(message()).toBe('internalServerError')
})

test('back in the foreground, the tenant is checked again once 3 s have passed since the last check', async () => {
  await start()
  expect(await after({ type: 'APP_REACTIVATED' })).toEqual(['authorise'])
  const now = Date.now()
  vi.mocked(Date.now).mockReturnValue(now + 2000)
  expect(await after({ type: 'APP_REACTIVATED' })).toEqual([])
  // Measured from the first check this is 4000 ms: the return at 2000 ms was ignored and left the
  // stamp alone.
  vi.mocked(Date.now).mockReturnValue(now + 4000)
  expect(await after({ type: 'APP_REACTIVATED' })).toEqual(['authorise'])
})

test.each([
  { what: 'the servers are in trouble', authorise: fails('internalServerError'), refresh: works },
  { what: 'the servers are silent', authorise: fails('internalServerError', SilentServer), refresh: works },
  {
    what: 'everything is silent',
    authorise: fails('offline'),
    refresh: () => Promise.reject(new Error('Lost')),
  },
])(
  'back in the foreground while $what: nothing of the session is touched',
  async ({ authorise, refresh }) => {
    await start()
    Object.assign(mood, { authorise, refresh })
    expect(await after({ type: 'APP_REACTIVATED' })).not.toContainEqual(expect.stringContaining('clear'))
    expect(state()).toEqual({ authorised: 'idle' })
  },
)

test('back in the foreground and refused: the session ends, and its unsent work stays', async () => {
  await start()
  // The kind is given because this id alone would make a plain Error, which ends nothing.
  mood.authorise = fails('internalServerError', Refusal)
  expect(await after({ type: 'APP_REACTIVATED' })).toEqual([
    'authorise',
    'refresh',
    'authorise',
    'clear: refused',
  ])
  expect(state()).toEqual({ unauthorised: 'idle' })
  parent.stop()

  mood.authorise = works
  await start()
  mood.authorise = fails('internalServerError')
  mood.refresh = () => Promise.reject(new Refusal('Failed to refresh session'))
  expect(await after({ type: 'APP_REACTIVATED' })).toEqual([
    'authorise',
    'refresh',
    'clear: refused',
    'UNAUTHENTICATED',
  ])
})

test('a logout, the end of a service token and a change of tenant end the session', async () => {
  await start()
  expect(await after({ type: 'LOGOUT' })).toEqual(['clear: user', 'LOGOUT'])
  parent.stop()
  await start()
  expect(await after(() => endSession('refused'))).toEqual([
    'clear: refused',
    'UNAUTHENTICATED sessionExpired',
  ])
  parent.stop()
  await start()
  expect(await after({ type: 'CHANGE_TENANT', tenantId: 'b' })).toEqual([
    'change to b',
    'authorise',
    'start session',
  ])
})

test('a missing service token ends nothing while there is no session yet', async () => {
  mood.authorise = fails('tenantToAuthoriseCannotBeDetermined')
  await start()
  // In `unauthorised` only the root handles LOGOUT, and it drops one with the reason `refused`.
  expect(await after(() => endSession('refused'))).toEqual([])
  expect(await after({ type: 'LOGOUT' })).toEqual(['LOGOUT'])
})
