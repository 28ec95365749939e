/*
 * Leads the user from a stored sign-in into a tenant session and watches over it from then on. It
 * loads the vault, authorises, starts the tenant session and rests in `authorised`; a failed
 * authorisation is tried once more with a refreshed sign-in, or settled from what the device
 * holds. Returning to the foreground repeats the check inside `authorised`, so the session keeps
 * running meanwhile. A running session is cleared before the parent hears LOGOUT or
 * UNAUTHENTICATED, and the machine then stays where it is.
 */
import { assign, fromCallback, fromPromise, not, raise, sendParent, setup, type EventObject } from 'xstate'
import { AppStore } from '#/state/stores/AppStore'
import { onInAppClosed } from '#/device/browser'
import { onForeground } from '#/device/lifecycle'
import { isNative } from '#/device/platform'
import type { Language } from '#/foundation/language/Language'
import { t } from '#/foundation/texts/translator'
import { getNetworkStatus } from '#/offline/OfflineStore'
import { authenticateSession } from './authenticateSession'
import type { AuthErrorMessage } from './AuthErrorMessage'
import { toAuthErrorMessage } from './authorisationError'
import { authorise, authoriseOffline } from './tenant/authorise'
import { handleSessionEnd, type EndReason } from './endSession'
import { isSilentServer, isRefusal } from './refusal'
import { refreshSettingsBundle } from './settingsBundle'
import { changeTenant, clearTenantSession, initialiseTenantSession } from './tenant/tenantSession'
import { openMfaSetupPage } from './identity/twoFactorPage'
import { AuthenticationVault } from './vaults/AuthenticationVault'
import { AuthorisationVault } from './vaults/AuthorisationVault'

/**
 * An event that neither the current state nor the root handles is dropped: CHANGE_TENANT has an
 * effect only in `authorised`, and APP_REACTIVATED has none while a check is running.
 * UNAUTHORISED_WITH_NO_ACTIVE_TENANTS is raised by the machine itself.
 */
export type AuthorisationEvent =
  | { type: 'LOGIN' }
  | { type: 'LOGOUT'; reason?: EndReason }
  | { type: 'CHANGE_TENANT'; tenantId: string }
  | { type: 'APP_REACTIVATED' }
  | { type: 'MFA_PAGE_FINISHED' }
  | { type: 'UNAUTHORISED_WITH_NO_ACTIVE_TENANTS' }
  | LanguagePreferenceEvent

/** The user chose a language: the sign-in, whose machine began this one, keeps it at the identity server. */
export interface LanguagePreferenceEvent {
  /**
   * The root sends this event on unchanged in whatever state the machine is, so the parent has to
   * know it by the same type.
   */
  type: 'UPDATE_LANGUAGE_PREFERENCE'
  languagePreference: Language
}

interface AuthorisationContext {
  /** When a return to the foreground last began a re-authorisation; at first the start of the app. */
  lastAppActivedWhileAuthorisedTime: number
  /**
   * Kept until LOGIN, CHANGE_TENANT or a successful authorisation from the device clears it, or a
   * newer message replaces it. The first failure of `authorise` is noted only if the servers were
   * silent; otherwise the second try decides what the user is told.
   */
  errorMessage: AuthErrorMessage | null
  /** The user has just tapped to get in: only then may another page take the app's place. */
  isAsked: boolean
}

/**
 * In ms, and strictly: after a check that began at 10000, a return at 12000 or 13000 does nothing,
 * one at 14000 starts the next.
 */
const INACTIVE_LIMIT = 3000
/**
 * In ms, from the closing of the two-factor page to `idle`. A return to the foreground within this
 * second is dropped, since the waiting state has no handler for it; in `idle` it would begin a new
 * authentication at once.
 */
const BROWSER_CLOSES_IN = 1000
/**
 * Read once, when the module loads, and shared by every machine made from it. A machine that
 * begins more than 3 s later therefore rechecks on its first return to the foreground.
 */
const startOfApp = Date.now()

/**
 * Only the events of a failed invoke carry `error`; for others this gives undefined, and
 * `toAuthErrorMessage` turns that into null.
 */
const failureOf = (event: EventObject) => (event as EventObject & { error?: unknown }).error

/**
 * The actions that use this don't wait for it, so the tenant check begins while the network status
 * is still being asked. Only the exact status `offline` holds the work back.
 */
async function unlessOffline(work: () => unknown): Promise<void> {
  if ((await getNetworkStatus()) !== 'offline') await work()
}

/**
 * A function, so that the text is looked up when the session ends, in the language in force then.
 */
const makeSessionExpired = (): AuthErrorMessage => ({
  id: 'sessionExpired',
  primary: t('login.expired.generic'),
  secondary: '',
})

/**
 * Shared by the two states in which a session is being started or running. The order counts: the
 * second entry has no guard and would also take a LOGOUT with the reason `refused` if it stood
 * first. These handlers go before the one at the root, which would tell the parent without
 * clearing anything.
 */
const endOfSession = [
  {
    guard: 'isEndedByServer',
    target: '#clearingUnauthenticatedTenantSession',
    actions: 'assignSessionExpired',
  },
  { target: '#preparingForLogout' },
] as const

/**
 * Decides in which tenant the user works and keeps that decision valid. Only a refusal ends a session: whoever
 * can't ask the servers goes on with what the device holds.
 */
export const authorisationMachine = setup({
  types: {
    context: {} as AuthorisationContext,
    events: {} as AuthorisationEvent,
    input: {} as { isAsked?: boolean } | undefined,
  },
  actors: {
    initialise: fromPromise(() => AuthorisationVault.initialise()),
    authorise: fromPromise(authorise),
    authoriseOffline: fromPromise(authoriseOffline),
    authenticateWithRefreshedToken: fromPromise(() => authenticateSession(true)),
    initialiseTenantSession: fromPromise(initialiseTenantSession),
    clearTenantSession: fromPromise<void, EndReason>(({ input }) => clearTenantSession(input)),
    changeTenant: fromPromise<void, string>(({ input }) => changeTenant(input)),
    setAppStateChangeListener: fromCallback<AuthorisationEvent>(({ sendBack }) =>
      onForeground(() => sendBack({ type: 'APP_REACTIVATED' })),
    ),
    endSessionFromOutside: fromCallback<AuthorisationEvent>(({ sendBack }) =>
      handleSessionEnd((reason) => sendBack({ type: 'LOGOUT', reason })),
    ),
    setTwoFactorPageFinishedListener: fromCallback<AuthorisationEvent>(({ sendBack }) =>
      onInAppClosed(() => sendBack({ type: 'MFA_PAGE_FINISHED' })),
    ),
    setupMFAMethodsOnNativeDevice: fromPromise(() =>
      openMfaSetupPage({ isNative: true, requiredMfa: true, redirectTo: 'HIDE' }),
    ),
    setupMFAMethodsOnWeb: fromPromise(() =>
      openMfaSetupPage({ isNative: false, requiredMfa: true, redirectTo: 'APP' }),
    ),
  },
  guards: {
    // The stamp moves only when this guard lets a check begin, so returns that come too soon can't
    // put the next check off.
    hasPastAppInactiveTimeLimit: ({ context }) =>
      Date.now() - context.lastAppActivedWhileAuthorisedTime > INACTIVE_LIMIT,
    // Reads the vault anew each time it is asked. An empty list counts as no active tenant, and
    // the parent is then told UNAUTHENTICATED; with at least one active the user stays in
    // `unauthorised`, where LOGIN can try again.
    hasActiveTenants: () =>
      AuthorisationVault.getAllAuthorisationData().some(({ isTenantActive }) => isTenantActive),
    // Asked on entering `unauthorised`. `mfaMethods` must be a known, empty list: undefined, as
    // when no sign-in is stored, isn't 0 and leads to `idle`. The forced refresh before the second
    // try waits for the methods, so what the identity server told is already stored here. In a
    // browser the page replaces the app, hence the demand for a tap; on a native device it opens
    // without one.
    hasMFAErrorWithoutTwoFactorMethods: ({ context }) =>
      context.errorMessage?.id === 'mfaNotMet' &&
      AuthenticationVault.getAuthenticationData()?.mfaMethods?.length === 0 &&
      (context.isAsked || isNative()),
    isNative: () => isNative(),
    // Looks at the failure that caused the transition, so it belongs in `onError` lists. A
    // `tenantInactive` is a Refusal and counts; an `internalServerError` is by default a plain
    // Error and doesn't.
    isRefused: ({ event }) => isRefusal(failureOf(event)),
    // Narrower than `not('isRefused')`: after the first `authorise` only silence skips the
    // refresh. It has to stand before the entry without a guard, which would otherwise win.
    isUnanswered: ({ event }) => isSilentServer(failureOf(event)),
    // A LOGOUT without a reason counts as the user's own. At the root this guard is negated, so a
    // `refused` that comes while no session is there is ignored.
    isEndedByServer: ({ event }) => event.type === 'LOGOUT' && event.reason === 'refused',
  },
  actions: {
    sendLogoutEventToParent: sendParent({ type: 'LOGOUT' }),
    sendLanguagePreferenceToParent: sendParent(({ event }) => event),
    sendUnauthenticatedEventToParent: sendParent(({ context }: { context: AuthorisationContext }) => ({
      type: 'UNAUTHENTICATED',
      errorMessage: context.errorMessage,
    })),
    raiseUnauthorisedWithNoActiveTenants: raise({ type: 'UNAUTHORISED_WITH_NO_ACTIVE_TENANTS' }),
    assignAppReactivatedTime: assign({ lastAppActivedWhileAuthorisedTime: () => Date.now() }),
    // The location service is fetched inside the callback, so it isn't touched while offline.
    refreshGeolocation: () => void unlessOffline(() => AppStore.getLocationService().refreshGeolocation()),
    refreshSettings: () => void unlessOffline(refreshSettingsBundle),
    assignErrorMessage: assign({ errorMessage: ({ event }) => toAuthErrorMessage(failureOf(event)) }),
    assignSessionExpired: assign({ errorMessage: makeSessionExpired }),
    clearErrorMessage: assign({ errorMessage: null }),
    noteAsked: assign({ isAsked: true }),
    noteAnswered: assign({ isAsked: false }),
  },
}).createMachine({
  id: 'authorisationMachine',
  // Without input nobody has tapped. A tap given here counts until the machine first rests in
  // `authorised` or in `idle` of `unauthorised`, whose entry resets it, so one tap opens the
  // two-factor page at most once.
  context: ({ input }) => ({
    lastAppActivedWhileAuthorisedTime: startOfApp,
    errorMessage: null,
    isAsked: !!input?.isAsked,
  }),
  invoke: [{ src: 'setAppStateChangeListener' }, { src: 'endSessionFromOutside' }],
  initial: 'initialising',
  on: {
    LOGOUT: { guard: not('isEndedByServer'), actions: 'sendLogoutEventToParent' },
    UNAUTHORISED_WITH_NO_ACTIVE_TENANTS: { actions: 'sendUnauthenticatedEventToParent' },
    UPDATE_LANGUAGE_PREFERENCE: { actions: 'sendLanguagePreferenceToParent' },
  },
  states: {
    initialising: {
      invoke: { src: 'initialise', onDone: 'authorising', onError: 'unauthorised' },
    },
    authorising: {
      id: 'authorising',
      initial: 'initialAuthorising',
      states: {
        initialAuthorising: {
          invoke: {
            src: 'authorise',
            onDone: '#initialisingTenantSession',
            onError: [
              { guard: 'isUnanswered', target: 'authorisingFromDevice', actions: 'assignErrorMessage' },
              { target: 'authenticatingWithRefreshedToken' },
            ],
          },
        },
        authenticatingWithRefreshedToken: {
          invoke: {
            src: 'authenticateWithRefreshedToken',
            onDone: 'retryingAuthoriseWithRefreshedToken',
            onError: [
              { guard: 'isRefused', actions: 'sendUnauthenticatedEventToParent' },
              { target: 'retryingAuthoriseWithRefreshedToken' },
            ],
          },
        },
        retryingAuthoriseWithRefreshedToken: {
          invoke: {
            src: 'authorise',
            onDone: '#initialisingTenantSession',
            onError: [
              { guard: not('isRefused'), target: 'authorisingFromDevice', actions: 'assignErrorMessage' },
              { guard: 'hasActiveTenants', target: '#unauthorised', actions: 'assignErrorMessage' },
              { actions: ['assignErrorMessage', 'raiseUnauthorisedWithNoActiveTenants'] },
            ],
          },
        },
        // The servers could not be asked: the last session goes on, if it is this one.
        authorisingFromDevice: {
          invoke: {
            src: 'authoriseOffline',
            onDone: { target: '#initialisingTenantSession', actions: 'clearErrorMessage' },
            onError: [
              { guard: 'hasActiveTenants', target: '#unauthorised' },
              { actions: 'raiseUnauthorisedWithNoActiveTenants' },
            ],
          },
        },
      },
    },
    initialisingTenantSession: {
      id: 'initialisingTenantSession',
      invoke: {
        src: 'initialiseTenantSession',
        onDone: 'authorised',
        onError: { target: 'unauthorised', actions: 'assignErrorMessage' },
      },
      on: { LOGOUT: endOfSession },
    },
    authorised: {
      id: 'authorised',
      tags: 'screen',
      entry: 'noteAnswered',
      initial: 'idle',
      on: {
        LOGOUT: endOfSession,
        CHANGE_TENANT: { target: 'preparingForTenantSwitch', actions: ['clearErrorMessage', 'noteAsked'] },
      },
      states: {
        idle: {
          on: {
            APP_REACTIVATED: {
              guard: 'hasPastAppInactiveTimeLimit',
              target: 'reauthorising',
              actions: ['assignAppReactivatedTime', 'refreshGeolocation', 'refreshSettings'],
            },
          },
        },
        reauthorising: {
          initial: 'initialAuthorising',
          states: {
            initialAuthorising: {
              invoke: {
                src: 'authorise',
                onDone: '#authorised.idle',
                onError: [
                  { guard: 'isUnanswered', target: '#authorised.idle' },
                  { target: 'authenticatingWithRefreshedToken' },
                ],
              },
            },
            authenticatingWithRefreshedToken: {
              invoke: {
                src: 'authenticateWithRefreshedToken',
                onDone: 'retryingAuthoriseWithRefreshedToken',
                onError: [
                  { guard: 'isRefused', target: '#clearingUnauthenticatedTenantSession' },
                  { target: '#authorised.idle' },
                ],
              },
            },
            retryingAuthoriseWithRefreshedToken: {
              invoke: {
                src: 'authorise',
                onDone: '#authorised.idle',
                onError: [
                  {
                    guard: 'isRefused',
                    target: '#clearingUnauthorisedTenantSession',
                    actions: 'assignErrorMessage',
                  },
                  { target: '#authorised.idle' },
                ],
              },
            },
          },
        },
      },
    },
    preparingForTenantSwitch: {
      invoke: {
        src: 'changeTenant',
        // This state is entered by CHANGE_TENANT alone; the check of the type is needed for
        // TypeScript, which sees the whole union here. Whether the change succeeds or fails,
        // `authorising` then decides the tenant afresh.
        input: ({ event }) => (event.type === 'CHANGE_TENANT' ? event.tenantId : ''),
        onDone: 'authorising',
        onError: 'authorising',
      },
    },
    preparingForLogout: {
      id: 'preparingForLogout',
      invoke: {
        src: 'clearTenantSession',
        input: 'user',
        onDone: { actions: 'sendLogoutEventToParent' },
        onError: { actions: 'sendLogoutEventToParent' },
      },
    },
    /** The tenant refuses the user, who may still work in another one. */
    clearingUnauthorisedTenantSession: {
      id: 'clearingUnauthorisedTenantSession',
      invoke: {
        src: 'clearTenantSession',
        input: 'refused',
        onDone: [
          { guard: 'hasActiveTenants', target: 'unauthorised' },
          { actions: 'raiseUnauthorisedWithNoActiveTenants' },
        ],
        onError: 'unauthorised',
      },
    },
    /** A server refuses the sign-in itself. */
    clearingUnauthenticatedTenantSession: {
      id: 'clearingUnauthenticatedTenantSession',
      invoke: {
        src: 'clearTenantSession',
        input: 'refused',
        onDone: { actions: 'sendUnauthenticatedEventToParent' },
        onError: { actions: 'sendUnauthenticatedEventToParent' },
      },
    },
    unauthorised: {
      id: 'unauthorised',
      initial: 'checkingInitialState',
      states: {
        checkingInitialState: {
          always: [
            { guard: 'hasMFAErrorWithoutTwoFactorMethods', target: 'settingUpMFA' },
            { target: 'idle' },
          ],
        },
        idle: {
          tags: 'screen',
          entry: 'noteAnswered',
          on: {
            LOGIN: { target: 'reauthenticating', actions: ['clearErrorMessage', 'noteAsked'] },
            APP_REACTIVATED: 'reauthenticating',
          },
        },
        reauthenticating: {
          invoke: {
            src: 'authenticateWithRefreshedToken',
            onDone: '#authorising',
            onError: [
              { guard: 'isRefused', actions: 'sendUnauthenticatedEventToParent' },
              { target: '#authorising' },
            ],
          },
        },
        settingUpMFA: {
          initial: 'checkingInitialState',
          states: {
            checkingInitialState: {
              always: [{ guard: 'isNative', target: 'settingOnNative' }, { target: 'settingOnWeb' }],
            },
            settingOnNative: {
              invoke: [
                { src: 'setTwoFactorPageFinishedListener' },
                {
                  src: 'setupMFAMethodsOnNativeDevice',
                  // Without the page nobody would close it.
                  onError: { actions: raise({ type: 'MFA_PAGE_FINISHED' }) },
                },
              ],
              initial: 'waitingForMfaPageToFinish',
              states: {
                waitingForMfaPageToFinish: { on: { MFA_PAGE_FINISHED: 'waitingForBrowserToFinish' } },
                waitingForBrowserToFinish: { after: { [BROWSER_CLOSES_IN]: '#unauthorised.idle' } },
              },
            },
            settingOnWeb: {
              invoke: {
                src: 'setupMFAMethodsOnWeb',
                onDone: '#unauthorised.idle',
                onError: [
                  { guard: 'hasActiveTenants', target: '#unauthorised.idle' },
                  { actions: 'raiseUnauthorisedWithNoActiveTenants' },
                ],
              },
            },
          },
        },
      },
    },
  },
})
