/*
 * Prepares the project, makes sure Chromium is there, and runs the benchmarks in a Node process of
 * their own, handing on the command line's arguments.
 */
import { findChromium, installChromium, prepare, run, stop } from './setup.js'

await prepare()
if (!(await installChromium({ withWindows: true })))
  stop('The figures need Chromium: install it, or name it in the setting CHROMIUM.')
const isGood = await run(
  process.execPath,
  ['--import', 'tsx', 'scripts/bench/main.ts', ...process.argv.slice(2)],
  { shell: false, env: { ...process.env, CHROMIUM: findChromium({ withWindows: true }) } },
)
process.exit(isGood ? 0 : 1)
