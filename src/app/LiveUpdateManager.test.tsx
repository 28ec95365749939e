import { beforeEach, expect, test, vi } from 'vitest'
import { globalDialogDetailsVar } from '#/components/kit/openGlobalDialog'
import { onForeground } from '#/device/lifecycle'
import { reloadLiveUpdate, syncLiveUpdate } from '#/device/liveUpdate'
import { isNative } from '#/device/platform'
import { OfflineStore } from '#/offline/OfflineStore'
import { LiveUpdateManagerClass } from './LiveUpdateManager'

vi.mock('#/device/lifecycle')
vi.mock('#/device/liveUpdate')
vi.mock('#/device/platform')

const found = (buildId: string, activeBuildChanged = true) =>
  vi.mocked(syncLiveUpdate).mockResolvedValue({ buildId, activeBuildChanged })

let listeners: (() => void)[]
const resume = async () => {
  for (const listener of listeners) listener()
  await new Promise((resolve) => setTimeout(resolve))
}

let manager: LiveUpdateManagerClass
beforeEach(() => {
  vi.resetAllMocks()
  listeners = []
  vi.mocked(isNative).mockReturnValue(true)
  vi.mocked(onForeground).mockImplementation((listener) => {
    listeners.push(listener)
    return () => {
      listeners = listeners.filter((each) => each !== listener)
    }
  })
  OfflineStore.setConnection('online')
  globalDialogDetailsVar(null)
  manager = new LiveUpdateManagerClass()
})

test('a session starts on the newest build, and starts also when the channel is out', async () => {
  found('a', false)
  await manager.initialise()
  expect(reloadLiveUpdate).not.toHaveBeenCalled()
  found('b')
  await manager.initialise()
  expect(reloadLiveUpdate).toHaveBeenCalledOnce()

  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(syncLiveUpdate).mockRejectedValue(new Error('503'))
  await manager.initialise()
  expect(listeners).toHaveLength(1)
  manager.dispose()
  expect(listeners).toHaveLength(0)
})

test('an update that was long in coming takes nobody from their work', async () => {
  found('b')
  vi.spyOn(performance, 'now').mockReturnValueOnce(0).mockReturnValueOnce(60_000)
  await manager.initialise()
  expect(reloadLiveUpdate).not.toHaveBeenCalled()

  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(reloadLiveUpdate).mockRejectedValue(new Error('The build is damaged'))
  globalDialogDetailsVar()!.primaryButton!.onClick!()
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled())
})

test('later the user is asked, once for each build', async () => {
  OfflineStore.setConnection('offline')
  await manager.initialise()
  await resume()
  expect(syncLiveUpdate).not.toHaveBeenCalled()

  OfflineStore.setConnection('online')
  found('b')
  await resume()
  globalDialogDetailsVar()!.secondaryButton!.onClick!()
  globalDialogDetailsVar(null)
  await resume()
  expect(globalDialogDetailsVar()).toBeNull()

  found('c')
  await resume()
  globalDialogDetailsVar()!.primaryButton!.onClick!()
  expect(reloadLiveUpdate).toHaveBeenCalledOnce()
})
