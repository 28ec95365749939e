import { beforeEach, expect, test, vi } from 'vitest'
import { currentPosition, PositionError } from '#/device/location'
import { AppStoreClass } from './AppStore'
import { LocationService } from './LocationService'

vi.mock('#/device/location', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  currentPosition: vi.fn(),
}))

const position = vi.mocked(currentPosition)
const here = { coords: { latitude: -27, longitude: 153 } } as Awaited<ReturnType<typeof currentPosition>>
const fails = (reason: PositionError['reason']) => () => Promise.reject(new PositionError(reason, reason))

let service: LocationService
beforeEach(() => {
  position.mockReset()
  service = new LocationService(new AppStoreClass())
})

test('a slow position is asked for three times at most', async () => {
  position.mockImplementationOnce(fails('timeout')).mockResolvedValueOnce(here)
  expect(service.isLoading).toBe(true)
  const asked = service.refreshGeolocation()
  expect(await service.getGeolocation()).toEqual(here.coords)
  await asked
  expect(service.isLoading).toBe(false)

  position.mockClear().mockImplementation(fails('timeout'))
  await service.refreshGeolocation()
  expect(position).toHaveBeenCalledTimes(3)
  expect(await service.getGeolocation()).toBeUndefined()
  expect(service.getCachedLocation()).toEqual(here.coords)
})

test('who denies it is not asked again', async () => {
  position.mockImplementation(fails('denied'))
  await service.refreshGeolocation()
  await service.refreshGeolocation()
  expect(position).toHaveBeenCalledOnce()
  expect(service.hasLocationPermission).toBe(false)
})
