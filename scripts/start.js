import { spawn } from 'node:child_process'
import { prepare } from './setup.js'

prepare()
const platform = spawn(process.execPath, ['--import', 'tsx', 'local-platform/main.ts'], { stdio: 'inherit' })
// Ctrl+C reaches both processes; this one waits for the other.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => platform.kill(signal))
platform.on('exit', (code) => process.exit(code ?? 0))
