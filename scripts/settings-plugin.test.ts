/*
 * Builds the settings module in memory with `settingsPlugin` alone to see which variables reach
 * the output, then looks for the setting names in the README.
 */
import { readFileSync } from 'node:fs'
import { build, type Rolldown } from 'vite'
import { expect, test, vi } from 'vitest'
import { settingNames } from '../src/util/settings'
import { settingsPlugin } from './settings-plugin'

test('a build carries the settings of the app and no other variable', async () => {
  // Stubbed before the build, which reads the environment as it starts. The second name begins
  // with the first, so comparing beginnings would let it through.
  vi.stubEnv('VITE_FLAGS_URL', 'https://flags.example')
  vi.stubEnv('VITE_FLAGS_URL_OF_TEST', 'not for everyone')
  vi.stubEnv('VITE_DEPLOY_SECRET', 'not for everyone')
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      rolldownOptions: { input: 'src/util/settings.ts', preserveEntrySignatures: 'strict' },
    },
    plugins: [settingsPlugin()],
  })) as Rolldown.RolldownOutput
  expect(output[0].code).toContain('https://flags.example')
  expect(output[0].code).not.toContain('not for everyone')
})

test('the README tells of every setting', () => {
  const readme = readFileSync('README.md', 'utf8')
  const ofEnvironment = /^VITE_(PRODUCTION|STAGING|DEVELOPMENT|LOCAL)_/
  const told = settingNames.filter((name) => !ofEnvironment.test(name))
  // With the backticks around it, a name isn't taken as told because a longer one contains it.
  expect(told.filter((name) => !readme.includes(`\`${name}\``))).toEqual([])
})
