/*
 * Runs the four steps of the start one after the other, each as a promise, and then hands over to
 * one of two ways of signing in. The last step chooses between them: appReady runs the
 * authentication machine as a child, while appReadyLegacy waits and can still move there on
 * AUTHENTICATE. A step that rejects leads to startFailed, with its name kept in the context so
 * that RETRY resumes at that step.
 */
import { assign, fromPromise, setup } from 'xstate'
import { authMachineEnabled } from '#/auth/loginPaths'
import { authenticationMachine } from './authenticationMachine'
import { isSingleSignOn } from './deepLinks'
import { initialiseApp, initialiseDevice, onAppInitialised, setRolloutTenantData } from './startSteps'

type Step = 'initialisingDevice' | 'initialisingApp' | 'preparingApp' | 'settingRolloutTenantData'

/**
 * The step is given as a parameter because the error event alone would not tell startFailed which
 * step to go back to.
 */
const failedIn = (step: Step) => ({
  target: 'startFailed' as const,
  actions: { type: 'keepFailure' as const, params: { step } },
})

/**
 * Only the branch whose step equals failedStep passes its guard. After a failure in preparingApp,
 * RETRY goes there directly and the two earlier steps do not run again.
 */
const retry = (step: Step) => ({ guard: { type: 'hasFailedIn' as const, params: { step } }, target: step })

/** Takes the app from a blank page to where the user can sign in. A state with the tag "screen" has something to show. */
export const AppStartMachine = setup({
  types: {
    context: {} as { failedStep?: Step },
    events: {} as { type: 'AUTHENTICATE' } | { type: 'RETRY' },
    children: {} as { authenticationMachine: 'authenticationMachine' },
  },
  actors: {
    initialiseDevice: fromPromise(initialiseDevice),
    initialiseApp: fromPromise(initialiseApp),
    onAppInitialised: fromPromise(onAppInitialised),
    setRolloutTenantData: fromPromise(setRolloutTenantData),
    authenticationMachine,
  },
  guards: {
    // A sign-in by link takes the older path even where the newer one is enabled.
    authMachineEnabled: (_, isByLink: boolean) => authMachineEnabled() && !isByLink,
    hasFailedIn: ({ context }, { step }: { step: Step }) => context.failedStep === step,
  },
  actions: {
    keepFailure: assign(({ event }, { step }: { step: Step }) => {
      // The declared events have no error field, though the event of a rejected promise carries
      // one, hence the cast.
      console.error(`[GT]: The start failed in ${step}:`, (event as { error?: unknown }).error)
      return { failedStep: step }
    }),
  },
}).createMachine({
  context: {},
  initial: 'initialisingDevice',
  states: {
    initialisingDevice: {
      invoke: {
        id: 'initialiseDevice',
        src: 'initialiseDevice',
        onDone: 'initialisingApp',
        onError: failedIn('initialisingDevice'),
      },
    },
    initialisingApp: {
      invoke: {
        id: 'initialiseApp',
        src: 'initialiseApp',
        onDone: 'preparingApp',
        onError: failedIn('initialisingApp'),
      },
    },
    preparingApp: {
      invoke: {
        id: 'onAppInitialised',
        src: 'onAppInitialised',
        onDone: 'settingRolloutTenantData',
        onError: failedIn('preparingApp'),
      },
    },
    settingRolloutTenantData: {
      invoke: {
        id: 'setRolloutTenantData',
        src: 'setRolloutTenantData',
        onDone: [
          {
            guard: {
              type: 'authMachineEnabled',
              // The link may show in the present address or in what the step returned; a null
              // output counts as no link.
              params: ({ event }) => isSingleSignOn() || !!event.output?.isByLink,
            },
            target: 'appReady',
          },
          { target: 'appReadyLegacy' },
        ],
        onError: failedIn('settingRolloutTenantData'),
      },
    },
    startFailed: {
      tags: 'screen',
      on: {
        RETRY: [
          retry('initialisingDevice'),
          retry('initialisingApp'),
          retry('preparingApp'),
          retry('settingRolloutTenantData'),
        ],
      },
    },
    appReadyLegacy: { tags: 'screen', on: { AUTHENTICATE: 'appReady' } },
    appReady: { invoke: { id: 'authenticationMachine', src: 'authenticationMachine' } },
  },
})
