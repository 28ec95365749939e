import { openGlobalDialog } from '#/components/kit/globalDialog'
import { onForeground } from '#/device/lifecycle'
import { reloadLiveUpdate, syncLiveUpdate } from '#/device/liveUpdate'
import { isNative } from '#/device/platform'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { DeployFlags } from './flags/featureFlags'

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
    this.stopListening = onForeground(() => void this.offerUpdate())
    if (this.isDisabled()) return
    try {
      const { activeBuildChanged } = await syncLiveUpdate()
      if (activeBuildChanged) await reloadLiveUpdate()
    } catch (error) {
      console.error('[gt]: Unable to look for an update:', error)
    }
  }

  dispose(): void {
    this.stopListening?.()
    this.stopListening = undefined
  }

  private async offerUpdate(): Promise<void> {
    if (this.isDisabled()) return
    const { buildId, activeBuildChanged } = await syncLiveUpdate().catch((error: unknown) => {
      console.error('[gt]: Unable to look for an update:', error)
      return { buildId: null, activeBuildChanged: false }
    })
    if (!activeBuildChanged || !buildId || this.hasDismissedBuildId(buildId)) return
    openGlobalDialog({
      header: t('liveDeploy.dialog.header'),
      message: t('liveDeploy.dialog.message'),
      primaryButton: { text: t('liveDeploy.dialog.primaryButton'), onClick: () => void reloadLiveUpdate() },
      secondaryButton: {
        text: t('liveDeploy.dialog.secondaryButton'),
        onClick: () => this.dismissBuildId(buildId),
      },
    })
  }
}

export const LiveUpdateManager = new LiveUpdateManagerClass()
