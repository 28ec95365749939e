// Runs on a bare clone: built-in modules only.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const root = join(import.meta.dirname ?? new URL('.', import.meta.url).pathname, '..')

/** Ends with one clear sentence when Node is too old; installs the packages when they are missing or have changed. */
export function prepare() {
  process.chdir(root)
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19))
    stop(`Groundtally needs Node 20.19 or newer; this is ${process.versions.node}.`)

  if (isInstalled()) return
  console.log('Installing packages …')
  const { status } = spawnSync('npm', ['ci', '--loglevel', 'error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) stop('The packages could not be installed: see the message of npm above.')
}

/** Whether node_modules holds what the lock file names, whoever put it there. */
function isInstalled() {
  const packages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = join('node_modules', '.package-lock.json')
  if (!existsSync(installed)) return false
  const here = packages(installed)
  return Object.entries(packages('package-lock.json')).every(
    ([path, { version, optional }]) => !path || optional || here[path]?.version === version,
  )
}

/** The path of a Chromium: the setting CHROMIUM, else one found on PATH, else the system's package, else nothing. */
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
    return findChromium()
  }
  return undefined
}

export function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}
