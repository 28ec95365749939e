import { spawn } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { relative } from 'node:path'
import { installChromium, prepare } from './setup.js'

await prepare()
const chromium = installChromium()

let passed = 0
const failed = []
const flaky = []

/** Runs a program of the project's packages. What it says is shown at once, or in one piece where others run beside it. */
function run(name, command, { isLive = false, env } = {}) {
  const began = Date.now()
  console.log(`── ${name} …`)
  return new Promise((resolve) => {
    let output = ''
    const child = spawn('npx', ['--no-install', ...command], {
      env: { ...process.env, ...env },
      shell: process.platform === 'win32',
      stdio: isLive ? 'inherit' : ['ignore', 'pipe', 'pipe'],
    })
    for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => (output += text))
    child.on('close', (code) => {
      const seconds = ((Date.now() - began) / 1000).toFixed(1)
      console.log(`── ${name}: ${code === 0 ? 'ok' : 'FAILED'} (${seconds} s)`)
      if (output.trim()) console.log(output.trim())
      resolve(code === 0)
    })
  })
}

/** A check counts as one test. */
async function check(name, ...command) {
  const isGood = await run(name, command)
  if (isGood) passed++
  else failed.push(name)
  return isGood
}

/** Each test that the report names counts; a run that ends badly without one that failed counts as one. */
async function tests(name, command, { report, read, env }) {
  rmSync(report, { force: true })
  const isGood = await run(name, command, { isLive: true, env })
  const results = existsSync(report) ? read(JSON.parse(readFileSync(report, 'utf8'))) : []
  const titled = (...wanted) => results.flatMap(({ title, status }) => (wanted.includes(status) ? title : []))
  const red = titled('failed', 'unexpected')
  failed.push(...(isGood || red.length ? red : [name]))
  flaky.push(...titled('flaky'))
  passed += titled('passed', 'expected', 'flaky').length
}

const unitTests = {
  report: '.cache/unit-tests.json',
  read: ({ testResults }) =>
    testResults.flatMap(({ name, status, assertionResults }) => {
      const file = relative('', name)
      // A file that can't even be loaded names no tests.
      if (!assertionResults.length) return { title: file, status }
      return assertionResults.map((one) => ({ title: `${file} › ${one.fullName}`, status: one.status }))
    }),
}

const journeys = {
  report: '.cache/journeys.json',
  env: { PLAYWRIGHT_JSON_OUTPUT_FILE: '.cache/journeys.json' },
  read: ({ specs = [], suites = [] }) => [
    ...specs.map(({ file, line, title, tests: [{ status }] }) => ({
      title: `journeys/${file}:${line} › ${title}`,
      status,
    })),
    ...suites.flatMap(journeys.read),
  ],
}

const checks = Promise.all([
  check('build', 'vite', 'build', '--logLevel', 'warn'),
  check('types', 'tsc'),
  check('lint', 'oxlint'),
  check('dashboard documents', 'graphql-codegen', '--check', '--config', 'api/codegen.ts'),
  check('format', 'prettier', '--check', '--log-level', 'warn', '.'),
])
await tests(
  'unit tests',
  [
    'vitest',
    'run',
    '--silent=passed-only',
    '--reporter=dot',
    '--reporter=json',
    `--outputFile=${unitTests.report}`,
  ],
  unitTests,
)
const [isBuilt] = await checks
if (!(await chromium)) {
  console.error('The journeys need Chromium: install it, or name it in the setting CHROMIUM.')
  failed.push('journeys')
} else if (isBuilt) await tests('journeys', ['playwright', 'test', '--reporter', 'list,json'], journeys)

const list = (heading, names) => names.length && console.log([`\n${heading}:`, ...names].join('\n  '))
list('Passed only at a later try', flaky)
list('Failed', failed)
console.log(`\n${passed} passed, ${failed.length} failed`)
process.exit(failed.length ? 1 : 0)
