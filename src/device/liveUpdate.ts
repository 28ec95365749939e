import { hasNativePlugin } from './platform'

export interface LiveUpdateSync {
  /** The build now on the device, if the channel knows one. */
  buildId: string | null
  /** Whether the next load of the app uses another build than this one. */
  activeBuildChanged: boolean
}

/** Where new web content for the phone's app comes from. */
interface LiveUpdateChannel {
  sync(): Promise<{ snapshot?: { buildId?: string } | null; activeApplicationPathChanged?: boolean }>
  reload(): Promise<void>
}

let channel: Promise<{ plugin: LiveUpdateChannel }> | undefined

const load = () =>
  (channel ??= import('@capacitor/core').then(({ registerPlugin }) => ({
    plugin: registerPlugin<LiveUpdateChannel>('LiveUpdates'),
  })))

/** A build without a channel never finds anything new. */
const hasChannel = () => hasNativePlugin('LiveUpdates')

export async function syncLiveUpdate(): Promise<LiveUpdateSync> {
  if (!hasChannel()) return { buildId: null, activeBuildChanged: false }
  const result = await (await load()).plugin.sync()
  return {
    buildId: result.snapshot?.buildId ?? null,
    activeBuildChanged: result.activeApplicationPathChanged ?? false,
  }
}

/** Restarts the app on the build that the last sync made the active one. */
export async function reloadLiveUpdate(): Promise<void> {
  if (!hasChannel()) return
  await (await load()).plugin.reload()
}
