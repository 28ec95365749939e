import { spawnSync } from 'node:child_process'
import { findChromium, prepare, stop } from './setup.js'

prepare()
const chromium = findChromium({ install: true })
if (!chromium) stop('The figures need Chromium: install it, or name it in the setting CHROMIUM.')
const { status } = spawnSync(
  process.execPath,
  ['--import', 'tsx', 'scripts/bench/main.ts', ...process.argv.slice(2)],
  {
    stdio: 'inherit',
    env: { ...process.env, CHROMIUM: chromium },
  },
)
process.exit(status ?? 1)
