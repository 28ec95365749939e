import { startPlatform } from './index'

const port = Number(process.env.PORT ?? 4300)
try {
  const { origin } = await startPlatform({ port })
  console.log(`\nGroundtally runs at ${origin}\n`)
} catch (error) {
  const inUse = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
  console.error(inUse ? `Port ${port} is in use. Choose another one: PORT=4310 npm start` : error)
  process.exit(1)
}
