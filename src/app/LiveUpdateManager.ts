import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { onForeground } from '#/device/lifecycle'
import { reloadLiveUpdate, syncLiveUpdate, type LiveUpdateSync } from '#/device/liveUpdate'
import { isNative } from '#/device/platform'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { DeployFlags } from '#/state/flags/featureFlags'

/** After so long the worker may be at work, and a reload would take what they have typed. */
const AT_ONCE_MS = 5000

async function sync(): Promise<LiveUpdateSync> {
  try {
    return await syncLiveUpdate()
  } catch (error) {
    console.error('[gt]: Unable to look for an update:', error)
    return { buildId: null, activeBuildChanged: false }
  }
}

async function reload(): Promise<void> {
  try {
    await reloadLiveUpdate()
  } catch (error) {
    console.error('[gt]: Unable to start the new build:', error)
  }
}

/** Puts a new build of the app on the phone: at once when a session starts, later only if the user agrees. */
export class LiveUpdateManagerClass {
  private dismissedBuildIds: string[] = []
  private stopListening: (() => void) | undefined

  dismissBuildId(buildId: string): void {
    this.dismissedBuildIds.push(buildId)
  }

  hasDismissedBuildId(buildId: string): boolean {
    return this.dismissedBuildIds.includes(buildId)
  }

  isDisabled(): boolean {
    return OfflineStore.isOffline || !DeployFlags.deployEnabled.isEnabled()
  }

  /** Never fails: without its update channel the app works as it is. */
  async initialise(): Promise<void> {
    if (!isNative()) return
    this.dispose()
    this.stopListening = onForeground(async () => {
      if (!this.isDisabled()) this.offer(await sync())
    })
    if (this.isDisabled()) return
    const startedAt = performance.now()
    const update = await sync()
    if (performance.now() - startedAt > AT_ONCE_MS) this.offer(update)
    else if (update.activeBuildChanged) await reload()
  }

  dispose(): void {
    this.stopListening?.()
    this.stopListening = undefined
  }

  private offer({ buildId, activeBuildChanged }: LiveUpdateSync): void {
    if (!activeBuildChanged || !buildId || this.hasDismissedBuildId(buildId)) return
    openGlobalDialog({
      header: t('liveDeploy.dialog.header'),
      message: t('liveDeploy.dialog.message'),
      primaryButton: { text: t('liveDeploy.dialog.primaryButton'), onClick: () => void reload() },
      secondaryButton: {
        text: t('liveDeploy.dialog.secondaryButton'),
        onClick: () => this.dismissBuildId(buildId),
      },
    })
  }
}

export const LiveUpdateManager = new LiveUpdateManagerClass()
