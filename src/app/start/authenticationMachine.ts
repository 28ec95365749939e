/*
 * Brings back a stored sign-in or obtains a new one, and runs the authorisation machine as its
 * child for as long as the user is signed in. Both ways meet in prepareUserSession, which sets the
 * language before anything of the tenants appears. An end to the sign-in passes through
 * loggingOut, which leads to unauthenticated even if the logout fails. The error message in the
 * context outlives that passage, so the landing page can show why the child gave up, and the next
 * LOGIN clears it.
 */
import { assign, fromPromise, setup } from 'xstate'
import type { AuthErrorMessage } from '#/auth/AuthErrorMessage'
import { authorisationMachine, type LanguagePreferenceEvent } from '#/auth/authorisationMachine'
import { authenticateSession, changeLanguagePreference } from '#/auth/authenticateSession'
import { authorisationError, toAuthErrorMessage } from '#/auth/authorisationError'
import { isGivenUp, OidcError } from '#/auth/OidcClient'
import { AuthenticationVault } from '#/auth/vaults/AuthenticationVault'
import { t } from '#/foundation/texts/translator'
import { initialise, login, logout, prepareUserSession } from './signInSteps'

/**
 * LOGIN is heard only in unauthenticated, the others only in authenticated; at other times they
 * are dropped. UNAUTHENTICATED differs from LOGOUT in that it leaves an error message, the general
 * one if it brings none.
 */
export type AuthenticationEvent =
  | { type: 'LOGIN' }
  | { type: 'LOGOUT' }
  | { type: 'UNAUTHENTICATED'; errorMessage?: AuthErrorMessage | null }
  | LanguagePreferenceEvent

/**
 * Made anew for each failure, so the texts are looked up at that moment and not when the module
 * loads.
 */
const makeAuthenticationError = (): AuthErrorMessage => ({
  id: 'authenticationError',
  primary: t('authentication.primaryErrorText'),
  secondary: t('authentication.secondaryErrorText'),
})

/**
 * Undefined means that there is nothing to tell: a user who gave up the login returns to the
 * landing page without an error.
 */
function whyNoLogin(error: unknown): AuthErrorMessage | undefined {
  if (isGivenUp(error)) return undefined
  const isUnreachable = error instanceof OidcError && error.code === 'unreachable'
  // Falls back to the general message both for other errors and when the conversion yields no
  // message. An OidcError "unreachable" gives the one for "offline", while "faulty" gives the
  // general one.
  return (isUnreachable && toAuthErrorMessage(authorisationError('offline'))) || makeAuthenticationError()
}

/** Signs the user in at the identity server and keeps that sign-in for the rest of the run. */
export const authenticationMachine = setup({
  types: {
    context: {} as {
      errorMessage?: AuthErrorMessage
      /** Not brought back from the device. */
      hasLoggedIn?: boolean
    },
    events: {} as AuthenticationEvent,
    children: {} as { authorisationMachine: 'authorisationMachine' },
  },
  actors: {
    initialise: fromPromise(initialise),
    authenticate: fromPromise(() => authenticateSession()),
    login: fromPromise(login),
    prepareUserSession: fromPromise(prepareUserSession),
    logout: fromPromise(logout),
    authorisationMachine,
  },
  guards: {
    /** A first start, or one after a logout: nothing has failed. */
    isNobodySignedIn: () => !AuthenticationVault.getAuthenticationData(),
  },
  actions: {
    assignAuthenticationErrorMessage: assign(() => ({ errorMessage: makeAuthenticationError() })),
    assignLoginErrorMessage: assign(({ event }) => ({
      errorMessage: whyNoLogin((event as { error?: unknown }).error),
    })),
    noteLogin: assign({ hasLoggedIn: true }),
    assignAuthorisationErrorMessage: assign(({ event }) => ({
      errorMessage: (event.type === 'UNAUTHENTICATED' && event.errorMessage) || makeAuthenticationError(),
    })),
    clearErrorMessage: assign({ errorMessage: undefined }),
    // The change runs beside the machine, which stays in authenticated and keeps its child. The
    // check of the type is there to narrow the event.
    updateLanguagePreference: ({ event }) => {
      if (event.type === 'UPDATE_LANGUAGE_PREFERENCE') void changeLanguagePreference(event.languagePreference)
    },
  },
}).createMachine({
  id: 'authenticationMachine',
  context: {},
  initial: 'initialising',
  states: {
    initialising: {
      invoke: {
        src: 'initialise',
        onDone: 'authenticating',
        onError: { target: 'unauthenticated', actions: 'assignAuthenticationErrorMessage' },
      },
    },
    authenticating: {
      invoke: {
        src: 'authenticate',
        onDone: 'prepareUserSession',
        onError: [
          { guard: 'isNobodySignedIn', target: 'unauthenticated' },
          { target: 'unauthenticated', actions: 'assignAuthenticationErrorMessage' },
        ],
      },
    },
    unauthenticated: {
      tags: 'screen',
      on: { LOGIN: { target: 'loggingIn', actions: 'clearErrorMessage' } },
    },
    loggingIn: {
      invoke: {
        src: 'login',
        onDone: { target: 'prepareUserSession', actions: 'noteLogin' },
        onError: { target: 'unauthenticated', actions: 'assignLoginErrorMessage' },
      },
    },
    prepareUserSession: {
      // The language in force will do: an unreadable sign-in is refused by the authorisation that follows.
      invoke: { src: 'prepareUserSession', onDone: 'authenticated', onError: 'authenticated' },
    },
    authenticated: {
      invoke: {
        src: 'authorisationMachine',
        id: 'authorisationMachine',
        // Read on entering the state: true after a login in this run, undefined when the sign-in
        // was restored from the device.
        input: ({ context }) => ({ isAsked: context.hasLoggedIn }),
      },
      on: {
        LOGOUT: 'loggingOut',
        UNAUTHENTICATED: { target: 'loggingOut', actions: 'assignAuthorisationErrorMessage' },
        UPDATE_LANGUAGE_PREFERENCE: { actions: 'updateLanguagePreference' },
      },
    },
    loggingOut: {
      invoke: { src: 'logout', onDone: 'unauthenticated', onError: 'unauthenticated' },
    },
  },
})
