// Runs on a bare clone: built-in modules only.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const root = join(import.meta.dirname ?? new URL('.', import.meta.url).pathname, '..')

/** Ends with one clear sentence when Node is too old; installs the packages when they are missing or have changed. */
export function prepare() {
  process.chdir(root)
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19))
    stop(`Groundtally needs Node 20.19 or newer; this is ${process.versions.node}.`)

  const mark = join('node_modules', '.groundtally')
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages …')
  const { status } = spawnSync('npm', ['ci', '--loglevel', 'error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) stop('The packages could not be installed: see the message of npm above.')
  mkdirSync('node_modules', { recursive: true })
  writeFileSync(mark, wanted)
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
