import { afterEach, expect, it, vi } from 'vitest'
import { currentPosition, locationPermission, watchPosition, type Position } from './location'
import { leavePhone, playPhone } from '#/testing/recording'

afterEach(leavePhone)

it.each([
  ['OS-PLUG-GLOC-0003', 'denied'],
  ['OS-PLUG-GLOC-0010', 'timeout'],
  ['OS-PLUG-GLOC-0002', 'unavailable'],
])('names the reason behind a phone’s %s', async (code, reason) => {
  playPhone().answer('Geolocation.getCurrentPosition', () => {
    throw Object.assign(new Error('no'), { code })
  })
  await expect(currentPosition()).rejects.toMatchObject({ name: 'PositionError', reason })
})

it('counts switched-off location services as blocked', async () => {
  playPhone().answer('Geolocation.checkPermissions', () => {
    throw new Error('Location services are not enabled')
  })
  expect(await locationPermission()).toBe('denied')
})

it('knows the user’s answer where the browser doesn’t tell it', async () => {
  const getCurrentPosition = vi.fn<Geolocation['getCurrentPosition']>()
  const query = vi.fn(async () => ({ state: 'prompt' }))
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition }, permissions: { query } })
  const coords = { latitude: 1, longitude: 2, accuracy: 3 }
  const ask = async (answer: { coords: object } | { code: number }) => {
    getCurrentPosition.mockImplementation((tell, refuse) =>
      'coords' in answer ? tell({ timestamp: 1, ...answer } as never) : refuse!(answer as never),
    )
    await currentPosition().catch(() => undefined)
    return locationPermission()
  }
  const [UNAVAILABLE, DENIED] = [{ code: 2 }, { code: 1 }]
  expect(await ask(UNAVAILABLE)).toBe('prompt')
  expect(await ask({ coords })).toBe('granted')
  expect(await ask(UNAVAILABLE)).toBe('granted')
  expect(await ask(DENIED)).toBe('denied')
  query.mockResolvedValue({ state: 'granted' })
  expect(await locationPermission()).toBe('granted')
})

it('follows the position until it is stopped', async () => {
  const phone = playPhone()
  const seen: number[] = []
  const stop = watchPosition({}, ({ coords }: Position) => seen.push(coords.latitude))
  await phone.heard('Geolocation', 'position')
  const move = (latitude: number) =>
    phone.play('Geolocation', 'position', { timestamp: 1, coords: { latitude, longitude: 2, accuracy: 3 } })
  move(1)
  stop()
  move(2)
  expect(seen).toEqual([1])
  await vi.waitFor(() => expect(phone.callsOf('Geolocation.clearWatch')).toHaveLength(1))
})
