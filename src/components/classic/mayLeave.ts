import { arePicturesComing } from '#/state/media'
import type { LeaveQuestion } from '#/state/navigation/RouteStore'
import type { RoutePattern } from '#/state/navigation/routes'
import { DialogStore } from '#/state/stores/DialogStore'

/** Before a page is left that nobody keeps. True when there is nothing to lose, or the user wants it so. */
export const mayLeave = async (hasChanges: boolean): Promise<boolean> =>
  (!hasChanges && !arePicturesComing()) ||
  DialogStore.open({
    title: 'dialog.backHeader',
    body: 'dialog.backMessage',
    hint: 'dialog.backSecondary',
    OKButton: 'dialog.leave',
    hasCancel: true,
  })

interface Leaving {
  /** Pages that belong to this one: whoever comes back from there finds it as it was. */
  inner: readonly RoutePattern[]
  /** Drops what the user doesn't want to keep. */
  giveUp?: () => unknown
}

/** For the `onLeave` of a page that has something to lose. */
export const askBeforeLeaving =
  ({ inner, giveUp }: Leaving): LeaveQuestion =>
  async (go, to) => {
    if (!to || !inner.includes(to)) {
      if (!(await mayLeave(true))) return
      await giveUp?.()
    }
    go()
  }
