/*
 * Runs the `steps` rule over short functions, with and without `here`, that wait and then change
 * `AppStore`. Each invalid one must bring exactly one report, so no step may be reported twice.
 */
import { RuleTester } from 'oxlint/plugins-dev'
import { describe, it } from 'vitest'
import { steps } from './session.js'

RuleTester.describe = describe
RuleTester.it = it

/**
 * Where this stands matters: before the first await it is valid, after `await ask()` it is itself
 * the error.
 */
const asked = 'const here = inThisSession()'

// `store.user = user` passes after a wait, since only `AppStore` is watched, and reading from it
// is free.
new RuleTester().run('the steps of a session', steps, {
  valid: [
    `async function a() { ${asked}; AppStore.user = await here(ask()) }`,
    `async function a() { ${asked}; await here(Promise.all(all.map(async (one) => here(send(one))))) }`,
    'whileSessionLasts(async (here) => { await here(ask()); AppStore.setRegion(region) })',
    'async function a() { AppStore.user = user; await AppStore.setRegion(region) }',
    'async function a() { await ask(); store.user = user; const { user } = AppStore }',
  ],
  invalid: [
    `async function a() { ${asked}; await here(ask()); await send() }`,
    `async function a() { ${asked}; await here(Promise.all(all.map(async (one) => { await send(one) }))) }`,
    `async function a() { await ask(); ${asked} }`,
    'async function a() { await ask(); AppStore.user = user }',
    'async function a() { await ask(); AppStore.setRegion(region) }',
    'async function a() { await ask(); runInAction(() => { AppStore.user = user }) }',
  ].map((code) => ({ code, errors: 1 })),
})
