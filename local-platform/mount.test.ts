// @vitest-environment node
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { mount } from './mount'
import { Platform } from './platform'
import { listen, type Listening } from './server'

let platform: Platform
let server: Listening
let written: number

beforeAll(async () => {
  server = await listen(0, async (_server, origin) => {
    platform = await Platform.make(origin)
    const service = mount(platform, {
      '/services/*/query': () => ({ body: [{ data: { n: ++written } }, { data: { n: ++written } }] }),
      '/services/*/command': async (call) => {
        const { userId } = await platform.authenticate(call)
        return { body: { userId, n: ++written } }
      },
    })
    return [service]
  })
})
afterAll(() => server.close())
beforeEach(() => {
  platform.reset()
  written = 0
})

async function write(key: string, userId = 11, lifetime = 60) {
  const token = await platform.tokenOf('ridgeline', userId, lifetime)
  return fetch(`${platform.serviceAddress('aus', 'command')}/v1/timesheets`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}`, 'Idempotency-Key': key },
  })
}

describe('a repeated write', () => {
  test('gives the same answer under a renewed token, and is another one for another user', async () => {
    const answers = [
      await write('a', 11, 60),
      await write('a', 11, 90),
      await write('a', 12),
      await write('b'),
    ]
    expect(await Promise.all(answers.map((answer) => answer.json()))).toEqual([
      { userId: 11, n: 1 },
      { userId: 11, n: 1 },
      { userId: 12, n: 2 },
      { userId: 11, n: 3 },
    ])
  })

  test('is carried out once although its first answer was lost, and again after a refusal', async () => {
    platform.fail({ path: '/command', noAnswer: 'lost', times: 1 })
    await expect(write('a').then((answer) => answer.text())).rejects.toThrow()
    platform.fail({ path: '/command', status: 409 })
    expect(await (await write('a')).json()).toEqual({ userId: 11, n: 1 })
    platform.recover()

    expect((await write('b', 11, -60)).status).toBe(401)
    expect(await (await write('b')).json()).toEqual({ userId: 11, n: 2 })
  })
})

describe('failure switches', () => {
  const batch = () =>
    fetch(`${platform.serviceAddress('us', 'query')}/standard`, {
      method: 'POST',
      body: JSON.stringify([{ query: 'query getOrders { a }' }, { query: 'mutation saveDiary { b }' }]),
    })

  test('refuse as often as told, with a message of their own', async () => {
    platform.fail({ operation: 'getOrders', status: 409, message: 'Locked', times: 2 })
    const refused = [await batch(), await batch()]
    expect(await refused[0].json()).toEqual({ message: 'Locked' })
    expect([refused[1].status, (await batch()).status]).toEqual([409, 200])
  })

  test('end with the day: what they still delay is not carried out in the next one', async () => {
    platform.fail({ path: '/command', delay: 60_000 })
    const late = write('a')
    await expect.poll(() => platform.arrived('/command')).toHaveLength(1)
    platform.reset()
    await expect(late.then((answer) => answer.text())).rejects.toThrow()
    expect((await write('a')).status).toBe(200)
    expect(written).toBe(1)
  })

  test('put errors beside the data of the operation that is meant', async () => {
    platform.fail({ operation: 'saveDiary', errors: ['No'] })
    expect(await (await batch()).json()).toEqual([
      { data: { n: 1 } },
      { data: { n: 2 }, errors: [{ message: 'No' }] },
    ])
    platform.recover()
    expect(await (await batch()).text()).not.toContain('errors')
  })

  test('break the connection, or keep the app waiting', async () => {
    platform.fail({ path: '/query', noAnswer: 'unsent', times: 1 })
    await expect(batch().then((answer) => answer.text())).rejects.toThrow()
    expect(written).toBe(0)
    platform.fail({ path: '/query', delay: 60 })
    const began = performance.now()
    await batch()
    expect(performance.now() - began).toBeGreaterThan(55)
  })
})

test('what arrived can be read by operation or path', async () => {
  await write('a')
  await fetch(`${platform.serviceAddress('us', 'query')}/standard?_=1`, {
    method: 'POST',
    body: JSON.stringify([{ query: 'query getOrders { a }', variables: { id: 1 } }]),
  })
  expect(platform.arrived('getOrders')).toMatchObject([
    { path: '/services/us/query/standard', status: 200, body: [{ variables: { id: 1 } }] },
  ])
  expect(platform.arrived('/v1/timesheets')).toHaveLength(1)
})

test('whoever asks before everything is ready gets the answer as soon as it is', async () => {
  let early!: Promise<Response>
  const server = await listen(0, async (_server, origin) => {
    early = fetch(origin)
    await new Promise((resolve) => setTimeout(resolve, 50))
    return [(_req, res) => !!res.end('Ready')]
  })
  expect(await early.then((answer) => answer.text())).toBe('Ready')
  await server.close()
})
