import { spawn } from 'node:child_process'
import { findChromium, prepare, stop } from './setup.js'

prepare()
const chromium = findChromium({ install: true })
if (!chromium) stop('The journeys need Chromium: install it, or name it in the setting CHROMIUM.')
process.env.CHROMIUM = chromium

let passed = 0
let failed = 0

/** Runs a program of the project's packages; its output is shown when it ends, so that steps may run side by side. */
function run(name, command, ...args) {
  const began = Date.now()
  return new Promise((resolve) => {
    let output = ''
    const child = spawn('npx', ['--no-install', command, ...args], {
      env: { ...process.env, FORCE_COLOR: undefined, NO_COLOR: '1' },
      shell: process.platform === 'win32',
    })
    child.stdout.on('data', (text) => (output += text))
    child.stderr.on('data', (text) => (output += text))
    child.on('close', (code) => {
      console.log(
        `\n── ${name}: ${code === 0 ? 'ok' : 'FAILED'} (${((Date.now() - began) / 1000).toFixed(1)} s)`,
      )
      if (output.trim()) console.log(output.trim())
      resolve({ ok: code === 0, output })
    })
  })
}

/** A check counts as one test. */
const check = async (...step) => {
  const { ok } = await run(...step)
  if (ok) passed++
  else failed++
  return ok
}

/** A test run counts as what its closing lines say; a run that ends badly without naming a failure counts as one. */
const tests = async (pattern, ...step) => {
  const { ok, output } = await run(...step)
  const count = (word) => Number(output.match(pattern(word))?.[1] ?? 0)
  passed += count('passed')
  failed += ok ? 0 : Math.max(1, count('failed'))
}

const build = check('build', 'vite', 'build', '--logLevel', 'warn')
await Promise.all([
  build,
  check('types', 'tsc'),
  check('lint', 'oxlint'),
  check('dashboard documents', 'graphql-codegen', '--check', '--config', 'api/codegen.ts'),
  check('format', 'prettier', '--check', '--log-level', 'warn', '.'),
])
await tests(
  (word) => new RegExp(`Tests .*?(\\d+) ${word}`),
  'unit tests',
  'vitest',
  'run',
  '--reporter',
  'dot',
)
if (await build)
  await tests((word) => new RegExp(`^\\s*(\\d+) ${word}`, 'm'), 'journeys', 'playwright', 'test')

console.log(`\n${passed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
