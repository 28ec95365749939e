// Runs on a bare clone: built-in modules only.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Installs the packages when they are missing or have changed. */
export async function prepare() {
  process.chdir(fileURLToPath(new URL('..', import.meta.url)))
  if (isInstalled()) return
  console.log('Installing packages …')
  if (!(await run('npm', ['ci', '--loglevel', 'error'])))
    stop('The packages could not be installed: see the message of npm above.')
}

/** Runs a program, before the eyes of whoever waits for it unless the options say otherwise; false when it fails. */
export function run(command, args, options) {
  const child = spawn(command, args, { stdio: 'inherit', shell: process.platform === 'win32', ...options })
  return new Promise((resolve) => {
    child.on('error', () => resolve(false))
    child.on('close', (code) => resolve(code === 0))
  })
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

/** `chromium-headless-shell` draws the same pages with half the work, but not as people see them. */
const WITH_WINDOWS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/**
 * The path of a Chromium: the setting CHROMIUM, else one found on PATH. Without either the journeys' own tool takes the
 * headless shell that it has installed itself.
 */
export function findChromium({ withWindows = false } = {}) {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  const names = withWindows ? WITH_WINDOWS : ['chromium-headless-shell', ...WITH_WINDOWS]
  const found = names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync)
  return found ?? (withWindows ? ownChromium() : undefined)
}

function ownChromium() {
  const path = createRequire(import.meta.url)('@playwright/test').chromium.executablePath()
  return existsSync(path) ? path : undefined
}

/** Sees to it that there is a Chromium; false when none can be had. */
export async function installChromium({ withWindows = false } = {}) {
  if (findChromium({ withWindows })) return true
  if (process.platform === 'linux' && process.getuid?.() === 0) {
    console.log('Installing Chromium …')
    const apt = (...args) =>
      run('apt-get', args, { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
    await apt('update')
    await apt('install', '-y', withWindows ? 'chromium' : 'chromium-headless-shell')
    if (findChromium({ withWindows })) return true
  }
  // For machines without a system's package.
  const kind = withWindows ? '--no-shell' : '--only-shell'
  return run('npx', ['--no-install', 'playwright', 'install', kind, 'chromium'])
}

export function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}
