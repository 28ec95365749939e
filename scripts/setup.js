// Runs on a bare clone: built-in modules only.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Installs the packages when they are missing or have changed. */
export function prepare() {
  process.chdir(fileURLToPath(new URL('..', import.meta.url)))
  if (isInstalled()) return
  console.log('Installing packages …')
  if (!show('npm', 'ci', '--loglevel', 'error'))
    stop('The packages could not be installed: see the message of npm above.')
}

/** Runs a program before the eyes of whoever waits for it; false when it fails. */
function show(command, ...args) {
  return spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0
}

/** Whether node_modules holds what the lock file names, whoever put it there. */
function isInstalled() {
  const packages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = join('node_modules', '.package-lock.json')
  if (!existsSync(installed)) return false
  const here = packages(installed)
  return Object.entries(packages('package-lock.json')).every(
    ([path, { version, optional }]) =>
      !path || optional || (here[path]?.version === version && existsSync(join(path, 'package.json'))),
  )
}

/** The path of a Chromium: the setting CHROMIUM, else one found on PATH, else one that is installed now, else nothing. */
export function findChromium({ install = false } = {}) {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
  for (const folder of (process.env.PATH ?? '').split(delimiter))
    for (const name of names) if (existsSync(join(folder, name))) return join(folder, name)
  if (!install) return undefined
  if (process.platform === 'linux' && process.getuid?.() === 0) {
    console.log('Installing Chromium …')
    const run = (...args) =>
      spawnSync('apt-get', args, {
        stdio: 'ignore',
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      })
    run('update')
    run('install', '-y', 'chromium')
    const installed = findChromium()
    if (installed) return installed
  }
  return ownChromium()
}

/** The one that comes with the journeys' own tool, for machines without a system's package. */
function ownChromium() {
  const path = createRequire(import.meta.url)('@playwright/test').chromium.executablePath()
  if (!existsSync(path)) show('npx', '--no-install', 'playwright', 'install', 'chromium')
  return existsSync(path) ? path : undefined
}

export function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}
