import { RuleTester } from 'oxlint/plugins-dev'
import { describe, it } from 'vitest'
import { components } from './observed.js'

RuleTester.describe = describe
RuleTester.it = it

const read = "AppStore.settingIsTrue('a')"
const filename = 'Page.tsx'

new RuleTester().run('components that follow what they draw with', components, {
  valid: [
    `const Page = observer(function Page() { return ${read} && <p /> })`,
    `function Page() { return <button onClick={() => ${read} && go()} /> }`,
    `const mayWrite = () => ${read}`,
  ].map((code) => ({ code, filename })),
  invalid: [
    `function Page() { return ${read} && <p /> }`,
    `const Page = () => (OfflineStore.isOffline ? null : <p />)`,
  ].map((code) => ({ code, filename, errors: 1 })),
})
