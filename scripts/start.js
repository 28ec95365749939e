import { spawn } from 'node:child_process'
import { prepare } from './setup.js'

const { ppid } = process
await prepare()
const platform = spawn(process.execPath, ['--import', 'tsx', 'local-platform/main.ts'], { stdio: 'inherit' })
// Ctrl+C reaches both processes; this one waits for the other.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => platform.kill(signal))
// A SIGTERM to npm ends only the shell between npm and this process.
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid !== ppid && platform.kill(), 500)
platform.on('exit', (code) => process.exit(code ?? 0))
