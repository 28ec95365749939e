import { startPlatform } from './index'
import { demoPassword, whoCanSignIn } from './people/demo'

const port = Number(process.env.PORT ?? 4300)
try {
  const { origin, close } = await startPlatform({ port })
  const people = whoCanSignIn().map(({ email, story }) => `  ${email.padEnd(20)}${story}`)
  console.log(`
Groundtally runs at ${origin}

Tap Login there and choose a person, or type an e-mail with the password "${demoPassword}":
${people.join('\n')}

E-mails arrive at ${origin}/outbox. Ctrl+C ends it.
`)
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => void close().then(() => process.exit()))
} catch (error) {
  const inUse = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
  console.error(inUse ? `Port ${port} is in use. Choose another one: PORT=${port + 1} npm start` : error)
  process.exit(1)
}
