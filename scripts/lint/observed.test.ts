/*
 * Runs the `components` rule over snippets that read a store or look up a failed operation while
 * drawing, in a handler or in a plain function. Each invalid one must bring exactly one report.
 */
import { RuleTester } from 'oxlint/plugins-dev'
import { describe, it } from 'vitest'
import { components } from './observed.js'

// The tester registers its cases through these two, so they are set before `run`.
RuleTester.describe = describe
RuleTester.it = it

const read = "AppStore.settingIsTrue('a')"
/**
 * The rule passes over files that don't end in `.tsx`.
 */
const filename = 'Page.tsx'
const look = "import { getFailedGraphOperation } from '#/offline/queue/lookups'"
const failed = '{ids.map((id) => getFailedGraphOperation(id) && <p />)}'

new RuleTester().run('components that follow what they draw with', components, {
  valid: [
    `const Page = observer(function Page() { return ${read} && <p /> })`,
    `function Page() { return <button onClick={() => ${read} && go()} /> }`,
    `const mayWrite = () => ${read}`,
    `${look}; function Page() { useReactiveVar(queueVersion); return <div>${failed}</div> }`,
    `${look}; function Page() { return <button onClick={() => getFailedGraphOperation(id)} /> }`,
  ].map((code) => ({ code, filename })),
  invalid: [
    `function Page() { return ${read} && <p /> }`,
    `const Page = () => (OfflineStore.isOffline ? null : <p />)`,
    `function Page() { return ids.map((id) => ${read} && <p />) }`,
    `${look}; function Page() { return <div>${failed}</div> }`,
  ].map((code) => ({ code, filename, errors: 1 })),
})
